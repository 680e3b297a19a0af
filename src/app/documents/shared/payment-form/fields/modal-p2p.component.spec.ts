import type { PaymentFormFieldSetup } from '@app/documents/payment-form.types';
import type { P2pCard } from '@app/documents/p2p.types';
import { describe, expect, it } from 'vitest';
import { openEditor } from '../../../../../testing/step-editor';

const own: P2pCard = {
  id: '1',
  bin: '220012',
  caption: '2200**4471',
  description: 'Зарплатная',
  balance: '84320.17',
  currency: 'RUR',
};
const kept: P2pCard = { token: 'abc', bin: '427612', caption: '4276**0926', description: 'Другой банк' };
const card: PaymentFormFieldSetup = { controlName: 'card', type: 'p2p', options: [own, kept] };
const number = (description: string) => ({ description, bin: '0' });

describe('ModalP2pComponent', () => {
  it("offers a new card first, then the customer's", async () => {
    const { rows, element } = await openEditor([card]);
    expect(rows()).toEqual(['Новая карта', 'Зарплатная', 'Другой банк']);
    expect([...element.querySelectorAll('.note')].map((note) => note.textContent)).toEqual([
      'Введите номер карты вручную',
      'Остаток: 84 320,17 ₽',
      '4276**0926',
    ]);
  });

  it.each([
    ['4', '4', ''],
    ['427612341234123', '4276 1234 1234 123', ''],
    ['4276123412341234', '4276 1234 1234 1234', '4276 1234 1234 1234'],
    ['Карта 4276-1234-1234-1234, 500 ₽', '4276 1234 1234 1234', '4276 1234 1234 1234'],
    ['627612341234123', '62761234 1234123', ''],
    ['6276123412341234', '62761234 12341234', '62761234 12341234'],
    ['627612341234123456', '62761234 1234123456', '62761234 1234123456'],
  ])('takes the number %s once it is complete', async (typed, shown, held) => {
    const { type, line, value } = await openEditor([card]);
    await type(typed);
    expect([line().value, value()]).toEqual([shown, number(held)]);
  });

  it('forgets a complete number as soon as it is shortened', async () => {
    const { type, value } = await openEditor([card], { values: { card: number('4276123412341234') } });
    await type('4276 1234 1234 12');
    expect(value()).toEqual(number(''));
  });

  it('hands over a card as it is, and none when its name is typed over', async () => {
    const { tap, type, value, line } = await openEditor([card]);
    await tap('Другой банк');
    expect([value(), line().value]).toEqual([kept, 'Другой банк']);
    await type('Другой бан');
    expect(value()).toBe('');
    await tap('Новая карта');
    expect([value(), line().value]).toEqual([number(''), '']);
  });

  it('shows an unfinished number in red when it is left', async () => {
    const { type, line, settle, element } = await openEditor([card]);
    await type('4276');
    const red = () => !!element.querySelector('app-editor-line.invalid');
    expect(red()).toBe(false);
    line().dispatchEvent(new FocusEvent('focus'));
    await new Promise((resolve) => setTimeout(resolve, 0));
    line().dispatchEvent(new FocusEvent('blur'));
    await settle();
    expect(red()).toBe(true);
  });
});
