import { pages } from '@app/core/navigation/pages';

export const homeRoutes = pages([{ path: '', loadComponent: () => import('./home.page').then((m) => m.HomePage) }]);
