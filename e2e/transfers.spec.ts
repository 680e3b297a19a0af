import { moved, Payment } from './support/payment.ts';
import { expect, test } from './support/test.ts';

const salary = '1001';
const childCard = '1003';
const lookUp = 'rest/personal/other_corr/phone';

test('to a person: only the last number typed counts, and a lost look-up is asked again', async ({
  app,
  bank,
  page,
}) => {
  const form = new Payment(page, app);
  await app.signIn();
  const before = await bank.balances();
  const hisBefore = await bank.balances('second');
  await app.go('payment/transfer');
  await app.view.getByText('По номеру телефона').click();

  await bank.fault({ path: lookUp, delay: 2000 });
  await form.field('Номер телефона').click();
  await form.editor.getByRole('textbox').fill('Мама');
  await form.editor.getByRole('button', { name: 'Мама' }).click();
  await expect(form.editor.getByRole('textbox')).toHaveValue('+7 (905) 555-0318');
  await bank.fault({ path: lookUp, status: 502, page: true, times: 9 });
  await form.editor.getByRole('textbox').fill('0124307715');
  await app.answer('Внимание!', 'Ок');
  await form.apply();
  await bank.mend();
  await form.fill('Сумма перевода', '700');
  await expect(form.row('ФИО получателя')).toHaveText('Ахметов Тимур Маратович');
  await form.pay();

  const his = { corrPhone: '70124307715', corrFirstname: 'Ахметов', corrType: 'FL' };
  expect(await bank.documents('doc_pay_transfer_rur')).toMatchObject([
    { confirmed: true, body: { ...his, amount: '700' } },
  ]);
  expect(await moved(bank, before)).toEqual({ [salary]: -700 });
  expect(Object.values(await moved(bank, hisBefore, 'second'))).toEqual([700]);
});

test('to himself in another bank, kept as a favourite and paid from it', async ({ app, bank, page }) => {
  const form = new Payment(page, app);
  await app.signIn();
  const before = await bank.balances();
  await app.go('payment/yourself');
  await app.view.getByText('На счёт в другом банке').click();
  await form.fill('БИК банка получателя', '040000715', 'Ладья');
  await form.fill('Счет получателя', '40817810300000771503');
  await form.fill('Сумма перевода', '1000.50');
  await expect(form.row('Банк получателя')).toHaveText('ООО КБ «Ладья»');
  await expect(form.row('Комиссия')).toHaveText('30,00 ₽');
  await form.pay();
  await page.getByRole('button', { name: 'В избранное' }).click();
  const prompt = page.locator('ion-alert', { hasText: 'Сохранить в избранное' });
  await expect(prompt.getByRole('textbox')).toHaveValue('Себе в другой банк');
  await prompt.getByRole('textbox').fill('Запас');
  await prompt.getByRole('button', { name: 'ОК' }).click();
  await expect(app.view).toContainText('Шаблон "Запас" сохранён!');
  await form.next('Продолжить');
  await expect(app.view.getByRole('heading', { name: 'Избранное' })).toBeVisible();
  await app.go('home', undefined, 'root');
  await app.view.getByRole('button', { name: 'Запас' }).click();
  await app.expectPage('selffree');
  await expect(form.field('Сумма перевода')).toContainText('1 000,50');
  await form.next();
  await form.pay();
  expect(await moved(bank, before)).toEqual({ [salary]: -2061 });
  const [first, second] = await bank.documents('doc_pay_transfer_rur');
  expect(second.body).toMatchObject({ ...first.body, corrFirstname: 'Константинопольская', corrType: 'FL' });
});

test('to an organisation found by its INN', { tag: '@shapes' }, async ({ app, bank, page }) => {
  await bank.settings({ 'DA_DATA/ENABLED': '1' });
  const form = new Payment(page, app);
  await app.signIn();
  const before = await bank.balances();
  await app.go('payment/rur', { mode: 'ul' });
  await form.fill('БИК банка получателя', '040000523', 'Северный Причал');
  await form.fill('Счет получателя', '40702810400000332081');
  await form.field('ИНН получателя').click();
  await form.editor.getByRole('textbox').fill('780512');
  await form.editor.getByRole('button', { name: 'Филиал в Степном' }).click();
  await expect(form.field('КПП получателя')).toContainText('340243001');
  await form.editor.getByRole('button', { name: 'Стекольный двор' }).click();
  await form.apply();
  await expect(form.field('Наименование получателя')).toContainText('ООО «Стекольный двор»');
  await form.fill('Назначение платежа', 'Зеркало');
  // While the fee is on its way the fields are out of reach.
  const fee = Promise.withResolvers<void>();
  await page.route(/mode=commission/, (route) => fee.promise.then(() => route.continue()));
  await form.fill('Сумма перевода', '10000');
  await expect(app.view.getByRole('button', { name: 'Далее' })).toHaveAttribute('aria-busy', 'true');
  fee.resolve();
  await form.pay();
  expect(await moved(bank, before)).toEqual({ [salary]: -10050 });
  const [{ body }] = await bank.documents('doc_pay_transfer_rur');
  expect(body).toMatchObject({ corrFullname: 'ООО «Стекольный двор»', corrKpp: '780501001', corrType: 'UL' });
});

test('a tax from the favourites: another treasury needs the choice of its account', async ({ app, bank, page }) => {
  const form = new Payment(page, app);
  await app.signIn();
  const before = await bank.balances();
  await app.view.getByRole('button', { name: 'Транспортный налог' }).click();
  await app.expectPage('rur');
  const account = form.field('Кор. счет банка получателя').getByRole('button').first();
  await expect(account).toHaveAccessibleName(/: 03100643/);
  await form.fill('БИК банка получателя', '010000528', 'Верхнеозёрск');
  await expect(account).toHaveAccessibleName(/:$/);
  await expect(app.view.getByRole('button', { name: 'Далее' })).toBeDisabled();
  // As they are copied from the tax office's letter.
  await form.fill('УИН', 'УИН 1820 7804 2500 0204 5102');
  await form.fill('КБК', '182 1 06 04012 02 1000 110');
  await form.fill('ОКТМО', '40 300 000');
  await account.click();
  await form.editor.getByRole('button', { name: /5282$/ }).click();
  await form.apply();
  await expect(form.row('Сумма перевода')).toHaveText('2 740,00 ₽');
  await form.pay();
  expect(await moved(bank, before)).toEqual({ [salary]: -2740 });
  const [{ body }] = await bank.documents('doc_pay_transfer_rur');
  expect(body).toMatchObject({ corrBankBik: '010000528', corrBankRuAccId: '95282', stat: '13', ground: '0' });
  expect(body).toMatchObject({ uin: '18207804250002045102', kbk: '18210604012021000110', okato: '40300000' });
});

test('a bill of the school: its personal account keeps its letter, and the next bill needs its own УИН', async ({
  app,
  bank,
  page,
}) => {
  const form = new Payment(page, app);
  const school = { corrFactFullname: 'Школа № 4', corrFactInn: '7804007320', corrFactKpp: '780401001' };
  await app.signIn();
  await app.go('payment/rur', {
    isQrTemplate: true,
    isScanned: true,
    template: {
      ...{ corrType: 'GIS_GMP', corrDirection: '1', corrBankBik: '010000411', corrAccNumber: '03234643000000014110' },
      ...{ ...school, uin: '32117072026011000017', description: 'Питание', amount: '1200' },
    },
  });
  await form.fill('Лицевой счёт фактического получателя', '20256 Ц 64450');
  await expect(form.row('Лицевой счёт фактического получателя')).toHaveText('20256Ц64450');
  await form.pay();

  await page.getByRole('button', { name: 'В избранное' }).click();
  const prompt = page.locator('ion-alert', { hasText: 'Сохранить в избранное' });
  await prompt.getByRole('textbox').fill('Школа');
  await prompt.getByRole('button', { name: 'ОК' }).click();
  await expect(app.view).toContainText('Шаблон "Школа" сохранён!');
  await form.next('Продолжить');
  await app.view.getByRole('button', { name: 'Школа', exact: true }).click();
  await expect(form.field('УИН')).toHaveText(/УИН\s*$/);
  await form.fill('УИН', '32117072026012000025');
  await form.pay();
  await page.getByRole('button', { name: 'Повторить' }).click();
  await expect(form.field('УИН')).toHaveText(/УИН\s*$/);
  await expect(app.view.getByRole('button', { name: 'Далее' })).toBeDisabled();

  const paid = { corrFactPersonalAccNumber: '20256Ц64450', ...school };
  expect((await bank.documents('doc_pay_transfer_rur')).map(({ body }) => body)).toMatchObject([
    { ...paid, uin: '32117072026011000017' },
    { ...paid, uin: '32117072026012000025' },
  ]);
});

test('a product chosen for a payment begins the first form that opens, and none after it', async ({
  app,
  charges,
  page,
}) => {
  test.slow();
  const form = new Payment(page, app);
  const expectFirst = (name: string) =>
    expect(app.view.locator('app-slider').first().locator('div.card:not([inert])')).toContainText(name);
  const choose = async () => {
    await app.go('product', { id: childCard });
    await app.view.getByRole('button', { name: 'Платеж или перевод' }).click();
    await app.expectPage('payments');
  };
  await app.signIn();
  for (const [path, state] of [
    ['payment/selffree', { type: 'current' }],
    ['payment/selffree', { type: 'another' }],
    ['payment/rur', { type: 'phone' }],
    ['payment/curr', { type: 'bankAccount' }],
    ['payment/currency-exchange', {}],
    ['payment/sbp', {}],
  ] as const) {
    await choose();
    await app.go(path, state);
    await expectFirst('7719');
  }
  await choose();
  await app.go('payment/p2p', {});
  await expect(app.view.getByRole('button', { name: 'Карта списания' })).toContainText('7719');
  // This provider asks for the account at its second step.
  await choose();
  await app.go('payment/service', { service: '301' });
  await form.fill('Номер лицевого счёта', '007133418');
  await form.field('За что платите').click();
  await form.editor.getByRole('button', { name: 'За последний месяц' }).click();
  await expectFirst('7719');
  await choose();
  await charges.open();
  await charges.choose('Превышение скорости', 'Оплатить', '385,00');
  await expectFirst('7719');

  await choose();
  await app.view.getByText('Мобильная связь').click();
  await expectFirst('7719');
  await app.view.locator('app-mobile-operator-component').click();
  await app.view.getByText('Эхо').click();
  await expectFirst('7719');
  await page.goBack();
  await app.expectPage('payments');
  await app.view.getByRole('button', { name: 'Мама' }).click();
  await expectFirst('4471');
});
