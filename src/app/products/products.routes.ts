import { pages } from '@app/core/navigation/pages';

const infoPage = () => import('./info/product-info.page').then((m) => m.ProductInfoPage);

export const productsRoutes = pages([
  { path: '', loadComponent: () => import('./cards/products-cards.page').then((m) => m.ProductsCardsPage) },
  { path: 'info', loadComponent: infoPage },
  { path: 'tariff', loadComponent: infoPage },
  { path: 'schedule', loadComponent: infoPage },
  {
    path: 'statement',
    loadComponent: () => import('./statement/product-statement.page').then((m) => m.ProductStatementPage),
  },
  {
    path: 'operations',
    loadComponent: () => import('./operations/product-operations.page').then((m) => m.ProductOperationsPage),
  },
  {
    path: 'card-actions',
    loadComponent: () => import('./requests/card-actions.page').then((m) => m.CardActionsPage),
  },
  {
    path: 'card-pin-change',
    loadComponent: () => import('./card-pin/card-pin-change.page').then((m) => m.CardPinChangePage),
  },
  {
    path: 'additional-card',
    loadComponent: () =>
      import('./additional-card/product-additional-card.component').then((m) => m.ProductAdditionalCardComponent),
  },
  {
    path: 'additional',
    loadComponent: () => import('./additional-card/additional-card.component').then((m) => m.AdditionalCardComponent),
  },
  { path: 'close', loadComponent: () => import('./requests/product-close.page').then((m) => m.ProductClosePage) },
  {
    path: 'legal-docs',
    loadComponent: () => import('./info/legal-documents.page').then((m) => m.LegalDocumentsPage),
  },
  {
    path: 'new-product',
    loadChildren: () => import('@app/new-products/new-products.routes').then((m) => m.newProductsRoutes),
  },
  {
    path: 'repayment-credit',
    loadChildren: () => import('@app/new-products/new-products.routes').then((m) => m.repaymentCreditRoutes),
  },
]);
