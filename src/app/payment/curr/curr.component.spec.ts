import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ProductsService } from '@app/accounts/products.service';
import { UserDataService } from '@app/core/customer/user-data.service';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import { alerts, api, type BankAnswers, navigation, setUpPaymentForm } from '../../../testing/payment-form';
import type { CurrDirection, CurrFormValue } from '../curr.types';
import { CurrComponent } from './curr.component';
import { currSettings, listedFields, requiredFields } from './curr-rules';
import { shortenName } from './shorten-name';

const path = 'rest/personal/kelvard/document/create/pay_transfer_curr';
const users = { getCorr: vi.fn(), getClientInfoByCard: vi.fn() };

let answers: BankAnswers;
let fixture: ComponentFixture<CurrComponent>;
let screen: CurrComponent;

beforeEach(() => {
  const accounts = [
    { id: '1', info: 'Рублёвый', currencyCode: '810' },
    { id: '2', info: 'Долларовый', currencyCode: '840' },
    { id: '3', info: 'Второй рублёвый', currencyCode: '810' },
  ];
  answers = {
    [`${path}?mode=commission`]: () => 'OK',
    [path]: () => ({ accIdProducts: { accounts } }),
    'public/json?service=cur_rko_corr_accounts': () => [{ curr_code: '840' }, { curr_code: '978' }],
    'public/json?service=cur_rko_commissiontype': () => ({ code: 'BEN', description: 'получатель' }),
    'public/json?service=country': () => [
      { code: '998', name: 'Заозёрье' },
      { code: '999', name: 'Приозёрье', mnemo2: 'XX' },
    ],
    'public/json?service=banks_int': () => [
      { swift: 'AAAAXX22', name: 'FIRST', countryCode: 'XX', place: 'TOWN', address: 'Street 1' },
      { swift: 'AAAAXX33', name: 'SECOND', countryCode: 'YY' },
      { swift: 'AAAAXX44', name: 'FOURTH' },
    ],
    'public/json?service=context_help': () => ({}),
    'rest/personal/document/visual/list': () => ({
      beneficiaryDicElement: [
        { iban: 'xx11', fullname: 'Lake House Ltd', bankSwift: 'bbbbxx22', bankName: 'THIRD' },
        { iban: 'XX12', fullname: 'Old Mill Ltd', bankSwift: 'BBBB' },
        { fullname: 'Saved without an IBAN', bankSwift: 'CCCCXX22' },
      ],
    }),
    'rest/personal/conversion': () => ({ amount: '7790.00', rate: '77.9' }),
  };
  setUpPaymentForm(CurrComponent, answers, { provide: UserDataService, useValue: users });
});

const settle = async (): Promise<void> => {
  for (let turn = 0; turn < 4; turn++) {
    await new Promise((resolve) => setTimeout(resolve));
    fixture.detectChanges();
  }
};

async function open(corrDirection: CurrDirection, template?: object): Promise<void> {
  fixture = TestBed.createComponent(CurrComponent);
  screen = fixture.componentInstance;
  fixture.componentRef.setInput('corrDirection', corrDirection);
  fixture.componentRef.setInput('template', template);
  fixture.detectChanges();
  await settle();
  // As the slider does.
  await enter({ accId: '1' });
}

async function enter(values: CurrFormValue): Promise<void> {
  for (const [name, value] of Object.entries(values)) screen.formGroup.get(name)!.setValue(value);
  await settle();
}
const value = (): CurrFormValue => screen.formGroup.getRawValue();
const field = (name: string) =>
  [...screen['formFieldList'](), ...screen['formFieldListAdditional']()].find((one) => one.controlName === name);

describe('the sum debited', () => {
  const inDollars = { isMultiCurr: true, currCode: '840', amount: '100' };

  it('follows the newest quote alone, and goes at once when anything changes', async () => {
    await open(1);
    const late = Promise.withResolvers<object>();
    answers['rest/personal/conversion'] = (address) => (address.endsWith('=1') ? late.promise : { amount: '7790.00' });
    await enter({ ...inDollars, isBankCurrRate: true, amount: '1' });
    await enter({ amount: '100' });
    late.resolve({ amount: '77.90' });
    await settle();
    expect(value().payAmount).toBe('7790.00');
    const asked = 'rest/personal/conversion?debit_currency=840&credit_currency=810&currency=840&amount=100';
    expect(api.get).toHaveBeenLastCalledWith(asked);

    answers['rest/personal/conversion'] = () => Promise.reject({ errorText: 'Нет' });
    screen.formGroup.controls.amount.setValue('200');
    expect(value().payAmount).toBeNull();
    await settle();
    expect([field('currCode')?.error(), screen.formGroup.valid]).toEqual(['Курс перевода не найден', false]);
    answers['rest/personal/conversion'] = () => ({ amount: '15580.00' });
    await enter({ accId: '3' });
    expect(value().payAmount).toBe('15580.00');
  });

  it('follows the rate of the customer', async () => {
    await open(1);
    await enter({ ...inDollars, amount: '2', currRate: '90.5' });
    expect(value().payAmount).toBe('181.00');
    await enter({ isMultiCurr: false });
    expect(value().payAmount).toBeNull();
    await enter({ isMultiCurr: true });
    expect(value().payAmount).toBe('181.00');
  });

  it.each([
    ['another currency', { currCode: '978' }],
    ['an account in another one', { accId: '2' }],
    ['such an account while the transfer had no currency', { isMultiCurr: false, accId: '2' }],
  ])('follows no rate that the customer gave before he chose %s', async (_, changed) => {
    await open(1, { ...inDollars, isMultiCurr: 'true', currRate: '90.5' });
    expect(value().payAmount).toBe('9050.00');
    await enter(changed);
    await enter({ isMultiCurr: true });
    expect(value()).toMatchObject({ amount: '100', currRate: null, payAmount: null });
  });

  it.each([
    ['2', '120'],
    ['9', null],
  ])('of a template for the account %s is %s: it is in the currency of that account', async (accId, payAmount) => {
    await open(1, { accId, payAmount: '120', amount: '120' });
    expect(value()).toMatchObject({ payAmount, amount: null });
  });

  it('is asked for anew with a template at the rate of the bank, whose flags come as numbers or texts', async () => {
    await open(1, {
      isMultiCurr: true,
      isBankCurrRate: 'true',
      currCode: '840',
      amount: 100,
      payAmount: '1',
      mt103FullPay: 1,
    });
    expect(value()).toMatchObject({ payAmount: '7790.00', currRate: '77.9', mt103FullPay: true });

    answers['rest/personal/conversion'] = () => ({ amount: '7800.00', rate: '78' });
    await screen.refresh(); // back from the confirmation
    await settle();
    expect(value()).toMatchObject({ payAmount: '7800.00', currRate: '78' });
  });
});

it('fills in a bank by its SWIFT code, and takes it out again with the next one', async () => {
  await open(1);
  await enter({ corrBankSwift: 'AAA' });
  expect(field('corrBankSwift')?.options()).toHaveLength(3);
  await enter({ corrBankSwift: 'AAAAXX22' });
  expect(value()).toMatchObject({ corrBankName: 'FIRST', corrBankCountryCode: '999', corrBankPlace: 'TOWN' });
  await enter({ corrBankSwift: 'AAAAXX33' });
  expect(value()).toMatchObject({ corrBankName: 'SECOND', corrBankCountryCode: null, corrBankPlace: null });
  await enter({ corrBankSwift: 'AAAAXX44' });
  expect(value()).toMatchObject({ corrBankName: 'FOURTH', corrBankCountryCode: null });

  await enter({ corrIban: 'XX11' });
  expect(value()).toMatchObject({ corrFullname: 'Lake House Ltd', corrBankSwift: 'BBBBXX22', corrBankName: 'THIRD' });
  await enter({ corrIban: 'XX2' });
  expect(value()).toMatchObject({ corrFullname: null, corrBankSwift: null, corrBankName: null });
});

it('takes no half code of a bank, also where none is needed', async () => {
  await open(1);
  const { corrBankSwift, intermediaryBankSwift } = screen.formGroup.controls;
  for (const [swift, ...areValid] of [
    ['AAAAXX2', false, false],
    ['AAAAXX22XXX', true, true],
    [null, false, true],
  ] as const) {
    await enter({ corrBankSwift: swift, intermediaryBankSwift: swift });
    expect([swift, corrBankSwift.valid, intermediaryBankSwift.valid]).toEqual([swift, ...areValid]);
  }
});

it('takes the half code of a favourite or a saved payee, which the bank has taken before', async () => {
  await open(1, { intermediaryBankSwift: 'citi' });
  const { corrBankSwift, intermediaryBankSwift } = screen.formGroup.controls;
  const isValid: boolean[] = [];
  for (const swift of ['CITI', 'CIT', 'CITI']) {
    await enter({ intermediaryBankSwift: swift });
    isValid.push(intermediaryBankSwift.valid);
  }
  expect(isValid).toEqual([true, false, true]);
  await enter({ corrIban: 'XX12' });
  expect([corrBankSwift.value, corrBankSwift.valid]).toEqual(['BBBB', true]);
});

it("keeps nothing of a template's payee once a saved payee is chosen", async () => {
  const bank = { corrBankSwift: 'AAAAXX22', corrBankName: 'FIRST', corrBankPlace: 'TOWN' };
  const intermediary = { intermediaryBankSwift: 'AAAAXX33', intermediaryBankName: 'SECOND', corrIbanIntermediary: '7' };
  const payee = { corrIban: 'XX9', corrFullname: 'Old Mill Ltd', corrAddress: 'Mill 1', ...bank, ...intermediary };
  await open(1, payee);
  expect(value()).toMatchObject(payee);
  await enter({ corrIban: 'XX11' });
  expect(value()).toMatchObject({ corrFullname: 'Lake House Ltd', corrAddress: null, corrBankPlace: null });
  expect(value()).toMatchObject({ corrBankSwift: 'BBBBXX22', corrBankName: 'THIRD' });
  for (const name of Object.keys(intermediary)) expect(value()).toMatchObject({ [name]: null });
});

it("keeps all of a template's payee when a slip in his IBAN is corrected", async () => {
  const bank = { corrBankSwift: 'BBBBXX22', corrBankPlace: 'TOWN', intermediaryBankSwift: 'AAAAXX33' };
  const payee = { corrAddress: 'Mill 1', ...bank, corrIbanIntermediary: '7' };
  await open(1, { corrIban: 'XX 11', corrFullname: 'Lake House', ...payee });
  for (const slip of ['XX', null]) {
    await enter({ corrIban: slip });
    expect(value()).toMatchObject(payee);
    await enter({ corrIban: 'XX11' });
    expect(value()).toMatchObject({ ...payee, corrFullname: 'Lake House Ltd', corrBankName: 'THIRD' });
  }
  await enter({ corrBankSwift: 'AAAAXX22' });
  await enter({ corrIban: 'XX' });
  await enter({ corrIban: 'XX11' });
  expect(value()).toMatchObject({ corrBankSwift: 'BBBBXX22', corrBankName: 'THIRD', corrBankPlace: null });
});

describe('the account that the payee has at the intermediary bank', () => {
  const route = { intermediaryBankSwift: 'AAAAXX44', intermediaryBankName: 'FOURTH', corrIbanIntermediary: '7' };
  const none = { intermediaryBankSwift: null, intermediaryBankName: null, corrIbanIntermediary: null };
  /** As the payee has named that bank: it isn't looked up again. */
  const written = { ...route, intermediaryBankName: 'FOURTH BANK' };

  it.each<[string, CurrFormValue, CurrFormValue]>([
    ['stays for a branch of his bank', { corrBankSwift: 'AAAAXX22XXX' }, written],
    ['goes with another bank', { corrBankSwift: 'AAAAXX33' }, none],
    ['goes with a saved payee at another bank', { corrIban: 'XX11' }, none],
    ['stays for another payee at his bank', { corrIban: 'XX9' }, written],
  ])('%s, and comes back with it', async (_, changed, now) => {
    await open(1, { corrIban: 'XX7', corrBankSwift: 'aaaaxx22', ...written });
    await enter(changed);
    expect(value()).toMatchObject(now);
    await enter({ corrBankSwift: 'AAAAXX2' });
    await enter({ corrBankSwift: 'AAAAXX22' });
    expect(value()).toMatchObject(written);
  });

  it('goes also when the customer has entered it, unless he has done so since', async () => {
    await open(1);
    await enter({ ...route, corrBankSwift: 'AAAAXX22' });
    expect(value()).toMatchObject(route);
    await enter({ corrBankSwift: 'AAAAXX3' });
    expect(value()).toMatchObject(none);
    await enter({ corrIbanIntermediary: '8' });
    await enter({ corrBankSwift: 'AAAAXX33' });
    expect(value()).toMatchObject({ ...none, corrIbanIntermediary: '8' });
    await enter({ corrIban: 'XX11' });
    expect(value()).toMatchObject(none);
  });

  it('goes with that bank, too, and comes back with it; what is entered after stays', async () => {
    await open(1, { corrBankSwift: 'AAAAXX22', ...route });
    const account = (): unknown => value().corrIbanIntermediary;
    for (const [swift, now] of [
      ['AAAAXX4', null],
      ['AAAAXX44', '7'],
      ['AAAAXX33', null],
    ]) {
      await enter({ intermediaryBankSwift: swift! });
      expect([swift, account()]).toEqual([swift, now]);
    }
    await enter({ corrIbanIntermediary: '8' });
    await enter({ intermediaryBankSwift: 'AAAAXX44' });
    expect(account()).toBe('7');
    await enter({ intermediaryBankSwift: null, corrIbanIntermediary: '9' });
    await enter({ intermediaryBankSwift: 'AAAAXX33' });
    expect(account()).toBe('9');

    await enter({ corrBankSwift: 'AAAAXX33' });
    await enter({ intermediaryBankSwift: 'AAAAXX44' });
    expect(account(), 'it was that of another bank').toBeNull();
  });
});

it('looks up the payee, and drops his name and bank when the number changes', async () => {
  await open(2);
  const [first, second] = ['1', '2'].map((digit) => digit.repeat(20));
  const late = Promise.withResolvers<object>();
  users.getCorr.mockReturnValueOnce(late.promise);
  field('corrBankBik')?.additionalInfo.set([{ title: 'Банк получателя', value: 'Банк, чей БИК стоял здесь раньше' }]);
  await enter({ corrAccNumber: first });
  users.getCorr.mockResolvedValueOnce({ intName: 'Морозова  Галина Сергеевна', corrBankBik: '040000001' });
  await enter({ corrAccNumber: second });
  late.resolve({ intName: 'Чужой Человек' });
  await settle();
  expect(value()).toMatchObject({ corrFullname: 'М. Галина Сергеевна', corrBankBik: '040000001' });
  expect([field('corrFullname')?.fakeDsbl(), field('corrBankBik')?.additionalInfo()]).toEqual([true, undefined]);

  users.getCorr.mockRejectedValueOnce({ errorCode: 1 });
  await enter({ corrAccNumber: first });
  expect(value()).toMatchObject({ corrFullname: null, corrBankBik: null });
  expect([field('corrFullname')?.fakeDsbl(), field('corrAccNumber')?.error()]).toEqual([
    false,
    'Клиент с заданным счётом не найден!',
  ]);

  users.getCorr.mockResolvedValueOnce(null);
  await enter({ corrAccNumber: second });
  expect(field('corrAccNumber')?.error()).toBe('Клиент с заданным счётом не найден!');
  users.getCorr.mockResolvedValueOnce({ corrBankBik: '040000001' });
  await enter({ corrFullname: 'Галина', corrAccNumber: first });
  expect(field('corrAccNumber')?.error()).toBeUndefined();
  expect([field('corrFullname')?.fakeDsbl(), field('corrBankBik')?.fakeDsbl()]).toEqual([false, true]);
});

it.each([
  [{ corrFullname: 'Морозова Галина' }, 'М. Галина'],
  [{ corrBankBik: '040000001' }, undefined],
])('tells a look-up without an answer, and asks again at the next tap: %o', async (found, corrFullname) => {
  users.getCorr.mockRejectedValue({});
  await open(2, { comissionType: 'BEN', description: 'Долг', payAmount: '5' });
  await enter({ corrAccNumber: '1'.repeat(20) });
  await screen.onSubmit();
  await settle();
  expect([field('corrAccNumber')?.error(), alerts.showFailure.mock.calls.length]).toEqual([undefined, 2]);
  users.getCorr.mockResolvedValue(found);
  await screen.onSubmit();
  const ordered = navigation.forward.mock.lastCall?.[1] as ConfirmPaymentState | undefined;
  expect((ordered?.params as { corrFullname?: string } | undefined)?.corrFullname).toBe(corrFullname);
});

it.each<[CurrDirection, string, Partial<CurrFormValue>]>([
  [1, 'ACCOUNT_CHARGES/CARD_SWITCH', { chargesAccId: '2' }],
  [1, 'COMMISSION_FROM_ACCOUNT', {}],
  [2, 'WITH_MULTI_CURR', { corrAccNumber: '4081', chargesAccId: '2' }],
  [3, 'COMMISSION_FROM_ACCOUNT', { corrCardNumber: '*4471' }],
])('takes of a template only what the form shows: %i, %s', async (direction, name, taken) => {
  answers[path] = () => ({ accIdProducts: { accounts: { id: '2' } }, docSettings: { name, value: '1' } });
  const kept = { corrAccNumber: '4081', corrCardNumber: '*4471', chargesAccId: '2' };
  await open(direction, { ...kept, comissionType: 'SHA' });
  const none = { corrAccNumber: null, corrCardNumber: null, chargesAccId: null };
  expect(value()).toMatchObject({ ...none, ...taken });
  // What is too short shows in red.
  const { corrAccNumber, corrCardNumber } = screen.formGroup.controls;
  const isRed = [corrAccNumber, corrCardNumber].map(({ touched, invalid }) => touched && invalid);
  expect(isRed).toEqual([!!taken.corrAccNumber, !!taken.corrCardNumber]);
});

it('offers the accounts for the charges with the balances after a payment', async () => {
  await open(2, { comissionType: 'SHA' });
  answers[path] = () => ({ accIdProducts: { accounts: { id: '1', balance: '5.00' } } });
  TestBed.inject(ProductsService).cleanCache = true;
  await screen.refresh();
  await settle();
  expect(field('chargesAccId')?.products()).toMatchObject([{ balance: '5.00' }]);
});

it('hands to the confirmation exactly what the form shows', async () => {
  await open(3);
  users.getClientInfoByCard.mockResolvedValue({ corrFullname: 'Морозова Галина', corrBankBik: '040000001' });
  await enter({ payAmount: '500', commissionType: 'SHA', chargesAccId: '2', corrCardNumber: '2'.repeat(16) });
  await enter({ description: 'Долг', beneficiaryResidentRus: true });
  await screen.onSubmit();
  const { params, details, totalAmount } = navigation.forward.mock.lastCall?.[1] as ConfirmPaymentState;
  expect(params).toEqual({
    chargesAccId: '2',
    corrDirection: 3,
    accId: '1',
    corrFullname: 'М. Галина',
    description: 'Долг',
    agreeRules: true,
    comissionType: 'SHA',
    payAmount: '500',
    corrBankBik: '040000001',
    corrCardNumber: '2'.repeat(16),
    beneficiaryResidentRus: 1,
    beneficiaryLegalEntity: 0,
    notBusinessActivities: 0,
    mt103FullPay: 0,
  });
  expect(details?.[0]).toEqual({ name: 'Счет списания', value: 'Рублёвый' });
  expect(details).toContainEqual({ name: 'Счёт списания комиссии', value: 'Долларовый' });
  expect(totalAmount).toEqual({ name: 'Сумма перевода', value: '500', currencyCode: '810' });
});

it('stays with a template until its files are uploaded, and sends only those that are missing', async () => {
  let taken = 0;
  answers['rest/personal/attachment'] = () => (++taken === 2 ? Promise.reject({ errorText: 'Слишком большой' }) : {});
  await open(2, { comissionType: 'BEN', corrFullname: 'М. Галина', description: 'Долг', payAmount: '5' });
  fixture.componentRef.setInput('templateId', '7');
  screen.attachments.set(['a.pdf', 'b.pdf'].map((name) => ({ name, file: new Blob([name]) })));
  await screen.onSubmit();
  expect(alerts.showFailure.mock.lastCall?.[0]).toMatchObject({ errorText: 'b.pdf: Слишком большой' });
  expect(navigation.back).not.toHaveBeenCalled();
  await screen.onSubmit();
  expect([taken, navigation.back.mock.calls.length]).toEqual([3, 1]);
});

it.each([
  [
    undefined,
    'OUR',
    { chargesFromAccount: false, onlyBen: false, multiCurr: true },
    ['chargesAccId', 'chargesConvAccId'],
  ],
  [[], 'BEN', { chargesFromAccount: false, onlyBen: true, multiCurr: false }, []],
  [['COMMISSION_FROM_ACCOUNT'], 'SHA', { chargesFromAccount: true, onlyBen: false, multiCurr: false }, []],
  [
    ['ACCOUNT_CHARGES/CARD_SWITCH', 'WITH_MULTI_CURR'],
    'SHA',
    { chargesFromAccount: false, onlyBen: false, multiCurr: true },
    ['chargesAccId', 'chargesConvAccId'],
  ],
])('lets the settings %j decide who pays the charges', (names, commissionType, settings, accounts) => {
  const told = currSettings(
    names?.map((name) => ({ name, value: '1' })),
    1,
  );
  expect(told).toEqual(settings);
  const charges = (list: readonly string[]) => list.filter((name) => name.startsWith('charges'));
  const filled = { isMultiCurr: true, commissionType };
  expect(charges(listedFields(filled, 1, told))).toEqual(accounts);
  expect(charges(requiredFields(filled, 1, told))).toEqual(accounts);
});

it.each([
  ['Морозова  Галина Сергеевна', 'М. Галина Сергеевна'],
  [' М. Галина', 'М. Галина'],
  ['', ''],
])('shortens %j', (name, short) => expect(shortenName(name)).toBe(short));
