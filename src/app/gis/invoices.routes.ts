import { pages } from '@app/core/navigation/pages';

export const invoicesRoutes = pages([
  { path: '', loadComponent: () => import('./invoices/invoices.page').then((m) => m.InvoicesPage) },
  {
    path: 'requisites',
    loadComponent: () => import('./document/invoices-requisites.page').then((m) => m.InvoicesRequisitesPage),
  },
  {
    path: 'payment',
    loadComponent: () => import('./invoices/invoices-payment.page').then((m) => m.InvoicesPaymentPage),
  },
  { path: 'result', loadComponent: () => import('./invoices/invoices-result.page').then((m) => m.InvoicesResultPage) },
  {
    path: 'documents',
    loadComponent: () => import('./payer-documents/invoices-documents.page').then((m) => m.InvoicesDocumentsPage),
  },
  {
    path: 'new-document',
    loadComponent: () => import('./payer-documents/invoices-new-document.page').then((m) => m.InvoicesNewDocumentPage),
  },
  {
    path: 'document',
    loadComponent: () => import('./payer-documents/invoices-document.page').then((m) => m.InvoicesDocumentPage),
  },
]);
