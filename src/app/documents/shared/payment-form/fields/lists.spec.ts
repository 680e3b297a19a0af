import { TestBed } from '@angular/core/testing';
import type { BankRecord } from '@app/core/customer/user-data.types';
import { masks } from '@app/core/utils/masks';
import { getPhoneMask } from '@app/core/utils/phones';
import type { PaymentFormFieldSetup } from '@app/documents/payment-form.types';
import { Subject } from 'rxjs';
import { describe, expect, it, vi } from 'vitest';
import { openEditor } from '../../../../../testing/step-editor';

const banks = (...biks: string[]): BankRecord[] => biks.map((bik) => ({ bik, name: `Банк ${bik}` }));

describe('search by BIK', () => {
  const bik: PaymentFormFieldSetup = { controlName: 'bik', type: 'bik', textMask: { mask: masks.code, longest: 9 } };
  const directory = (answer: (text: string) => Promise<BankRecord[]>) => ({
    getBankBiks: vi.fn(answer),
    showBank: vi.fn((bank: BankRecord, field: { additionalInfo: { set(rows: unknown[]): void } }) =>
      field.additionalInfo.set([{ title: 'Банк получателя', value: bank.name }]),
    ),
  });

  it('asks from the third character on, and offers fifteen banks of all', async () => {
    const users = directory(async () => banks(...Array.from({ length: 20 }, (_, i) => `0445252${i + 10}`)));
    const { type, rows, element, value } = await openEditor([bik], { users });
    await type('04');
    expect(users.getBankBiks).not.toHaveBeenCalled();
    await type('044');
    expect([rows().length, element.querySelector('.more')?.textContent]).toEqual([15, 'Показаны первые 15 из 20']);
    await type('04');
    expect([rows().length, value()]).toEqual([15, '']);
  });

  it('takes the whole BIK of the one bank that is left, and forgets it when it changes', async () => {
    const users = directory(async (text) => banks('044525225').filter((bank) => bank.bik.startsWith(text)));
    const { type, value, fields } = await openEditor([bik], { users });
    await type('044525225');
    expect([value(), fields[0].additionalInfo()?.length]).toEqual(['044525225', 1]);
    await type('04452522');
    expect([value(), fields[0].additionalInfo()]).toEqual(['', undefined]);
  });

  it('knows the tapped bank at once, whatever the next search does', async () => {
    const users = directory(async (text) => (text === '044' ? banks('044525111', '044525222') : new Promise(() => {})));
    const { type, tap, value } = await openEditor([bik], { users });
    await type('044');
    await tap('044525222');
    expect([value(), users.showBank.mock.lastCall?.[0].bik]).toEqual(['044525222', '044525222']);
  });

  type Editor = Awaited<ReturnType<typeof openEditor>>;
  it.each<[string, (opened: Editor) => unknown, unknown]>([
    ['takes a whole BIK', () => {}, '044525225'],
    [
      'takes it also when the form checks itself anew',
      ({ form }) => form.controls['bik'].updateValueAndValidity(),
      '044525225',
    ],
    [
      'drops it when he is back and types another one',
      async ({ editor, settle, type }) => {
        editor.takeStep('back');
        await settle();
        await type('0440');
      },
      '',
    ],
    ['drops it when the form is emptied', ({ form }) => form.reset(), null],
    [
      'drops it when the form gets another one',
      ({ form }) => form.setValue({ bik: '044000001', next: '' }),
      '044000001',
    ],
  ])('%s if the customer goes on before the answer', async (_, goOn, held) => {
    const answers: ((found: BankRecord[]) => void)[] = [];
    const users = directory(() => new Promise((resolve) => answers.push(resolve)));
    const opened = await openEditor([bik, { controlName: 'next', type: 'input' }], { users });
    await opened.type('044525225');
    opened.editor.continue();
    await opened.settle();
    await goOn(opened);
    answers[0](banks('044525225'));
    await opened.settle();
    expect([opened.value(), users.showBank.mock.calls.length]).toEqual([held, held === '044525225' ? 1 : 0]);
  });

  it('shows no bank below a BIK that was taken out', async () => {
    const { type, editor, fields } = await openEditor([bik], { users: directory(async (text) => banks(text)) });
    await type('044525225');
    editor.clear();
    expect(fields[0].additionalInfo()).toBeUndefined();
  });

  it('drops a late answer to an older text, and works on after a failed search', async () => {
    const answers = new Map<string, (found: BankRecord[]) => void>();
    const users = directory((text) =>
      text === 'сбой' ? Promise.reject(new Error()) : new Promise((resolve) => answers.set(text, resolve)),
    );
    const { type, rows, settle } = await openEditor([bik], { users });
    await type('сбой');
    await type('044');
    await type('045');
    answers.get('045')?.(banks('045000001'));
    answers.get('044')?.(banks('044000001'));
    await settle();
    expect(rows()).toEqual(['Банк 045000001']);
  });
});

describe('lists with search', () => {
  const options = [
    { value: 1, caption: 'Банк Север' },
    { value: 2, caption: 'Северный банк' },
    { value: 3, caption: 'Банк (Юг)' },
  ];

  it.each<[string, Partial<PaymentFormFieldSetup>, string, string[], unknown]>([
    ['the beginning', {}, 'банк', ['Банк Север', 'Банк (Юг)'], null],
    ['any place', { noValueStringForItem: true }, 'север', ['Банк Север', 'Северный банк'], null],
    ['"ё" for "е"', { options: [{ value: 5, caption: 'Берёзка' }] }, 'березка ', ['Берёзка'], '5'],
    [
      'unseen blanks',
      { options: [{ value: 5, caption: 'Три  зерна\u00a0+' }] },
      'три зерна +',
      ['Три  зерна\u00a0+'],
      '5',
    ],
    ['signs as they are', { noValueStringForItem: true }, '(', ['Банк (Юг)'], '3'],
    ['nothing', {}, 'запад', [], null],
    ['fewer than there are', { listLength: 1 }, '', ['Банк Север'], null],
    ['the code of one without a name', { options: [{ value: 4, caption: '' }] }, '4', ['4'], '4'],
  ])('offers what has the text at %s', async (_, setup, typed, rows, held) => {
    const list: PaymentFormFieldSetup = { controlName: 'bank', type: 'invert-list', options, ...setup };
    const editor = await openEditor([list]);
    await editor.type(typed);
    expect([editor.rows(), editor.value()]).toEqual([rows, held]);
  });

  it.each<[PaymentFormFieldSetup['type'], Partial<PaymentFormFieldSetup>, boolean]>([
    ['invert-list', {}, true],
    ['multipick', {}, true],
    ['select', { options: [] }, true],
    ['autocomplete', { onlyOptions: true }, true],
    ['autocomplete', {}, false],
    ['bik', {}, false],
  ])('without an option say so, unless the typed text counts by itself: %s %j', async (type, setup, says) => {
    const { element, line, type: write } = await openEditor([{ controlName: 'a', type, options, ...setup }]);
    if (line()) await write('запад');
    expect(element.querySelector('[role=status]')?.textContent).toBe(says ? 'Ничего не найдено' : undefined);
  });

  it('shows the caption, holds the value, and drops it as soon as another name is typed', async () => {
    const longer = { value: 4, caption: 'Северный банк развития' };
    const list: PaymentFormFieldSetup = {
      controlName: 'bank',
      type: 'invert-list-virtual-scroll',
      options: [...options, longer, { ...longer, value: 5 }],
    };
    const { line, type, tap, value, rows } = await openEditor([list], { values: { bank: '2' } });
    expect([line().value, rows(), value()]).toEqual(['Северный банк', ['Северный банк'], '2']);
    for (const [typed, held] of [
      ['Северный банк', '2'],
      ['северный бан', null],
      ['северный банк', '2'],
      ['Северный банк развития', null],
      ['банк', null],
    ]) {
      await type(typed!);
      expect([typed, value()]).toEqual([typed, held]);
    }
    await tap('Банк (Юг)');
    expect([line().value, value()]).toEqual(['Банк (Юг)', '3']);
  });

  it('puts the picked ones first when it opens, and moves nothing afterwards', async () => {
    const list: PaymentFormFieldSetup = {
      controlName: 'banks',
      type: 'multipick',
      options: ['в', 'б', 'а', 'г'].map((caption) => ({ caption, value: caption })),
      optionsSorting: { fields: ['caption'], orders: ['asc'] },
    };
    const { rows, tap, value } = await openEditor([list], { values: { banks: ['г', 'нет такого', 'б'] } });
    expect(rows()).toEqual(['б', 'г', 'а', 'в']);
    await tap('в');
    await tap('г');
    expect([rows(), value()]).toEqual([
      ['б', 'г', 'а', 'в'],
      ['нет такого', 'б', 'в'],
    ]);
  });
});

describe('phones and suggestions', () => {
  const contact = (caption: string, value: string, searchValue: string) => ({
    caption,
    value,
    searchValue,
    searchText: caption.toLowerCase().replaceAll(' ', ''),
  });
  /** As an Android phone's keyboard does: past the mask. */
  const compose = (line: HTMLInputElement, text: string): void => {
    line.value = text;
    line.dispatchEvent(new InputEvent('input', { inputType: 'insertCompositionText', bubbles: true }));
  };
  const phone: PaymentFormFieldSetup = {
    controlName: 'phone',
    type: 'autocomplete',
    fieldType: 'phone',
    textMask: masks.phone,
    removeSpaces: true,
    options: [
      contact('Галина Ким', '+79121000074', '9121000074'),
      contact('Пётр', '+79050000000', '9050000000'),
      contact('Фаррух', '+992 93 123-45-67', '92931234567'),
    ],
  };

  it.each([
    ['9', '+7 (9', '+7(9', ['Галина Ким', 'Пётр']],
    ['+7 (912', '+7 (912', '+7(912', ['Галина Ким']],
    ['89121000074', '+7 (912) 100-0074', '+7(912)100-0074', ['Галина Ким']],
    ['8 912 100 00 74,', '+7 (912) 100-0074', '+7(912)100-0074', ['Галина Ким']],
    ['+992 93 123-45-67', '+992 93 123-45-67', null, []],
    ['+', '+', null, ['Галина Ким', 'Пётр']],
    ['+7 (', '+7 (', null, ['Галина Ким', 'Пётр']],
    ['', '', null, ['Галина Ким', 'Пётр']],
  ])('reads "%s" as a number', async (typed, shown, held, rows) => {
    const editor = await openEditor([phone]);
    await editor.type(typed);
    expect([editor.line().value, editor.value(), editor.rows()]).toEqual([shown, held, rows]);
  });

  it('tells who may have typed the code again why his number is too long, and takes it once he has deleted it', async () => {
    const { element, type, value } = await openEditor([phone]);
    const wrong = (): string | undefined => element.querySelector('.error')?.textContent;
    await type('+7 (777) 123-4567');
    expect(wrong()).toBeUndefined();
    await type('+7 (777) 123-45678');
    expect([wrong(), value()]).toEqual([expect.stringContaining('Проверьте номер'), null]);
    await type('+7 (77) 123-45678');
    expect([wrong(), value()]).toEqual([undefined, '+7(771)234-5678']);
  });

  it.each([
    ['+7 (891) 612-34567', '+7 (916) 123-4567'],
    ['+7 (770) 123-45678', '+7 (701) 234-5678'],
  ])('finds the second code also where the keyboard composes its text: %s', async (composed, shown) => {
    const { line, settle } = await openEditor([phone]);
    compose(line(), composed);
    await settle();
    expect(line().value).toBe(shown);
  });

  it('finds the second code of a pasted number also where the numbers of a country have any length', async () => {
    const textMask = getPhoneMask({ codeE164: '992' });
    const { type, line } = await openEditor([{ ...phone, fieldType: 'otherCountryPhone', codeE164: '992', textMask }]);
    await type('992931234567');
    expect(line().value).toBe('+992931234567');
  });

  it('takes the number of the contact who is found by name, and drops it as soon as another name is typed', async () => {
    const { type, tap, value, rows, line, settle } = await openEditor([phone]);
    await type('лина к');
    expect([rows(), value()]).toEqual([['Галина Ким'], null]);
    await tap('Галина');
    expect([line().value, value()]).toEqual(['+7 (912) 100-0074', '+7(912)100-0074']);
    line().select();
    const letter = { inputType: 'insertText', data: 'п', cancelable: true, bubbles: true };
    expect(line().dispatchEvent(new InputEvent('beforeinput', letter)), 'the mask lets it through').toBe(true);
    compose(line(), 'п');
    await settle();
    expect([line().value, rows(), value()]).toEqual(['п', ['Пётр'], null]);
  });

  it('puts the country code in front, and hands a picked number to the screen', async () => {
    const picked: string[] = [];
    const selectOption$ = new Subject<string>();
    selectOption$.subscribe((number) => picked.push(number));
    const abroad: PaymentFormFieldSetup = { ...phone, fieldType: 'otherCountryPhone', selectOption$ };
    const belarus = await openEditor([
      {
        ...abroad,
        codeE164: '375',
        russianCodeOf: () => '7',
        options: [contact('Пётр', '89050000000', '89050000000')],
        textMask: ['+', '3', '7', '5', ' ', ...Array(9).fill(/\d/)],
      },
    ]);
    await belarus.type('2');
    expect(belarus.line().value).toBe('+375 2');
    await belarus.type('Пё');
    await belarus.tap('Пётр');
    expect(picked.splice(0)).toEqual(['+79050000000']);
    TestBed.resetTestingModule();
    const russia = await openEditor([
      { ...abroad, codeE164: '7', options: [contact('Пётр', '89050000000', '89050000000')] },
    ]);
    await russia.type('7905');
    await russia.tap('Пётр');
    expect([russia.value(), picked]).toEqual(['+7(905)000-0000', ['+79050000000']]);
  });

  it('offers every country until the customer starts typing, and holds none but a whole one', async () => {
    const country: PaymentFormFieldSetup = {
      controlName: 'country',
      type: 'autocomplete',
      fieldType: 'otherCountryCode',
      fullListWhenOpen: true,
      onlyOptions: true,
      options: [
        { caption: 'Беларусь', value: 'Беларусь', displayValue: '+375' },
        { caption: 'Армения', value: 'Армения', displayValue: '+374' },
        { caption: 'Китай', value: '156' },
      ],
    };
    const { rows, type, element, value } = await openEditor([country], { values: { country: 'Армения' } });
    expect([rows().length, value()]).toEqual([3, 'Армения']);
    await type('75');
    expect([rows(), element.querySelector('.note')?.textContent, value()]).toEqual([['Беларусь'], '+375', null]);
    await type('беларусь');
    expect(value()).toBe('Беларусь');
    await type('китай');
    expect(value()).toBe('156');
  });

  it('sends capitals, but leaves a keyboard the letters that it is still composing', async () => {
    const swift: PaymentFormFieldSetup = { controlName: 'swift', type: 'autocomplete', textMask: masks.swift };
    const { value, line, settle } = await openEditor([swift]);
    compose(line(), 'olb');
    await settle();
    expect([line().value, value()]).toEqual(['olb', 'OLB']);
    line().dispatchEvent(new CompositionEvent('compositionend'));
    await settle();
    expect([line().value, value()]).toEqual(['OLB', 'OLB']);
  });

  it('sends every character where the screen finds the options itself', async () => {
    const inn: PaymentFormFieldSetup = {
      controlName: 'inn',
      type: 'autocomplete',
      isCustomFilter: true,
      textMask: masks.freeNumber,
      options: [{ value: '5012345678', caption: 'ООО' }],
    };
    const { type, value, rows, fields, settle, line, element } = await openEditor([inn]);
    await type('99');
    expect([value(), rows()]).toEqual(['99', ['ООО']]);
    expect(element.querySelector('.note')?.textContent).toBe('5012345678');
    fields[0].options.set([{ value: '9901', caption: 'АО' }]);
    await settle();
    expect([line().value, rows()]).toEqual(['99', ['АО']]);
  });
});
