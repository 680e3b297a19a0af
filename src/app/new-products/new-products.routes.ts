import { pages, soon } from '@app/core/navigation/pages';

export const newProductsRoutes = pages([
  soon('', 'Новый продукт'),
  soon('account', 'Новый счёт'),
  soon('card-form', 'Новая карта'),
  soon('card-list', 'Карты'),
  soon('card-details', 'Карта'),
  soon('credit-form', 'Заявка на кредит'),
  soon('credit-list', 'Кредиты'),
  soon('credit-details', 'Кредит'),
  soon('deposit-form', 'Новый вклад'),
  soon('deposit-list', 'Вклады'),
]);

export const repaymentCreditRoutes = pages([soon('', 'Досрочное погашение')]);
