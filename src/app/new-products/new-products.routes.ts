import { pages, soon } from '@app/core/navigation/pages';

export const newProductsRoutes = pages([
  {
    path: '',
    loadComponent: () => import('./catalogue/all-products-list.page').then((m) => m.AllProductsListPage),
  },
  soon('account', 'Открыть счет'),
  soon('card-form', 'Выпуск карты'),
  soon('card-list', 'Карты'),
  soon('card-details', 'Карты'),
  soon('credit-form', 'Заявка на кредит'),
  soon('credit-list', 'Кредиты'),
  soon('credit-details', 'Кредиты'),
  {
    path: 'deposit-form',
    loadComponent: () => import('./deposits/new-deposit-form.page').then((m) => m.NewDepositFormPage),
  },
  {
    path: 'deposit-list',
    loadComponent: () => import('./deposits/new-deposit-list.page').then((m) => m.NewDepositListPage),
  },
]);

export const repaymentCreditRoutes = pages([soon('', 'Досрочное погашение')]);
