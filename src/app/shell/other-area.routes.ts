import { infoRoutes } from '@app/info/info.routes';
import { otherRoutes } from '@app/other/other.routes';
import { sbpDeleteBankRoutes, sbpSettingsRoutes } from '@app/sbp/sbp.routes';

/** Everything below "other". */
export const otherAreaRoutes = [...otherRoutes, ...infoRoutes, ...sbpSettingsRoutes, ...sbpDeleteBankRoutes];
