import { pages } from '@app/core/navigation/pages';

export const documentsRoutes = pages([
  {
    path: 'confirm',
    loadComponent: () => import('./confirm/confirm-payment.page').then((m) => m.ConfirmPaymentPage),
  },
  {
    path: 'successful-payment',
    loadComponent: () => import('./success/successful-payment.page').then((m) => m.SuccessfulPaymentPage),
  },
]);
