import { pages, soon } from '@app/core/navigation/pages';

export const paymentRoutes = pages([
  soon('yourself', 'Себе'),
  soon('selffree', 'На свой счёт/карту'),
  soon('service', 'Оплата услуг'),
  soon('terminal/:id', 'Платежи'),
  soon('mobile/:id', 'Мобильная связь'),
  soon('rur', 'Перевод в рублях'),
  soon('transfer', 'Людям'),
  soon('transfer-curr', 'Валютный перевод'),
  soon('curr', 'Валютный перевод'),
  soon('currency-exchange', 'Обмен валюты'),
  soon('transfer-org', 'Организациям'),
  soon('p2p', 'Перевод с карты на карту'),
  soon('p2p-result', 'Перевод с карты на карту'),
  soon('credit', 'Погашение кредита'),
]);
