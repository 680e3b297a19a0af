import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { ProductsService } from '@app/accounts/products.service';
import { OperationsStore } from '../operations-store.service';
import type { Operation } from '../operations.types';
import { OperationsActions } from './operations-actions.service';

const operation = (tranType: string, datasourceExtRef = 'last_document', more: object = {}) =>
  ({ transactionInfo: { tranCode: '7', tranType, datasourceExtRef }, ...more }) as Operation;

function ask(one: Operation, model: object) {
  const get = vi.fn().mockResolvedValue(model);
  const getProducts = () =>
    Promise.resolve([
      { id: '1', productType: 'card', number: '4081', formattedNumber: '2200 12** 5108' },
      { id: '2', productType: 'card', number: '4081', formattedNumber: '2200 12** 7719' },
    ]);
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiService, useValue: { get } },
      { provide: ProductsService, useValue: { getProducts } },
      { provide: OperationsStore, useValue: { getSourceRef: () => Promise.resolve('own') } },
    ],
  });
  return { get, result: TestBed.inject(OperationsActions).getOperationActions(one) };
}

const state = { status: 'decline', statusCaption: 'ОТКАЗАН' };
const byPhone = {
  ...state,
  accNumber: '4081',
  corrPhone: '79',
  amount: '5',
  currCode: '810',
  registerStamp: '2027-03-05T09:30',
};
const toFirm = {
  corrDirection: '1',
  corrPanCardNumberMasked: '22**08',
  corrAccNumber: '407',
  amount: '1500',
  accCurrIso: 'RUR',
};

it.each<[string, string, object, [title: string, value: unknown][]]>([
  [
    'a transfer by phone',
    'doc_sbp_transferbyphone',
    { transferByPhoneSbpDocument: byPhone },
    [
      ['sbp', 'sbp'],
      ['Название документа', 'Перевод по номеру телефона'],
      ['Счет списания', '4081'],
      ['Номер телефона получателя', '79'],
      ['Сумма перевода', '5'],
      ['Дата перевода', '05.03.2027, 09:30'],
      ['Статус', 'Отказан'],
    ],
  ],
  [
    'a transfer to a firm',
    'doc_pay_transfer_rur',
    { payTransferRurDocument: toFirm },
    [
      ['Счет получателя', '22**08'],
      ['Сумма', '1 500,00 ₽'],
    ],
  ],
  [
    'a transfer between own accounts from a card',
    'doc_pay_selffree',
    {
      selfFreeDocument: {
        accNumber: '4081',
        corrAccNumber: '4082',
        payAmount: '7',
        amount: '7',
        corrAccCurrIso: 'RUR',
      },
    },
    [
      ['Счет / карта списания', '2200 12** 5108'],
      ['Счет / карта зачисления', '4082'],
      ['Сумма зачисления', '7,00 ₽'],
      ['Сумма комиссии', '0,00 ₽'],
      ['Итоговая сумма', '7,00 ₽'],
    ],
  ],
  [
    'a transfer between own accounts from an additional card',
    'doc_pay_selffree',
    { selfFreeDocument: { accId: '2', accNumber: '4081', payAmount: '7', amount: '7' } },
    [['Счет / карта списания', '2200 12** 7719']],
  ],
  [
    'a transfer from card to card, with empty rows',
    'best2pay_transfer',
    { best2PayTransferDocument: { amount: '7', amountAll: '8' } },
    [
      ['Сумма перевода', '7,00 ₽'],
      ['Сумма комиссии', undefined],
      ['Итого к списанию', '8,00 ₽'],
      ['Детали', undefined],
    ],
  ],
  [
    'a charge without a currency, dated in milliseconds',
    'doc_invoice',
    {
      invoiceDoc: { invoiceDate: new Date(2027, 2, 5, 12).getTime(), amount: '7', changeStamp: '2027-03-06 09:30:00' },
    },
    [
      ['Дата начисления', '05.03.2027'],
      ['Сумма платежа', '7'],
      ['Дата операции', '06.03.2027 09:30'],
    ],
  ],
  ['a refused document of an unknown kind', 'request', { thing: { declineInfo: 'Нет' } }, [['Причина отказа', 'Нет']]],
])('the rows of %s', async (_, type, model, rows) => {
  const { details } = await ask(operation(type), model).result;
  expect(details?.map(({ title, value }) => [title, value])).toEqual(rows);
});

it('asks nothing of a document without a type, which the bank could not find', async () => {
  const { get, result } = ask(operation(''), {});
  expect(await result).toEqual({ actions: [] });
  expect(get).not.toHaveBeenCalled();
});

it("reads a document only if it is this bank's own, and offers to order it again", async () => {
  const own = ask(operation('doc_pay_selffree', 'own'), { selfFreeDocument: { accNumber: '1' } });
  expect((await own.result).actions).toEqual(['details', 'favorites', 'send', 'replay']);
  expect((await own.result).repeat).toEqual({ docType: 'doc_pay_selffree', docModel: { accNumber: '1' } });
  TestBed.resetTestingModule();

  const foreign = ask(operation('doc_pay_selffree', 'cards', { declineInfo: 'Мало денег' }), {});
  expect(await foreign.result).toEqual({
    actions: ['details'],
    details: [{ title: 'Причина отказа', value: 'Мало денег' }],
  });
  expect(foreign.get).not.toHaveBeenCalled();
});
