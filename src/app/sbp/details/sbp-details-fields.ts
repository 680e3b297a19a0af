import type { FollowOptions } from '@app/documents/shared/document-flow.types';
import { amount, rowsOf, state, text, type Row } from '@app/documents/shared/document-rows';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import type { SbpDocument } from '../sbp.types';
import { qrPaymentRows, transferByPhoneRows } from '../shared/transfer-rows';

/** What the result page shows of one type of document. */
export interface SbpDetailsFields {
  readonly title: string;
  readonly rows: readonly Row[];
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
  rows: transferByPhoneRows,
};

const requestPull: SbpDetailsFields = {
  title: 'Пополнить из другого банка',
  payee: 'sbpReceiverBankName',
  // The other bank answers when its customer has agreed there.
  ends: { done: ['send', 'end'] },
  button: 'На главную',
  rows: [text('Из банка', 'sbpReceiverBankName'), amount('Сумма перевода'), state()],
};

const byQrCode = (status: string, redirectUrl?: string): SbpDetailsFields => ({
  title: 'Оплата по QR-коду',
  payee: 'corrBrandname',
  ends: { done: ['end'] },
  button: redirectUrl ? 'Вернуться в магазин' : 'На главную',
  rows: qrPaymentRows('Счет списания', status),
});

/** `withBinding`: the binding has a status of its own beside that of the payment. */
export function sbpDetailsFields(docType: string, redirectUrl?: string, withBinding = false): SbpDetailsFields {
  if (docType === 'doc_sbp_transferbyqrcode') return byQrCode(withBinding ? 'Статус оплаты' : 'Статус', redirectUrl);
  return docType === 'doc_sbp_request_pull' ? requestPull : byPhone;
}

/**
 * The last row after a payment that was to bind the account, too. `followed` is undefined when the binding was not
 * ordered, and has no document when its state could not be read.
 */
export function bindingRow(followed: { document?: SbpDocument } | undefined): InfoListItem {
  const title = 'Статус привязки счета';
  if (!followed) return { title, value: 'Привязка счета не оформлена', class: 'error' };
  const [row = { title, value: '—' }] = rowsOf(followed.document ?? {}, [state(title)]);
  return row;
}
