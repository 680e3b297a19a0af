import { documentsRoutes } from '@app/documents/documents.routes';
import { gisRoutes } from '@app/gis/gis.routes';
import { paymentRoutes } from '@app/payment/payment.routes';
import { sbpPaymentRoutes } from '@app/sbp/sbp.routes';

/** Everything below "payment"; these pages also open without that prefix. */
export const paymentAreaRoutes = [
  ...gisRoutes,
  ...paymentRoutes,
  ...sbpPaymentRoutes,
  ...documentsRoutes,
  {
    path: 'references',
    loadChildren: () => import('@app/references/references.routes').then((m) => m.referencesRoutes),
  },
];
