import type { BankDocument, DocumentKind } from './area.ts';
import { isoDay, stamp } from './days.ts';
import { decimal, kopecks } from './money.ts';

const captions: Record<string, string> = {
  draft: 'Черновик',
  new: 'Новый',
  wait_confirm: 'Ждёт подтверждения',
  for_send: 'Отправляется',
  for_send_sbp: 'Отправляется',
  send: 'Отправлен',
  send_sbp: 'В обработке',
  gis_notify: 'Оплачен',
  end: 'Исполнен',
  decline: 'Отказан',
  cancel: 'Отменён',
};

/** Its accounts and its price, as every kind of document tells them. */
export function money({ customer, body }: BankDocument, { order }: DocumentKind): object {
  const product = (given: unknown) => customer.products.find(({ id }) => id === String(given));
  const [from, to] = [product(body.accId), product(body.corrAccId)];
  const amount = kopecks(body.payAmount ?? body.amount);
  const fee = (from && order?.fee?.(body, customer)) ?? 0;
  return {
    ...(from && { accNumber: from.number, accCurr: from.currencyCode, accCurrIso: from.currency }),
    ...(to && { corrAccNumber: to.number, corrAccCurr: to.currencyCode, corrAccCurrIso: to.currency }),
    ...(amount && { comissionAmount: decimal(fee), amountAll: decimal(amount + fee) }),
  };
}

/** The part of a document's record that tells its state. */
export function state(document: BankDocument, { name, module = 'tarnisfl', sbp }: DocumentKind): object {
  const { id, docType, created, changed, status, declineInfo } = document;
  return {
    id,
    docType,
    docModule: module,
    docName: name,
    docNumber: id.slice(-6),
    docDate: isoDay(created),
    createStamp: stamp(created),
    registerStamp: stamp(created),
    changeStamp: stamp(changed),
    ...(status === 'end' && { executeStamp: stamp(changed) }),
    ...(status === 'decline' && { declineStamp: stamp(changed) }),
    ...(sbp && { sbpFpMessageId: `FP${id}`, currCode: '810', currCodeIso: 'RUB' }),
    status,
    statusCaption: captions[status] ?? status,
    declineInfo,
  };
}
