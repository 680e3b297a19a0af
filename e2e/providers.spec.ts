import { moved, Payment } from './support/payment.ts';
import { expect, test } from './support/test.ts';

const salary = '1001';

test('a provider found by search: a step back, a refused account, the rules, and once more', async ({
  app,
  bank,
  page,
}) => {
  const form = new Payment(page, app);
  await app.signIn();
  const before = await bank.balances();
  const name = 'ТСЖ «Лесная, 14»';
  // Such a name can be told from others by its end alone.
  await page.route('**/payment_services/search*', async (route) => {
    const response = await route.fetch();
    const long = `Товарищество собственников жилья многоквартирных домов Северного округа города Заречного ${name}`;
    await route.fulfill({ response, body: (await response.text()).replaceAll(name, long) });
  });
  await app.go('terminal/all', { group: 'all', name: 'Услуги' });
  await app.view.getByPlaceholder('Поиск').fill('Лесная');
  await page.keyboard.press('Enter');
  await app.view.getByText(name).click();

  const account = 'Номер лицевого счёта';
  await form.fill(account, '000000000');
  await form.field('За что платите').click();
  await form.editor.getByRole('button', { name: 'За последний месяц' }).click();
  await app.answer('Лицевой счёт не найден', 'Ок');
  await form.fill(account, '007133418');
  await expect(form.field('К оплате по квитанции')).toContainText('6 318,00 ₽');
  await app.view.getByText('Назад', { exact: true }).click();
  await expect(form.field(account)).toContainText('007-133-418');
  await form.next('Дальше');
  await expect(app.view.getByRole('heading', { name: 'ТСЖ' })).toBeFocused();

  const further = app.view.getByRole('button', { name: 'Дальше' });
  await form.fill('Сумма платежа', '6318');
  await expect(further).toBeDisabled();
  await app.view.locator('app-form-checkbox .box').click();
  await bank.fault({ path: 'rest/personal/payment_services/process_pay', drop: 'before' });
  await further.click();
  await app.answer('Ошибка сервера', 'ОК');
  await further.click();
  await expect(form.row('Услуга')).toHaveText(name);
  await expect(form.row(account)).toHaveText('007-133-418');
  await form.pay();

  await page.getByRole('button', { name: 'Повторить' }).click();
  await form.fill(account, '007133418');
  await form.field('За что платите').click();
  await form.editor.getByRole('button', { name: 'Долг' }).click();
  await app.view.locator('app-form-checkbox .box').click();
  await form.fill('Сумма платежа', '100');
  await form.pay();

  const paid = { confirmed: true, body: { serviceId: '301', account: '007133418' } };
  expect(await bank.documents('doc_service')).toMatchObject([paid, paid]);
  expect(await moved(bank, before)).toEqual({ [salary]: -6418 });
});

test("a provider's own buttons fit on the smallest phone, however many there are", async ({ app, bank, page }) => {
  await page.setViewportSize({ width: 320, height: 568 });
  await app.signIn();
  const controls = ['Назад', 'Проверить', 'Продолжить'].map((label) => ({ action: label, label }));
  const fields = [{ name: 'ACCOUNT', caption: 'Номер лицевого счёта' }];
  await bank.fault({
    path: 'rest/personal/payment_services/process_pay?target_id',
    body: { result: 'SUCCESS', fields, controls },
  });
  await app.go('payment/service', { service: '201', name: 'Тихая сеть' });
  for (const { label } of controls)
    await expect(app.view.getByRole('button', { name: label })).toBeInViewport({ ratio: 1 });
});

test('the sum of a favourite is changed, and nothing is paid', async ({ app, bank, page }) => {
  const form = new Payment(page, app);
  await app.signIn();
  const [template] = (await bank.customer()).templates.filter(({ name }) => name === 'Квартплата, Лесная 14');
  const { id, docType, body } = template;
  await app.go('service', { template: { ...body, id, docType }, templateId: id });
  await form.fill('Сумма платежа', '7000');
  await form.next('Сохранить');
  await app.expectPage('home');
  const kept = (await bank.customer()).templates.find((one) => one.id === id);
  expect(kept?.body).toEqual({ ...body, amount: '7000' });
  expect(await bank.documents()).toEqual([]);
});

test('a top-up: operator, number, a fee that comes at the second try', async ({ app, bank, page, phone }) => {
  const form = new Payment(page, app);
  await app.signIn();
  const before = await bank.balances();
  await page.getByRole('button', { name: 'Оплата' }).click();
  await app.view.getByText('Мобильная связь').click();
  await app.view.locator('app-mobile-operator-component').click();
  await app.expectPage('terminal/1');
  await phone.play('back');
  await app.expectPage('mobile/backTerminal');
  await app.view.locator('app-mobile-operator-component').click();
  await app.view.getByText('Эхо').click();
  await form.fill('Сумма платежа', '300');
  await form.fill('Номер телефона', '0124481032');
  await expect(app.view.getByRole('button', { name: 'Северная волна' })).toBeVisible();

  await bank.fault({
    path: 'rest/personal/payment_services/calculate',
    status: 400,
    times: 9,
    body: { errorCode: 1, errorText: 'Нет тарифа' },
  });
  await form.next();
  await app.answer('Нет тарифа', 'Ок');
  await bank.mend();
  await form.next();
  await expect(form.row('Сумма комиссии')).toHaveText('0,00 ₽');
  await form.pay();
  expect(await bank.documents('doc_service')).toMatchObject([
    { confirmed: true, body: { phone: '0124481032', amount: '300', serviceId: '101', providerId: 'P101' } },
  ]);
  expect(await moved(bank, before)).toEqual({ [salary]: -300 });
});
