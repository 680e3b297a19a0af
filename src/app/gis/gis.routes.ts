import { pages, soon } from '@app/core/navigation/pages';

export const gisRoutes = pages([
  soon('gis', 'Начисления'),
  soon('gis-search', 'Поиск начислений'),
  soon('gis-document', 'Оплата начислений'),
  soon('gis-document-info', 'Реквизиты'),
  soon('gis-document-payment', 'Оплата начисления'),
  soon('gis-document-payment-result', 'Результат'),
  soon('transfer-gov', 'Платежи в бюджет'),
  { path: 'invoices', loadChildren: () => import('./invoices.routes').then((m) => m.invoicesRoutes) },
]);
