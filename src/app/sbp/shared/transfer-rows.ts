import { amount, moment, phone, state, text, type Row } from '@app/documents/shared/document-rows';

/** Who gets the money of a QR code. */
export const shopRows: readonly Row[] = [
  text('Код страны ТСП', 'merchantCountryCode'),
  text('Город фактического адреса ТСП', 'merchantCity'),
  text('Государственный номер налогоплательщика (ИНН ТСП)', 'merchantInn'),
  text('Ссылка на сайт ТСП', 'merchantUrl'),
];

/** What the result page and the history tell of a transfer by phone. */
export const transferByPhoneRows: readonly Row[] = [
  text('Счет списания', 'accNumber'),
  text('Код страны', 'countryName'),
  phone('Номер телефона получателя', 'corrPhone', true),
  text('Получатель', 'corrPam'),
  text('Банк получателя', 'corrBankName'),
  amount('Сумма перевода'),
  text('Сообщение получателю перевода', 'sbpComment'),
  amount('Сумма комиссии', 'comissionAmount'),
  amount('Итого с учетом комиссии', 'amountAll'),
  text('Идентификатор операции', 'sbpFpMessageId'),
  moment('Дата перевода', 'registerStamp'),
  state(),
  text('Причина отказа', 'declineInfo'),
];

/** What both tell of a payment by QR code, each with a few words of its own. */
export const qrPaymentRows = (accountTitle: string, stateTitle?: string): readonly Row[] => [
  text(accountTitle, 'accNumber'),
  text('Наименование ЮЛ', 'corrFullname'),
  ...shopRows,
  text('Получатель', 'corrBrandname'),
  text('Банк получателя', 'corrBankName'),
  amount('Сумма платежа'),
  text('Назначение платежа', 'description'),
  amount('Комиссия', 'comissionAmount'),
  amount('Итого с учётом комиссии', 'amountAll'),
  moment('Дата операции', 'registerStamp'),
  text('Идентификатор операции', 'sbpFpMessageId'),
  state(stateTitle),
];
