import { paymentFormField } from '@app/documents/payment-form.types';
import { expect, it } from 'vitest';
import { masks } from './masks';
import { generateDetailsForPayment } from './payment-details';

const fields = [
  paymentFormField({
    title: 'Куда',
    controlName: 'direction',
    type: 'select',
    options: [{ value: 4, caption: 'По номеру телефона' }],
  }),
  paymentFormField({
    title: 'Срочность',
    controlName: 'urgent',
    type: 'select',
    options: [{ value: false, caption: 'Обычный' }],
  }),
  paymentFormField({
    title: 'Телефон',
    controlName: 'corrPhone',
    type: 'autocomplete',
    textMask: { mask: masks.phone },
  }),
  paymentFormField({ title: 'Счёт', controlName: 'account', type: 'input', textMask: masks.account }),
  paymentFormField({ title: 'Сумма', controlName: 'amount', type: 'amount', textMask: masks.amount }),
  paymentFormField({
    title: 'Банк',
    controlName: 'bik',
    type: 'bik',
    additionalInfo: [{ title: 'Корр. счёт', value: '301' }],
  }),
  paymentFormField({ title: 'Правила', controlName: 'agree', type: 'checkbox' }),
  paymentFormField({ title: 'Часть', controlName: 'part', type: 'input', onlyModalForm: true }),
  paymentFormField({ title: 'Пусто', controlName: 'empty', type: 'input' }),
];
const values = {
  ...{ direction: '4', corrPhone: '79123456789', account: '40817810900000012345', amount: '1 000.50', bik: '044' },
  ...{ urgent: false, agree: true, part: 'x', empty: '', fee: '' },
};
const amountFields = [{ controlName: 'amount', currencyCode: '810', total: true }];

it('lists what the customer entered, with the commission and the total', () => {
  const commission = { afterFieldName: 'amount', amount: '0.10', currencyCode: '810' };
  expect(generateDetailsForPayment(fields, values, amountFields, commission)).toEqual({
    details: [
      { name: 'Куда', value: 'По номеру телефона' },
      { name: 'Срочность', value: 'Обычный' },
      { name: 'Телефон', value: '+7 (912) 345-6789' },
      { name: 'Счёт', value: '40817 810 9 00000012345' },
      { name: 'Сумма', value: '1 000.50', currencyCode: '810' },
      { name: 'Комиссия', value: '0.10', currencyCode: '810' },
      { name: 'Банк', value: '044' },
      { name: 'Корр. счёт', value: '301' },
    ],
    totalAmount: { name: 'Итого с учетом комиссии', value: 1000.6, currencyCode: '810' },
  });
});

it.each([
  [undefined, 'Итого', '1 000.50'],
  ['fee', 'Итого', '1 000.50'],
  ['bik', 'Итого с учетом комиссии', 1044.5],
])('with the commission in the field %s', (field, name, value) => {
  const { totalAmount } = generateDetailsForPayment(fields, values, amountFields, undefined, field);
  expect(totalAmount).toMatchObject({ name, value });
});
