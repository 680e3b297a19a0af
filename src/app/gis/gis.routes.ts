import { pages } from '@app/core/navigation/pages';

/** What became of a payment. */
export const gisResultRoutes = pages([
  {
    path: '',
    loadComponent: () =>
      import('./payment/gis-document-payment-result.page').then((m) => m.GisDocumentPaymentResultPage),
  },
]);

export const gisRoutes = pages([
  { path: 'gis', loadComponent: () => import('./menus/gis.page').then((m) => m.GisPage) },
  {
    path: 'transfer-gov',
    loadComponent: () => import('./menus/transfer-to-government.page').then((m) => m.TransferToGovernmentPage),
  },
  { path: 'gis-search', loadComponent: () => import('./search/gis-search.page').then((m) => m.GisSearchPage) },
  { path: 'gis-document', loadComponent: () => import('./document/gis-document.page').then((m) => m.GisDocumentPage) },
  {
    path: 'gis-document-info',
    loadComponent: () => import('./document/gis-document-info.page').then((m) => m.GisDocumentInfoPage),
  },
  {
    path: 'gis-document-payment',
    loadComponent: () => import('./payment/gis-document-payment.page').then((m) => m.GisDocumentPaymentPage),
  },
  { path: 'gis-document-payment-result', loadChildren: () => gisResultRoutes },
  { path: 'invoices', loadChildren: () => import('./invoices.routes').then((m) => m.invoicesRoutes) },
]);
