import { pages, soon } from '@app/core/navigation/pages';

export const invoicesRoutes = pages([
  soon('', 'Начисления'),
  soon('requisites', 'Реквизиты'),
  soon('payment', 'Оплата начислений'),
  soon('new-document', 'Новый документ'),
  soon('documents', 'Документы'),
  soon('document', 'Документ'),
  soon('result', 'Результат'),
]);
