import { pages } from '@app/core/navigation/pages';

export const newProductsRoutes = pages([
  {
    path: '',
    loadComponent: () => import('./catalogue/all-products-list.page').then((m) => m.AllProductsListPage),
  },
  {
    path: 'account',
    loadComponent: () => import('./accounts/new-account.page').then((m) => m.NewAccountPage),
  },
  {
    path: 'card-form',
    loadComponent: () => import('./cards/new-card-form.page').then((m) => m.NewCardFormPage),
  },
  {
    path: 'card-list',
    loadComponent: () => import('./cards/new-card-list.page').then((m) => m.NewCardListPage),
  },
  {
    path: 'card-details',
    loadComponent: () => import('./cards/new-card-details.page').then((m) => m.NewCardDetailsPage),
  },
  {
    path: 'credit-form',
    loadComponent: () => import('./credits/new-credit-form.page').then((m) => m.NewCreditFormPage),
  },
  {
    path: 'credit-list',
    loadComponent: () => import('./credits/new-credit-list.page').then((m) => m.NewCreditListPage),
  },
  {
    path: 'credit-details',
    loadComponent: () => import('./credits/new-credit-details.page').then((m) => m.NewCreditDetailsPage),
  },
  {
    path: 'deposit-form',
    loadComponent: () => import('./deposits/new-deposit-form.page').then((m) => m.NewDepositFormPage),
  },
  {
    path: 'deposit-list',
    loadComponent: () => import('./deposits/new-deposit-list.page').then((m) => m.NewDepositListPage),
  },
]);

export const repaymentCreditRoutes = pages([
  {
    path: '',
    loadComponent: () => import('./repayment/product-repayment-credit.page').then((m) => m.ProductRepaymentCreditPage),
  },
]);
