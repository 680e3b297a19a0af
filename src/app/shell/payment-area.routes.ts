import { documentsRoutes } from '@app/documents/documents.routes';
import { gisRoutes } from '@app/gis/gis.routes';
import { paymentRoutes } from '@app/payment/payment.routes';
import { sbpPaymentRoutes } from '@app/sbp/sbp.routes';
import { infoPaymentRoutes } from '@app/info/info.routes';

/** Everything below "payment"; these pages also open without that prefix. */
export const paymentAreaRoutes = [
  ...gisRoutes,
  ...paymentRoutes,
  ...sbpPaymentRoutes,
  ...documentsRoutes,
  ...infoPaymentRoutes,
];
