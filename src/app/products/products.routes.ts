import { pages, soon } from '@app/core/navigation/pages';

export const productsRoutes = pages([
  { path: '', loadComponent: () => import('./cards/products-cards.page').then((m) => m.ProductsCardsPage) },
  soon('info', 'Информация'),
  soon('tariff', 'Тариф'),
  soon('schedule', 'График платежей'),
  soon('statement', 'Выписка'),
  soon('operations', 'Операции'),
  soon('card-actions', 'Карта'),
  soon('card-pin-change', 'ПИН-код'),
  soon('additional-card', 'Доп. карта'),
  soon('additional', 'Доп. карта'),
  soon('close', 'Закрыть'),
  soon('legal-docs', 'Документы'),
  {
    path: 'new-product',
    loadChildren: () => import('@app/new-products/new-products.routes').then((m) => m.newProductsRoutes),
  },
  {
    path: 'repayment-credit',
    loadChildren: () => import('@app/new-products/new-products.routes').then((m) => m.repaymentCreditRoutes),
  },
]);
