import type { FollowOptions } from '@app/documents/shared/document-flow.types';

/** What the result page shows of one type of document. */
export interface SbpDetailsFields {
  readonly title: string;
  /** Captions, and the fields of the document below them. */
  readonly rows: readonly (readonly [title: string, field: string])[];
  /** The field that names who gets the money, or is asked for it. */
  readonly payee?: string;
  /** Which states end the document. */
  readonly ends: Pick<FollowOptions, 'done' | 'outcomeOf'>;
  readonly button?: string;
}

const byPhone: SbpDetailsFields = {
  title: 'По номеру телефона',
  payee: 'corrPam',
  ends: {
    outcomeOf: ([document]) => {
      const status = document?.status?.toLowerCase();
      return !status || status.includes('send') ? 'waiting' : 'success';
    },
  },
  rows: [
    ['Счет списания', 'accNumber'],
    ['Код страны', 'countryName'],
    ['Номер телефона получателя', 'corrPhone'],
    ['Получатель', 'corrPam'],
    ['Банк получателя', 'corrBankName'],
    ['Сумма перевода', 'amount'],
    ['Сообщение получателю перевода', 'sbpComment'],
    ['Сумма комиссии', 'comissionAmount'],
    ['Итого с учетом комиссии', 'amountAll'],
    ['Идентификатор операции', 'sbpFpMessageId'],
    ['Дата перевода', 'registerStamp'],
    ['Статус', 'statusCaption'],
    ['Причина отказа', 'declineInfo'],
  ],
};

const requestPull: SbpDetailsFields = {
  title: 'Пополнить из другого банка',
  payee: 'sbpReceiverBankName',
  // The other bank answers when its customer has agreed there.
  ends: { done: ['send', 'end'] },
  button: 'На главную',
  rows: [
    ['Из банка', 'sbpReceiverBankName'],
    ['Сумма перевода', 'amount'],
    ['Статус', 'statusCaption'],
  ],
};

const byQrCode = (status: string, redirectUrl?: string): SbpDetailsFields => ({
  title: 'Оплата по QR-коду',
  payee: 'corrBrandname',
  ends: { done: ['end'] },
  button: redirectUrl ? 'Вернуться в магазин' : 'На главную',
  rows: [
    ['Счет списания', 'accNumber'],
    ['Наименование ЮЛ', 'corrFullname'],
    ['Код страны ТСП', 'merchantCountryCode'],
    ['Город фактического адреса ТСП', 'merchantCity'],
    ['Государственный номер налогоплательщика (ИНН ТСП)', 'merchantInn'],
    ['Ссылка на сайт ТСП', 'merchantUrl'],
    ['Получатель', 'corrBrandname'],
    ['Банк получателя', 'corrBankName'],
    ['Сумма платежа', 'amount'],
    ['Назначение платежа', 'description'],
    ['Комиссия', 'comissionAmount'],
    ['Итого с учётом комиссии', 'amountAll'],
    ['Дата операции', 'registerStamp'],
    ['Идентификатор операции', 'sbpFpMessageId'],
    [status, 'statusCaption'],
  ],
});

/** `withBinding`: the binding has a status of its own beside that of the payment. */
export function sbpDetailsFields(docType: string, redirectUrl?: string, withBinding = false): SbpDetailsFields {
  if (docType === 'doc_sbp_transferbyqrcode') return byQrCode(withBinding ? 'Статус оплаты' : 'Статус', redirectUrl);
  return docType === 'doc_sbp_request_pull' ? requestPull : byPhone;
}
