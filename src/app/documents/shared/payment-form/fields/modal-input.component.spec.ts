import { Validators } from '@angular/forms';
import { masks } from '@app/core/utils/masks';
import type { PaymentFormFieldSetup } from '@app/documents/payment-form.types';
import { describe, expect, it } from 'vitest';
import { openEditor } from '../../../../../testing/step-editor';

describe('the lines of the step editor', () => {
  it.each([
    ['1234,56', '1234.56'],
    ['1234.567', '1234.56'],
    ['0,5', '0.5'],
    ['007', '7'],
    ['-50', '50'],
    ['', ''],
    ['12,', '12', '12,'],
  ])(
    'takes the amount "%s" as %s, and shows it with a comma',
    async (typed, amount, shown = amount.replace('.', ',')) => {
      const { type, value, line } = await openEditor([{ controlName: 'amount', type: 'amount' }]);
      await type(typed);
      expect([value(), line().value]).toEqual([amount, shown]);
    },
  );

  it('opens empty for a sum of 0, behind which nothing could be typed', async () => {
    const amount: PaymentFormFieldSetup = { controlName: 'amount', type: 'amount' };
    const { line, value } = await openEditor([amount], { values: { amount: '0.00' } });
    expect([line().value, value()]).toEqual(['', '0.00']);
  });

  it.each<[string, Partial<PaymentFormFieldSetup>, string, string]>([
    ['without blanks', { textMask: masks.account, removeSpaces: true }, '408178', '408178'],
    ['without blanks and dots', { removeSpacesOrDots: true }, '12. 05', '1205'],
    ['as typed', {}, 'а б', 'а б'],
    ['with its commas and points', { textMask: (text) => text.replace('€', '') }, 'за июнь, кв. 5', 'за июнь, кв. 5'],
  ])('gives the form the text %s', async (_, setup, typed, held) => {
    const { type, value } = await openEditor([{ controlName: 'text', type: 'input', ...setup }]);
    await type(typed);
    expect(value()).toBe(held);
  });

  it.each([
    ['input', 3],
    ['textarea', 255],
  ] as const)('says when a text that is pasted has been cut: %s', async (type, longest) => {
    const { line } = await openEditor([{ controlName: 'text', type, maxLength: 3 }]);
    const paste = async (data: string): Promise<string | undefined> => {
      line().dispatchEvent(new InputEvent('beforeinput', { inputType: 'insertFromPaste', data }));
      await new Promise((resolve) => setTimeout(resolve));
      return document.querySelector('app-editor-line [role=alert]')?.textContent;
    };
    expect(line().maxLength).toBe(longest);
    expect(await paste('г'.repeat(longest))).toBeUndefined();
    expect(await paste('г'.repeat(longest + 1))).toBe('Вставлен не весь текст');
  });

  it("leaves the value empty while only the mask's prefix is there", async () => {
    const textMask = { mask: masks.phone, showMask: true };
    const { form, type, line, value } = await openEditor([{ controlName: 'phone', type: 'input', textMask }]);
    expect([line().value, value(), form.touched]).toEqual(['+7 (', null, false]);
    await type('+7 (9');
    await type('+7 (');
    expect(value()).toBe('');
  });

  it('leaves the word alone that the keyboard puts together, until the form brings another', async () => {
    const field: PaymentFormFieldSetup = { controlName: 'phone', type: 'autocomplete', fieldType: 'phone' };
    const { line, settle, tap, value } = await openEditor([
      { ...field, textMask: masks.phone, options: [{ caption: 'Анна', value: '9265550101', searchText: 'анна' }] },
    ]);
    const compose = async (text: string): Promise<void> => {
      line().value = text;
      line().dispatchEvent(new InputEvent('input', { isComposing: true, inputType: 'insertCompositionText' }));
      await settle();
    };
    await compose('916');
    expect([line().value, value()]).toEqual(['916', '+7 (916']);
    line().dispatchEvent(new CompositionEvent('compositionend'));
    await settle();
    expect(line().value).toBe('+7 (916');
    await compose('Анн');
    await tap('Анна');
    expect([line().value, value()]).toEqual(['+7 (926) 555-0101', '+7 (926) 555-0101']);
    // Cut to fit, it would be another number.
    await compose('+7 (9269) 555-0101');
    expect([line().value, value()]).toEqual(['+7 (9269) 555-0101', null]);
  });

  it('asks for digits where the field is a card number', async () => {
    const { line } = await openEditor([{ controlName: 'cardNumber', type: 'input' }]);
    expect([line().type, line().inputMode]).toEqual(['tel', 'numeric']);
  });

  it('hides the digits of a secret behind dots, and still asks for digits', async () => {
    const { line } = await openEditor([{ controlName: 'cvc', type: 'password', numberKeyboard: true }]);
    expect([line().className, line().inputMode]).toEqual(['value dots', 'numeric']);
  });

  it('counts the characters', async () => {
    const { element, type } = await openEditor([{ controlName: 'inn', type: 'input', maxLength: 12 }]);
    const count = () => element.querySelector('app-editor-line .count')?.textContent;
    expect(count()).toBe('0/12');
    await type('77012');
    expect(count()).toBe('5/12');
  });

  it('says that a pasted code is too long once it is left', async () => {
    const inn: PaymentFormFieldSetup = {
      controlName: 'inn',
      type: 'input',
      textMask: { mask: masks.code, longest: 12 },
    };
    const { element, form, settle, type } = await openEditor([inn]);
    form.controls['inn'].addValidators(Validators.maxLength(12));
    await type('7701234567890');
    const alert = () => element.querySelector('[role=alert]')?.textContent;
    expect(alert()).toBeUndefined();
    form.controls['inn'].markAsTouched();
    await settle();
    expect(alert()).toBe('Слишком много символов: 13/12');
  });

  it('holds the focus until the keyboard has come', async () => {
    const { line } = await openEditor([{ controlName: 'inn', type: 'input' }]);
    line().blur();
    expect(document.activeElement).toBe(line());
    window.dispatchEvent(new Event('keyboardWillShow'));
    await new Promise((resolve) => setTimeout(resolve, 550));
    line().blur();
    expect(document.activeElement).toBe(document.body);
  });

  it.each([
    ['input', 'новое'],
    ['amount', '500'],
  ] as const)('follows the form and the error of "%s" while it is shown', async (type, value) => {
    const { fields, form, line, settle } = await openEditor([{ controlName: 'text', type }]);
    fields[0].error.set('Не найден');
    form.controls['text'].setValue(value, { emitEvent: false });
    await settle();
    const notes = document.getElementById(line().getAttribute('aria-describedby')!);
    expect([line().value, notes?.querySelector('[role=alert]')?.textContent]).toEqual([value, 'Не найден']);
  });

  it('picks an option by its key alone and goes on', async () => {
    const select: PaymentFormFieldSetup = {
      controlName: 'kind',
      type: 'select',
      options: [
        { value: 1, caption: 'Паспорт' },
        { value: false, caption: 'СНИЛС' },
      ],
    };
    const { element, tap, value, closed } = await openEditor([select], { values: { kind: '1' } });
    expect(element.querySelector('.picked')).toBeNull();
    await tap('СНИЛС');
    expect([value(), closed]).toEqual([false, ['complete']]);
  });
});
