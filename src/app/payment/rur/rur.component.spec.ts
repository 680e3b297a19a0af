import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { SelectedProduct } from '@app/core/customer/selected-product';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import { optionsOf } from '@app/documents/shared/payment-form/options';
import { alerts, api, type BankAnswers, navigation, setUpPaymentForm } from '../../../testing/payment-form';
import { RurComponent } from './rur.component';
import type { RurControl, RurValue } from './rur-form';

const create = 'rest/personal/document/create/pay_transfer_rur';
const account = '40817810500000307720';

let answers: BankAnswers;
let settings: Record<string, string>;
let fixture: ComponentFixture<RurComponent>;
let screen: RurComponent;

const client = (corrFirstname: string) => ({
  corrFirstname,
  corrSecondname: 'Анна',
  corrInn: '77',
  corrAccNumber: '1',
});
const coded = (...codes: string[]) => codes.map((code) => ({ code, caption: code }));
const treasury = (bik: string, ...ids: string[]) => ({
  bik,
  typeCode: '51',
  accounts: ids.map((id) => ({ id, number: `0310064${id}` })),
});

beforeEach(() => {
  settings = { FZ_58H_BEGIN_DATE: '2025-10-01' };
  answers = {
    'rest/personal/other_corr/acc': () => client('Первая'),
    'rest/personal/client_info': () => ({ inn: '7804', docName: 'Паспорт гражданина РФ', docSer: '40 ', docNum: '11' }),
    'public/json?service=pay_stat': () => coded('13', '24', '31'),
    'public/json?service=pay_ground': () => coded('0', 'ТП'),
    'public/json?service=banks_ru': () => [treasury('011', 'a'), treasury('012', 'b', 'c'), { bik: '044' }],
    'public/json': () => [],
    [`${create}?mode=commission`]: () => ({ amount: '30' }),
    [create]: () => ({
      accIdProducts: { cards: [{ id: '1' }, { id: '2' }] },
      docSettings: Object.entries(settings).map(([name, value]) => ({ name, value })),
    }),
  };
  setUpPaymentForm(RurComponent, answers, {
    provide: ServerSettingsService,
    useValue: { isEnabledSetting: async () => true },
  });
});

const settle = () => new Promise((resolve) => setTimeout(resolve));

async function open(
  corrType: string,
  corrDirection: number,
  template?: object,
  templateId?: string,
  isScanned = false,
): Promise<void> {
  fixture = TestBed.createComponent(RurComponent);
  screen = fixture.componentInstance;
  for (const [name, value] of Object.entries({ corrType, corrDirection, template, templateId, isScanned })) {
    fixture.componentRef.setInput(name, value);
  }
  fixture.detectChanges();
  await settle();
}

const enter = (values: Partial<Record<RurControl, RurValue>>) => screen.rurForm.patchValue(values);
const field = (name: RurControl) => screen.formFieldsList().find(({ controlName }) => controlName === name)!;
const shown = () =>
  screen
    .formFieldsList()
    .filter(({ isHidden }) => !isHidden())
    .map(({ controlName }) => controlName);

/** What the confirmation is opened with. */
async function submit(): Promise<ConfirmPaymentState | undefined> {
  await screen.onSubmit();
  return (navigation.forward.mock.lastCall as unknown[] | undefined)?.[1] as ConfirmPaymentState | undefined;
}

describe('a transfer to a client of the bank', () => {
  it('takes what is known of the first recipient out before it asks for the second', async () => {
    await open('fl', 2);
    enter({ corrAccNumber: account, amount: '5', description: 'Долг' });
    await settle();
    expect(field('corrAccNumber').additionalInfo()).toEqual([{ title: 'ФИО получателя', value: 'Первая Анна' }]);

    const second = Promise.withResolvers();
    answers['rest/personal/other_corr/acc'] = () => second.promise;
    enter({ corrAccNumber: account.replace('7720', '7721') });
    expect(screen.rurForm.value).toMatchObject({ corrFirstname: null, corrInn: null });
    expect(await submit()).toBeUndefined();
    second.resolve({ corrFirstname: 'Вторая' });
    await settle();
    expect((await submit())?.params).toMatchObject({ corrFirstname: 'Вторая', amount: '5', corrType: 'FL' });
    expect((await submit())?.params).not.toHaveProperty('corrInn');

    const late = Promise.withResolvers();
    answers['rest/personal/other_corr/acc'] = () => late.promise;
    enter({ corrAccNumber: account });
    enter({ corrAccNumber: account.slice(1) });
    late.resolve({ corrFirstname: 'Третья' });
    await settle();
    expect(screen.rurForm.value.corrFirstname).toBeNull();
  });

  it('pays nobody by a number that is being changed, and knows him again when it is whole', async () => {
    const firm = { corrFullname: 'Маяк', corrAccNumber: account };
    const lookUp = vi.fn(() => firm);
    answers['rest/personal/other_corr/phone'] = lookUp;
    await open('ul', 4, { corrPhone: '79055550318', amount: '5', description: 'Долг' });
    expect((await submit())?.params).toMatchObject(firm);
    enter({ corrPhone: '+7(905)555-031' });
    const changing = (await submit())?.params;
    for (const name of Object.keys(firm)) expect(changing).not.toHaveProperty(name);
    enter({ corrPhone: '+7(905)555-0318' });
    await settle();
    expect((await submit())?.params).toMatchObject(firm);
    expect(lookUp).toHaveBeenCalledTimes(1);
  });

  it('asks again for a recipient who could not be found, and goes on without his name, too', async () => {
    answers['rest/personal/other_corr/acc'] = () => Promise.reject({ error: { errorCode: 1007 } });
    await open('fl', 2);
    enter({ corrAccNumber: account, amount: '5', description: 'Долг' });
    await settle();
    expect((await submit())?.params).toMatchObject({ corrAccNumber: account });
    expect(alerts.showFailure.mock.calls.map(([{ errorText }]) => errorText)).toEqual([
      'Клиент по указанному номеру счёта не найден. Проверьте правильность введённых данных',
    ]);
    answers['rest/personal/other_corr/acc'] = () => client('Первая');
    const { details } = (await submit())!;
    expect(details?.[0]?.name).toBe('Счет списания');
    expect(details).toContainEqual({ name: 'ФИО получателя', value: 'Первая Анна' });
  });

  it.each([
    ['begins with the product that the customer has come from', undefined, '1'],
    ['keeps the account of a favourite that he changes', 't1', '2'],
  ])('%s', async (_, templateId, accId) => {
    TestBed.inject(SelectedProduct).id = '1';
    await open('fl', 2, { accId: '2' }, templateId);
    expect(screen.rurForm.value.accId).toBe(accId);
  });

  it('does not go on with a sum of 0', async () => {
    await open('fl', 2, { corrAccNumber: account, amount: '0', description: 'Долг' });
    expect(await submit()).toBeUndefined();
    enter({ amount: '0.01' });
    expect(await submit()).toBeDefined();
  });

  it('keeps a changed template, with its recipient when he can be found', async () => {
    answers['rest/personal/other_corr/acc'] = () => Promise.reject({});
    await open('fl', 2, { corrAccNumber: account, amount: '5', description: 'Долг' }, 't1');
    await screen.onSubmit();
    expect(api.post).toHaveBeenLastCalledWith(create, expect.objectContaining({ id: 't1', corrAccNumber: account }));
    answers['rest/personal/other_corr/acc'] = () => client('Первая');
    await screen.onSubmit();
    expect(api.post).toHaveBeenLastCalledWith(create, expect.objectContaining({ id: 't1', corrFirstname: 'Первая' }));
    expect(navigation.back).toHaveBeenCalledTimes(2);
  });

  it('begins anew on the other tab, but for the debited account', async () => {
    api.publicGet.mockResolvedValue([{ id: '1', caption: 'Без НДС' }]);
    await open('ul', 1, { accId: '2', corrBankBik: '044', corrAccNumber: account, amount: '5', ndsTypeId: '1' });
    expect(shown()).toContain('ndsTypeId');
    screen.setCorrDirection(2);
    // An account in another bank.
    expect(api.get).not.toHaveBeenCalledWith(expect.stringContaining(account));
    expect(screen.rurForm.controls.ndsTypeId.valid).toBe(true);
    expect(screen.rurForm.value).toMatchObject({ accId: '2', corrBankBik: null, amount: null, corrDirection: 2 });
    expect(shown()).not.toContain('corrBankBik');
    await open('ip', 2);
    enter({ corrFirstname: 'Лунин' });
    screen.setCorrDirection(1);
    expect(screen.rurForm.touched).toBe(false);
  });
});

it('pays the first of the organisations with one INN, or the one whose row was tapped', async () => {
  const firm = (name: string, kpp: string) => ({ data: { inn: '7805120001', kpp, name: { short_with_opf: name } } });
  answers['rest/personal/dadata'] = () => ({ suggestions: [firm('Маяк', '780501001'), firm('Филиал', '340243001')] });
  await open('ul', 1);
  enter({ corrInn: '7805' });
  await settle();
  enter({ corrInn: '7805120001' });
  expect(screen.rurForm.value).toMatchObject({ corrFullname: 'Маяк', corrKpp: '780501001' });
  optionsOf(field('corrInn'))[1].onPick!();
  expect(screen.rurForm.value).toMatchObject({ corrFullname: 'Филиал', corrKpp: '340243001' });
  enter({ corrInn: null });
  expect(screen.rurForm.value).toMatchObject({ corrFullname: null, corrKpp: null });
});

it('has the organisation of a favourite until another one is known, and what was typed in any case', async () => {
  const kept = { corrFullname: 'Маяк', corrKpp: '780501001' };
  const own = { corrFullname: 'Филиал', corrKpp: null };
  const firm = (inn: string, name: string) => ({ data: { inn, kpp: inn.slice(0, 4), name } });
  answers['rest/personal/dadata'] = () => ({ suggestions: [firm('7805120001', 'ООО «Маяк»'), firm('5012', 'Якорь')] });
  await open('ul', 1, { corrInn: '7805120001', ...kept });
  for (const stays of [kept, own]) {
    enter({ ...stays, corrInn: '780512000' });
    await settle();
    expect(screen.rurForm.value).toMatchObject(stays);
    enter({ corrInn: '7805120001' });
    expect(screen.rurForm.value).toMatchObject(stays);
  }
  enter({ corrInn: '5012' });
  expect(screen.rurForm.value).toMatchObject({ corrFullname: 'Якорь', corrKpp: '5012' });

  await open('ul', 1, { corrInn: '7805120001', ...kept });
  enter({ corrInn: '5012' });
  await settle();
  expect(screen.rurForm.value).toMatchObject({ corrFullname: 'Якорь', corrKpp: '5012' });

  // The directory answers only when he has typed the KPP of a branch.
  await open('ul', 1, { corrInn: '7805120001', ...kept });
  enter({ corrInn: '5012' });
  enter({ corrKpp: '501243001' });
  await settle();
  expect(screen.rurForm.value).toMatchObject({ corrFullname: 'Якорь', corrKpp: '501243001' });

  answers['rest/personal/dadata'] = () => ({ suggestions: { data: { inn: '5013' } } });
  for (const [typed, corrInn] of [
    ['501', '5013'],
    [null, null],
  ]) {
    await open('ul', 1, { corrInn: '7805120001', ...kept });
    enter({ corrInn: typed, corrKpp: '501201001' });
    await settle();
    enter({ corrInn });
    expect(screen.rurForm.value).toMatchObject({ corrFullname: null, corrKpp: '501201001' });
  }

  await open('ul', 2, { corrInn: '5013', ...kept });
  answers['rest/personal/dadata'] = () => ({ suggestions: firm('5013', 'Буй') });
  screen.setCorrDirection(1);
  enter({ corrInn: '501' });
  await settle();
  enter({ corrInn: '5013' });
  expect(screen.rurForm.value).toMatchObject({ corrFullname: 'Буй' });
});

describe('a payment to the budget', () => {
  it('needs one of the accounts that the treasury of this BIK has', async () => {
    await open('nalog', 1, { corrBankBik: '011', corrBankRuAccId: 'a', uin: '0', description: 'Налог', amount: '5' });
    await settle();
    expect((await submit())?.params).toMatchObject({ corrBankRuAccId: 'a', stat: '13', ground: '0', inn: '7804' });

    navigation.forward.mockClear();
    enter({ corrBankBik: '012' });
    expect(screen.rurForm.value.corrBankRuAccId).toBeNull();
    await submit();
    await settle();
    expect(await submit()).toBeUndefined();
    expect(screen.rurForm.controls.corrBankRuAccId.valid).toBe(false);
    enter({ corrBankRuAccId: '0310064c' });
    expect((await submit())?.params).toMatchObject({ corrBankRuAccId: 'c' });

    enter({ corrBankBik: '044' });
    expect(shown()).not.toContain('corrBankRuAccId');
    expect((await submit())?.params).not.toHaveProperty('corrBankRuAccId');
  });

  it('keeps the treasury account of a template while the directory of banks is out of reach', async () => {
    answers['public/json?service=banks_ru'] = () => Promise.reject({});
    const kept = { corrBankBik: '011', corrBankRuAccId: 'a', description: 'Налог', amount: '5' };
    await open('nalog', 1, kept, 't1');
    await screen.onSubmit();
    expect(navigation.back).not.toHaveBeenCalled();
    enter({ uin: '0' });
    await screen.onSubmit();
    expect(api.post).toHaveBeenLastCalledWith(create, expect.objectContaining({ ...kept, id: 't1' }));
    enter({ corrBankBik: '044' });
    expect(screen.makeFormData()).not.toHaveProperty('corrBankRuAccId');
  });

  it.each([
    [1, 12, '0', false],
    [2, 10, null, true],
    [3, 12, '0', false],
    [4, 12, null, true],
  ])('asks for what belongs to a payer of the type %i', async (factId, longest, factKpp, hasKpp) => {
    await open('nalog', 1);
    expect(shown()).not.toContain('factId');
    enter({ isThirdParty: true });
    expect(screen.rurForm.value.factId).toBe(1);
    enter({ factInn: '1', factId });
    expect(field('factInn').textMask()).toMatchObject({ longest });
    expect(screen.rurForm.value.factKpp).toBe(factKpp);
    expect(shown().includes('factKpp')).toBe(hasKpp);
    enter({ factInn: '12', isThirdParty: false });
    expect(screen.makeFormData()).not.toHaveProperty('factId');
    enter({ isThirdParty: true });
    expect(screen.rurForm.value).toMatchObject({ factId: 1, factInn: factId === 1 ? '12' : null });
    expect(shown()).not.toContain('factKpp');
    await open('nalog', 1, { is3rdPay: 'true', factId, factKpp: '780501001' });
    expect(screen.rurForm.value.factKpp).toBe(factKpp ?? '780501001');
  });

  it.each<[string, RurControl, string, boolean]>([
    ['a КБК', 'kbk', '18210604012021000110', true],
    ['two of them', 'kbk', '1821060401202100011018210604012021000110', false],
    ['an ОКТМО of a village', 'okato', '40300000101', false],
    ['the INN of an actual payer', 'factInn', '7804124471170', false],
  ])('takes no pasted code that is too long: %s', async (_, name, text, fits) => {
    await open('nalog', 1);
    enter({ isThirdParty: true });
    const control = screen.rurForm.controls[name];
    control.markAsDirty();
    control.setValue(text);
    expect(control.valid).toBe(fits);
    // The bank knows what it tells.
    await open('nalog', 1, { is3rdPay: 'true', [name]: text });
    expect(screen.rurForm.controls[name].valid).toBe(true);
  });

  const favourite = { name: 'Налог', status: 'new' };
  it.each([
    ['empty from a finished payment', { status: 'END' }, null],
    ['empty from a favourite', favourite, null],
    ['kept in a favourite that is being changed', favourite, '321', 't1'],
    ['kept from a favourite whose regular payment has failed', { ...favourite, status: 'error' }, '321'],
    ['kept from a payment that was refused', { status: 'ANTIFRAUD_DECLINE' }, '321'],
    ['kept from a payment that was never confirmed', { status: 'NEW' }, '321'],
    ['kept from a code that was scanned just now', {}, '321', undefined, true],
  ])('has the УИН %s', async (_, template, uin, templateId?, isScanned?) => {
    await open('nalog', 1, { ...template, uin: '321' }, templateId, isScanned);
    expect(screen.rurForm.value.uin).toBe(uin);
  });

  it('asks for another УИН once a bill is paid', async () => {
    await open('nalog', 1, { corrBankBik: '044', description: 'Налог', amount: '5' });
    enter({ uin: '321' });
    (await submit())!.onPaid!();
    const hint = () =>
      screen
        .formFieldsList()
        .find(({ controlName }) => controlName === 'uin')!
        .error();
    expect([screen.rurForm.value.uin, hint()]).toEqual([null, expect.stringContaining('свой УИН')]);
    enter({ uin: '322' });
    expect(hint()).toBeUndefined();
  });

  it('takes the payer and the recipient of a template', async () => {
    const fact = { factId: '2', factPayerName: 'Фирма', factInn: '7805', factKpp: '780501001' };
    const kept = { ...fact, corrFactInn: '7806', stat: '31', paymentIdKnpa: '12' };
    await open('gis_gmp', 1, { ...kept, is3rdPay: 'true' });
    expect(screen.makeFormData()).toMatchObject({ ...kept, factId: 2, isFactCorr: true, gisGmpDocnum: '4011' });
    enter({ stat: '33' });
    expect(screen.rurForm.value.paymentIdKnpa).toBe('0');
    await open('gis_gmp', 1, { ...kept, stat: '24' });
    const body = screen.makeFormData();
    for (const name of ['factId', 'factInn', 'paymentIdKnpa', 'isThirdParty']) expect(body).not.toHaveProperty(name);
  });
});
