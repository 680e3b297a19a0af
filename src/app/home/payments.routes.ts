import { pages } from '@app/core/navigation/pages';

export const paymentsRoutes = pages([
  { path: '', loadComponent: () => import('./payments.page').then((m) => m.PaymentsPage) },
]);
