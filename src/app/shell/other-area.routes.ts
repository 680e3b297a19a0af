import type { Routes } from '@angular/router';
import { infoRoutes } from '@app/info/info.routes';
import { otherRoutes } from '@app/other/other.routes';
import { sbpDeleteBankRoutes, sbpSettingsRoutes } from '@app/sbp/sbp.routes';
import { hasProductsGuard } from './area.guards';

/** Everything below "other". */
export const otherAreaRoutes: Routes = [
  ...otherRoutes,
  ...infoRoutes,
  ...sbpSettingsRoutes.map((route) => ({ ...route, canActivate: [hasProductsGuard] })),
  ...sbpDeleteBankRoutes,
];
