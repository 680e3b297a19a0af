import { Maskito, maskitoTransform } from '@maskito/core';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { maskitoOptions } from './mask-input';
import {
  conformToMask,
  createMaskFromStringAndDefinitions,
  isDecimal,
  masks,
  sliderAmountMask,
  type InputMask,
  type TextMask,
  withComma,
} from './masks';
import { formatClipboardPhone, getPhoneMask, maskPhoneNumber } from './phones';

const { amount, amountWithoutSpaces, long, freeNumber, phone, date, card, card19, cardMaestro, account } = masks;

const capitals = (text: string): string => text.toUpperCase();
const words = (text: string): string => text;
const fiveDigits = { mask: freeNumber, longest: 5 };
const code = { mask: freeNumber, longest: 25 };
const kpp = { mask: masks.code, longest: 9 };
const passport = createMaskFromStringAndDefinitions('#### ######', '#:(?:[0-9])');
const carPaper = createMaskFromStringAndDefinitions('99 АА 999999', '9:[0-9];А:[0-9А-Яа-я]');
const [account1, account2] = ['40702810400000332081', '40817 810 9 00000012345'];
const belarus = { mask: getPhoneMask({ codeE164: '375', mask: '00 000-00-00' }), code: '375' };
const tajikistan = { mask: getPhoneMask({ codeE164: '992' }), code: '992' };
const kazakhstan = { mask: getPhoneMask({ codeE164: '7', mask: '000 000-00-00' }), code: '7' };

describe('a masked text', () => {
  it.each<[string, InputMask, string, string]>([
    ['amount', amount, '1234567.891', '1 234 567.89'],
    ['amount with a comma', amount, '1234,5', '1 234.5'],
    ['amount begun with a point', amount, '.5', '0.5'],
    ['amount with zeros in front', amount, '007', '7'],
    ['amount without blanks', amountWithoutSpaces, '1 234.567', '1234.56'],
    ['whole number', long, '1234567.8', '1 234 567'],
    ['number with zeros in front', freeNumber, '00 12', '0012'],
    ['slider amount', sliderAmountMask, '123456789012,345', '1 234 567 890.34'],
    ['zero typed into a slider', sliderAmountMask, '0', ''],
    ['comma typed into a slider', sliderAmountMask, ',', ''],
    ['phone', phone, '+79123456789', '+7 (912) 345-6789'],
    ['phone without code, a 7 in second place', phone, '9723456789', '+7 (972) 345-6789'],
    ['phone without code, a 7 in first place', phone, '7012345678', '+7 (701) 234-5678'],
    ['phone with a bare code', phone, '79123456789', '+7 (912) 345-6789'],
    ['begun phone', phone, '+7 (912', '+7 (912'],
    ['date', date, '05032024', '05.03.2024'],
    ['half a date', date, '0503', '05.03'],
    ['card', card, '4276-3800-1234-5678', '4276 3800 1234 5678'],
    ['long card', cardMaestro, '6390021234567890123', '63900212 34567890123'],
    ['account', account, '40817810900000012345', '40817 810 9 00000012345'],
    ['code in a message', masks.code, 'УИН 1820 7804 2500 0204 5102 от 05.03.2024', '18207804250002045102'],
    ['passport in the field of its series', masks.passportSeries, '40 12 № 118203', '4012'],
    ['passport in the field of its number', masks.passportNumber, '40 12 118203', '118203'],
    ['passport in a message', masks.passportNumber, 'Паспорт РФ: серия 4012 номер 118203, выдан 05.03.24', '118203'],
    ['series of an old passport', masks.passportSeries, 'XII-АП', 'XII-АП'],
    ["series of a child's certificate, begun", masks.passportSeries, '1-', '1-'],
    ['code of a bank abroad', masks.swift, 'Nhbk xx22', 'NHBKXX22'],
    ['account abroad', masks.iban, ' xx29 NHBK 6016 13', 'XX29NHBK601613'],
    ['rate', masks.rate, '79,455 ₽', '79.45'],
    ['rate beside another number', masks.rate, '1 USD 79,45 RUB', ''],
    ['payee abroad', masks.iban, 'Lake House 7', 'Lake House 7'],
    ["number of a foreigner's paper", masks.passportNumber, 'AB 1234567890', 'AB 1234567890'],
  ])('%s', (_, mask, text, shown) => {
    expect(conformToMask(text, mask)).toBe(shown);
    // Shown once more it stays as it is, and the field agrees, but for the comma of a sum.
    expect(conformToMask(shown, mask)).toBe(shown);
    const typed = isDecimal(mask) ? withComma(shown) : shown;
    expect(maskitoTransform(shown, maskitoOptions({ mask })!)).toBe(typed);
  });

  it('shows the free places on demand', () => {
    expect(conformToMask('9123', phone, true)).toBe('+7 (912) 3__-____');
  });
});

describe('a pasted sum', () => {
  it.each([
    ['1 234,56 руб.', '1 234.56'],
    ['1 500.00.', '1 500.00'],
    ['12,5 р.', '12.5'],
    ['1.234,56', '1 234.56'],
    ['1,234,567.89 $', '1 234 567.89'],
    ['1,234,567', '1 234 567'],
    ['1.500.00', '1 500.00'],
    ['1\u00a0234\u202f567,8', '1 234 567.8'],
    ['₽ 1’500', '1 500'],
    ['К оплате: 1 234 руб. 56 коп.', '1 234.56'],
    ['1 234 р. 56 к.', '1 234.56'],
    ['С тебя 1,500 рублей', '1 500'],
    ['5 000 (пять тысяч) рублей 00 копеек', '5 000.00'],
    ['5 000,00 руб. (Пять тысяч рублей 00 копеек)', '5 000.00'],
    ['5 000,00 (Пять тысяч) рублей 00 копеек', ''],
    ['1 500,00 ₽, комиссия 15,00 ₽', ''],
    ['Скинь 500, 300 за такси', ''],
    ['Такси 450 ₽ 12 км', ''],
    ['500\n300', ''],
    ['1 500,00 15,00', ''],
    ['Оплатить до 10.12.2026: 1 500 руб.', ''],
    ['₽1.500', '1 500'],
    ['1,500', '1.50'],
    ['0,125 р.', '0.12'],
    ['1 234,567 р.', '1 234.56'],
    ['12.', '12.'],
    ['100 руб.', '100'],
    ['много', ''],
  ])('%s', (text, shown) => expect(conformToMask(text, amount)).toBe(shown));

  it.each([
    ['1 500,00 руб.', '1 500'],
    ['1.500', '1 500'],
  ])('%s in whole rubles', (text, shown) => expect(conformToMask(text, long)).toBe(shown));
});

describe('phones', () => {
  const anothers = ['+992 93 123-45-67', '+47 12 34 56 78', '+81 3-1234-5678', '12125551234', '8 912 345-67-89-01'];

  it.each([
    ['8 912 345 67 89,', '+79123456789'],
    ['8.912.345.67.89', '+79123456789'],
    ['8 (912) 345—67–89', '+79123456789'],
    ['\u202a+7\u00a0912\u00a0345‑67‑89\u202c', '+79123456789'],
    ['+8 912 345-67-89', '+79123456789'],
    ['912 345 67 89;', '+79123456789'],
    ['8 912 345-67-89 доб. 1', '8 912 345-67-89 доб. 1'],
    ...anothers.map((phone) => [phone, phone]),
  ])('%s', (text, phone) => expect(formatClipboardPhone(text)).toBe(phone));

  it.each(anothers)('never cuts %s to a Russian number', (text) => {
    expect(conformToMask(text, phone)).toBe(text);
    expect(maskPhoneNumber(text)).toBe(text);
  });

  it("keeps a Russian number out of another country's mask, and an unfinished one apart from its code", () => {
    const tajik = getPhoneMask({ codeE164: '992', mask: '00 000-00-00' });
    expect(['992931234567', '+7 912 345-67-89', '93 123 45 67'].map((text) => conformToMask(text, tajik))).toEqual([
      '+992 93 123-45-67',
      '+7 912 345-67-89',
      '+992 93 123-45-67',
    ]);
    expect(conformToMask('8 912 345-67-8', phone)).toBe('+7 (912) 345-678');
  });

  it('gives a country without a mask as many digits as a number may have', () => {
    const mask = getPhoneMask({ codeE164: '375' });
    expect(mask.slice(0, 4)).toEqual(['+', '3', '7', '5']);
    expect(mask).toHaveLength(16);
  });

  it.each([
    ['8 (912) 345-67-89', undefined, false, '+7 (912) 345-6789'],
    ['+7 (912) 345-67-89', undefined, false, '+7 (912) 345-6789'],
    ['+7 (701) 234-56-78', undefined, false, '+7 (701) 234-5678'],
    ['+7 (7', undefined, false, ''],
    ['375291234567', { codeE164: '375', mask: '00 000-00-00' }, false, '+375 29 123-45-67'],
    ['375291234567', { codeE164: '375', mask: '00 000-00-00' }, true, '+375 29 123-45-67'],
  ])('%s of %j', (text, country, international, shown) => {
    expect(maskPhoneNumber(text, country, international)).toBe(shown);
  });
});

describe('a field with a mask', () => {
  const input = document.createElement('input');
  let field: Maskito | undefined;
  afterEach(() => field?.destroy());

  /** Types as a browser does: the event before, the plain change, the event after. */
  function press(keys: readonly string[], mask: InputMask | TextMask, value = '', caret = value.length): string {
    input.value = value;
    document.body.append(input);
    input.focus();
    input.setSelectionRange(caret, caret);
    field = new Maskito(input, maskitoOptions('mask' in mask ? mask : { mask })!);
    for (const key of keys) {
      if (key === 'all' || key === 'word') {
        input.setSelectionRange(0, key === 'all' ? input.value.length : input.value.indexOf(' '));
        continue;
      }
      // The word is whole that the keyboard has put together.
      if (key === 'whole') {
        input.dispatchEvent(new CompositionEvent('compositionend'));
        continue;
      }
      const inputType = key === '⌫' ? 'deleteContentBackward' : key === '⌦' ? 'deleteContentForward' : 'insertText';
      const data = inputType === 'insertText' ? key : null;
      const before = new InputEvent('beforeinput', { inputType, data, cancelable: true, bubbles: true });
      if (!input.dispatchEvent(before)) continue;
      const [from, to] = [input.selectionStart!, input.selectionEnd!];
      if (data) input.setRangeText(data, from, to, 'end');
      else input.setRangeText('', key === '⌫' ? Math.max(0, from - 1) : from, key === '⌦' ? to + 1 : to, 'end');
      input.dispatchEvent(new InputEvent('input', { inputType, data, bubbles: true }));
    }
    return `${input.value.slice(0, input.selectionStart!)}|${input.value.slice(input.selectionStart!)}`;
  }

  it.each([
    ['', '+7 (', ''],
    ['+7 (912', '+7 (912', '+7 (912'],
  ])('shows the beginning of its mask only while the customer is in it: "%s"', (value, inside, left) => {
    input.value = value;
    field = new Maskito(input, maskitoOptions({ mask: phone, showMask: true })!);
    const after = (event: string): string => (input.dispatchEvent(new FocusEvent(event)), input.value);
    expect([after('focus'), after('blur')]).toEqual([inside, left]);
  });

  it('counts the digits of a pasted number, not its blanks', () => {
    input.maxLength = 6;
    // The browser cuts the text before the mask sees it in the field.
    const cut = vi.spyOn(input, 'setRangeText').mockImplementation((text) => (input.value = text.slice(0, 6)));
    expect(press(['12 34 56'], freeNumber)).toBe('123456|');
    cut.mockRestore();
    input.removeAttribute('maxlength');
  });

  it.each<[string, readonly string[], InputMask | TextMask, string, number | undefined, string]>([
    ['groups thousands while typing', [...'1234567,891'], amount, '', undefined, '1 234 567,89|'],
    ['takes no second decimal mark', [...'12.3.'], amount, '', undefined, '12,3|'],
    ['takes no decimal mark for whole numbers', [...'50.0'], long, '', undefined, '500|'],
    ['takes a decimal mark before a blank', [','], amount, '150 000', 3, '150,|00'],
    ['keeps the caret in the middle', ['9'], amount, '1 234,50', 1, '19| 234,50'],
    ['steps back over the blank', ['⌫', '⌫'], amount, '1 234', 2, '|234'],
    ['steps on over the blank', ['⌦', '⌦'], amount, '1 234', 1, '1|34'],
    ['writes a phone', [...'9123456789'], phone, '', undefined, '+7 (912) 345-6789|'],
    ['takes the 8 before a mobile number for the +7', [...'89123456789'], phone, '', undefined, '+7 (912) 345-6789|'],
    ['knows that towns have an 8, too', [...'8123'], phone, '', undefined, '+7 (812) 3|'],
    ['takes a pasted phone with 8', ['8 (912) 345-67-89'], phone, '+7 (', undefined, '+7 (912) 345-6789|'],
    ['takes a pasted phone with +7', ['+7 912 345 67 89'], phone, '+7 (55', undefined, '+7 (912) 345-6789|'],
    ['begins another phone where its code is pasted', ['+7 915 55'], phone, '+7 (912) 3', undefined, '+7 (915) 55|'],
    ['goes on with a pasted part', ['34 56'], phone, '+7 (912) ', undefined, '+7 (912) 345-6|'],
    ['lets nothing push out the end of a phone', ['5'], phone, '+7 (912) 345-6789', 6, '+7 (91|2) 345-6789'],
    ['nor a part of another one', ['34 56'], phone, '+7 (912) 345-6789', 6, '+7 (91|2) 345-6789'],
    ['edits a phone in the middle', ['⌫', '5'], phone, '+7 (912) 345-6789', 6, '+7 (95|2) 345-6789'],
    ['lets no letters into a date', [...'0a5b0'], date, '', undefined, '05.0|'],
    ['lets no letters into an amount', ['a'], amount, '1 234,50', 1, '1| 234,50'],
    ['takes a pasted sum', ['1 234,56 руб.'], amount, '', undefined, '1 234,56|'],
    ['puts a pasted sum in the place of another', ['1 234,56 руб.'], amount, '100,00', undefined, '1 234,56|'],
    ['or of one without kopecks', ['700'], amount, '500', undefined, '700|'],
    ['or of one that a double tap selects in part', ['word', '700'], amount, '15 000', undefined, '700|'],
    ['also 0, if it is more than a part', ['сто рублей 00 копеек'], amount, '500', undefined, '0|'],
    ['adds pasted zeros to a sum', ['00'], amount, '5', undefined, '500|'],
    ['adds pasted kopecks behind the decimal mark', ['50'], amount, '1 100,', undefined, '1 100,50|'],
    ['puts a pasted account in the place of another', [account1], account, account2, 9, '40702 810 4 00000332081|'],
    ['or a card', ['2200 7007 1234 5678'], card19, '4276 3800 1234 5678', undefined, '2200 7007 1234 5678|'],
    ['finds it in a message', [`БИК 044525225, счёт ${account1}`], account, '', undefined, '40702 810 4 00000332081|'],
    ['or a card beside its term', ['2200700712345678 12/27, 5 ₽'], card19, '', undefined, '2200 7007 1234 5678|'],
    ['knows a passport from a date', ['4012 118203 от 12.03.2015'], passport, '', undefined, '4012 118203|'],
    ['and a number with letters', ['77 УН 123456 от 12.03.2020'], carPaper, '', undefined, '77 УН 123456|'],
    ['takes neither of two', [`к/с 30101810400000000225 р/с ${account1}`], account, account2, 0, `|${account2}`],
    ['takes no year for a term', ['12/2027'], masks.cardTerm, '', undefined, '|'],
    ['cuts none to fit', ['4070 2810 4000 0033 2081 5'], account, account2, 0, '|40817 810 9 00000012345'],
    ['or a code', ['18207804250002045102'], code, '0', undefined, '18207804250002045102|'],
    ['or one that is too long', ['12-34 5-67'], { mask: words, longest: 5 }, '12-34', undefined, '12-34 5-67|'],
    ['adds a part of a code', ['4250002045102'], code, '1820780', undefined, '18207804250002045102|'],
    ['takes no date for a code', ['7804007320 от 12.03.2026'], kpp, '', undefined, '7804007320 от 12.03.2026|'],
    ['finds a code by its length', ['ИНН 7804007320 КПП 780401001'], kpp, '780501001', undefined, '780401001|'],
    ['but takes none of two', ['7804007320/780401001, 040000523'], kpp, '', 0, '7804007320780401001040000523|'],
    ['adds a part of a card', ['3800 12'], card, '4276 ', undefined, '4276 3800 12|'],
    ['lets no part push out the end of an account', ['332081'], account, account2, 9, '40817 810| 9 00000012345'],
    ['nor a digit', ['5'], account, account2, 9, '40817 810| 9 00000012345'],
    ['nor a letter', ['А'], carPaper, '77 УН 123456', 4, '77 У|Н 123456'],
    ['takes a pasted phone with dots', ['8.912.345.67.89,'], phone, '+7 (912) 345-6789', 4, '+7 (912) 345-6789|'],
    ['finds the phone among words', ['Анна, тел. 8 912 345-67-89'], phone, '', undefined, '+7 (912) 345-6789|'],
    ['takes the beginning of a phone', ['8 912'], phone, '+7 (', undefined, '+7 (912|'],
    ['refuses the phone of another country', ['+992 93 123-45-67'], phone, '+7 (912', undefined, '+7 (912|'],
    [
      'takes a name in place of a phone',
      ['all', ...'Мама'],
      { mask: phone, orName: true },
      '+7 (912) 3',
      undefined,
      'Мама|',
    ],
    ['or one that is pasted', ['all', 'Мама'], { mask: phone, orName: true }, '+7 (912) 3', undefined, 'Мама|'],
    ['but not into it', ['М'], { mask: phone, orName: true }, '+7 (912) 3', 0, '|+7 (912) 3'],
    ['takes other rubles before the kopecks', [...'⌫⌫⌫700'], amount, '500,00', 3, '700|,00'],
    ['or only another first digit', ['⌫', '7'], amount, '500,00', 1, '7|00,00'],
    ['or the whole sum with its decimal mark', [...'⌫⌫⌫700,50'], amount, '500,00', 3, '700,50|'],
    ['waits for them also while the kopecks change', ['⌫', '2'], amount, ',50', undefined, ',52|'],
    ['finds a second code in a word', ['whole'], kazakhstan, '+7 79165550999', undefined, '+7 916 555-09-99|'],
    ['also where the caret stands in it', ['whole'], kazakhstan, '+7 79165550999', 6, '+7 916 555-09-99|'],
    ['which ends as he taps into it', ['whole'], kazakhstan, '916555099', 3, '+7 916| 555-09-9'],
    ['lets a blank be typed', [...' и'], capitals, 'ИВАН', undefined, 'ИВАН И|'],
    ['lets a blank be deleted', ['⌫'], capitals, 'ИВАН ИВ', 5, 'ИВАН|ИВ'],
    ['takes no digit once it is full', ['9', '⌫', '8', '7'], fiveDigits, '12345', 2, '18|345'],
  ])('%s', (_, keys, mask, value, caret, result) => {
    expect(press(keys, mask, value, caret)).toBe(result);
  });

  it.each([
    ['+375 3', '75291234567', belarus, '+375 29 123-45-67|'],
    ['+375 2', '912345678', belarus, '+375 29 123-45-67|'],
    ['+9929', '92931234567', tajikistan, '+992931234567|'],
    ['+7 7', '7012345678', kazakhstan, '+7 701 234-56-78|'],
    ['+7 8', '7771234567', kazakhstan, '+7 777 123-45-67|'],
    ['+7 7', '7512345679', kazakhstan, '+7 775 123-45-67|'],
    ['+7 7', '7712345678', kazakhstan, '+7 777 123-45-678|'],
  ])('knows a calling code that was typed although it was there: %s and %s', (begun, rest, mask, phone) => {
    expect(press([...rest], mask, begun)).toBe(phone);
  });
});
