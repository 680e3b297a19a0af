import { pages } from '@app/core/navigation/pages';

export const rfclRoutes = pages([
  {
    path: 'notification',
    loadComponent: () => import('./cash-loan/rfcl-notification.page').then((m) => m.RfclNotificationPage),
  },
  {
    path: 'result',
    loadComponent: () => import('./cash-loan/rfcl-result.page').then((m) => m.RfclResultPage),
  },
]);
