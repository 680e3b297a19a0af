import { describe, expect, it } from 'vitest';
import type { DocumentRecord } from '@app/documents/documents.types';
import { rowsOf } from '@app/documents/shared/document-rows';
import { bindingRow, sbpDetailsFields } from './sbp-details-fields';

describe('the result of a fast payment', () => {
  it('tells what the document holds, and nothing else', () => {
    const document = {
      corrPhone: '79165550134',
      amount: '1500.50',
      comissionAmount: '0.00',
      sbpComment: '',
      registerStamp: String(new Date(2026, 2, 5, 9, 7).getTime()),
      status: 'DECLINE',
      statusCaption: 'ОТКАЗАН БАНКОМ',
      declineInfo: 'Счёт закрыт',
    };
    expect(rowsOf(document, sbpDetailsFields('doc_sbp_transferbyphone').rows)).toEqual([
      { title: 'Номер телефона получателя', value: '79165550134', phone: true, document },
      { title: 'Сумма перевода', value: '1500.50', amount: true, currencyCode: 'RUR' },
      { title: 'Сумма комиссии', value: '0.00', amount: true, currencyCode: 'RUR' },
      { title: 'Дата перевода', value: '05.03.2026, 09:07' },
      { title: 'Статус', value: 'Отказан банком', class: 'error' },
      { title: 'Причина отказа', value: 'Счёт закрыт' },
    ]);
  });

  it('tells the binding beside the payment', () => {
    const { rows } = sbpDetailsFields('doc_sbp_transferbyqrcode', undefined, true);
    expect(rowsOf({ statusCaption: 'исполнен' }, rows)).toMatchObject([{ title: 'Статус оплаты', value: 'Исполнен' }]);
    expect(bindingRow({ document: { status: 'end', statusCaption: 'исполнен' } })).toMatchObject({
      value: 'Исполнен',
      class: 'success',
    });
    expect(bindingRow(undefined)).toMatchObject({ value: 'Привязка счета не оформлена', class: 'error' });
    expect(bindingRow({ document: undefined })).toEqual({ title: 'Статус привязки счета', value: '—' });
  });

  it.each([
    ['for_send_sbp', 'waiting'],
    ['', 'waiting'],
    ['decline', 'success'],
    ['END', 'success'],
  ])('a transfer by phone in "%s": %s', (status, expected) => {
    const document: DocumentRecord = { status };
    expect(sbpDetailsFields('doc_sbp_transferbyphone').ends.outcomeOf!([document])).toBe(expected);
  });
});
