import type { Routes } from '@angular/router';
import { infoRoutes } from '@app/info/info.routes';
import { otherRoutes } from '@app/other/other.routes';
import { checklistRoutes } from '@app/references/checklist.routes';
import { sbpDeleteBankRoutes, sbpSettingsRoutes } from '@app/sbp/sbp.routes';
import { hasProductsGuard } from './area.guards';

/** Everything below "other". */
export const otherAreaRoutes: Routes = [
  ...otherRoutes,
  ...infoRoutes,
  ...checklistRoutes,
  ...sbpSettingsRoutes.map((route) => ({ ...route, canActivate: [hasProductsGuard] })),
  ...sbpDeleteBankRoutes,
];
