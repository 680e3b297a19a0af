import type { Page } from '@playwright/test';
import { spent } from './support/charges.ts';
import { tapTwice } from './support/finger.ts';
import { expect, test } from './support/test.ts';

const check = 'rest/personal/document/confirmation/check/v2';
const catalogue = (service: string) => `public/json?service=${service}`;
const badge = (page: Page) => page.locator('app-tab-bar:visible').getByRole('button', { name: 'Оплата' });

test('the tab bar counts the charges of the customer, and asks for them once', async ({ app, bank, page }) => {
  await app.signIn();
  await expect(badge(page)).toHaveText(/8$/);
  expect(await bank.requests('rest/personal/gis_gmp/invoices')).toHaveLength(1);
});

test('sums and rates are asked for once, and anew after the lock', async ({ app, bank, charges, page }) => {
  const fine = charges.card('Превышение скорости');
  const kept = ['rest/personal/gis_gmp/invoices', ...['prog_contr_fl', 'progcard', 'credit_type'].map(catalogue)];
  const asked = () => Promise.all(kept.map(async (path) => (await bank.requests(path)).length));
  const look = async (sum: string) => {
    await charges.open();
    await expect(fine).toContainText(sum);
    await app.go('product/new-product');
    await expect(app.view.locator('.banner').first()).toBeVisible();
  };
  const withDiscount = [{ id: '5001', description: 'Превышение скорости', amount: '250.00' }];
  await bank.fault({ path: kept[0], body: { docs: withDiscount } });
  await page.clock.install();
  await app.signIn();
  await look('250,00');
  await look('250,00');
  expect(await asked()).toEqual([1, 1, 1, 1]);

  await page.clock.runFor(301_000);
  await app.enterPin();
  await app.expectPage('home');
  await look('375,00');
  expect(await asked()).toEqual([2, 2, 2, 2]);
});

test('a fine is paid from another account, and home shows the new balance', async ({
  app,
  bank,
  charges,
  page,
  phone,
}) => {
  await app.signIn();
  const before = await bank.balances();
  await badge(page).click();
  await app.view.getByText('Начисления ГИС').click();
  await app.view.getByText('Оплата начислений').click();
  await charges.choose('Превышение скорости', 'Оплатить', '385,00 ₽');
  await expect(charges.button('Оплатить')).toBeDisabled();
  // A double tap on the rules opens them once, and a later one again.
  const rules = app.view.getByRole('link', { name: 'Согласен с условиями оплаты начислений' });
  await rules.dblclick();
  expect(await phone.opened()).toHaveLength(1);
  await expect(async () => {
    await rules.click();
    expect(await phone.opened()).toHaveLength(2);
  }).toPass();
  await charges.agree();
  // The next card is the child's.
  await app.view.getByRole('group').press('ArrowRight');
  await expect(charges.button('Оплатить')).toBeDisabled();
  await charges.button('Оплатить').dblclick();
  await app.confirm();

  await app.expectPage('payment/gis-document-payment-result');
  await expect(charges.row('Итого к оплате, ₽')).toHaveText('385,00');
  await expect(charges.row('Статус').locator('.success')).toHaveText('Исполнен');
  await bank.fault({ path: 'rest/personal/print/pdf', body: { errorCode: 1, errorText: 'Форма не готова' } });
  await charges.button('Сохранить').click();
  await app.answer('Форма не готова', 'ОК');
  const download = page.waitForEvent('download');
  await charges.button('Сохранить').click();
  expect((await download).suggestedFilename()).toBe('statement.pdf');

  await charges.button('На главную').click();
  await app.expectPage('home');
  await expect(badge(page)).toHaveText(/7$/);
  await app.view.getByText('Карты').click();
  await expect(app.view.getByText('4 615,00')).toBeVisible();
  expect(await bank.documents('doc_invoice')).toHaveLength(1);
  expect(await spent(bank, before)).toEqual({ '1003': 385 });
  await charges.open();
  await expect(charges.card('Стоянка')).toBeVisible();
  await expect(charges.card('Превышение скорости')).toHaveCount(0);
});

test('several charges are paid through fast payments, and one is refused', async ({
  app,
  bank,
  charges,
  page,
  phone,
}) => {
  await app.signIn();
  const before = await bank.balances();
  await charges.open();
  await charges.button('Выбрать несколько').click();
  // The button can't be pressed before something is marked.
  await expect(app.view.getByRole('heading', { level: 1 })).toBeFocused();
  await phone.play('back');
  await charges.mark('Превышение скорости', 'Исполнительский сбор', 'Стоянка');
  await app.view.getByRole('button', { name: 'Стоянка' }).click();
  await expect(charges.row('УИН')).toHaveText('18810078250001190417');
  expect(await charges.button('Закрыть').boundingBox()).toMatchObject({ x: 16, width: 390 - 2 * 16 });
  await charges.button('Закрыть').click();
  await app.expectPage('invoices/payment');
  // The next card is the child's, which stays chosen when he steps back.
  await app.view.getByRole('group').press('ArrowRight');
  // "Оплатить" comes in its place.
  await tapTwice(charges.button('Далее'));
  await expect(app.view.getByText('Оплатить 3 начисления на сумму')).toBeVisible();
  const byDefault = app.view.getByRole('checkbox', { name: 'Установить оплату начислений через СБП по умолчанию' });
  await app.tick('Установить оплату начислений через СБП по умолчанию');
  await phone.play('back');
  await charges.button('Далее').click();
  await expect(byDefault).toBeChecked();

  const question = page.locator('ion-alert', { hasText: 'К исполнению 2 документа' });
  for (const answer of ['Отмена', 'OK']) {
    await charges.button('Оплатить').click();
    // The refused charge has taken its fee along.
    await expect(question).toContainText('Итоговая сумма 2 384,50 ₽');
    await expect(question.locator('em')).toHaveText('Получатель не принимает платежи через СБП');
    await question.getByRole('button', { name: 'Оплатить' }).click();
    const prompt = page.locator('ion-alert', { hasText: 'Подтверждение' });
    await expect(prompt.getByRole('textbox')).toHaveValue(/^\d{6}$/);
    await prompt.getByRole('button', { name: answer }).click();
    await expect(prompt).toBeHidden();
  }
  await expect(app.view.getByText('Успешно!')).toBeVisible({ timeout: 30_000 });
  await expect(app.view.getByText('Принято 2 платежа в бюджет')).toBeVisible();
  const documents = await bank.documents('doc_invoice_sbp');
  await charges.button('Сохранить').click();
  const common = `rest/personal/print/pdf?doc_ids=${documents.map(({ id }) => id).join()}`;
  await expect.poll(async () => (await bank.requests(common)).at(-1)?.status).toBe(200);
  await phone.play('back');
  await app.expectPage('payments');
  await expect(badge(page)).toHaveText(/6$/);
  expect(documents.map(({ confirmed }) => confirmed)).toEqual([true, true]);
  expect(await spent(bank, before)).toEqual({ '1003': 2384.5 });
});

test('the answer to the code is lost, and the bank acts later: nothing is paid twice', async ({
  app,
  bank,
  charges,
  page,
  phone,
}) => {
  await app.signIn();
  const before = await bank.balances();
  await charges.open();
  await charges.choose('Превышение скорости', 'Оплатить', '385,00 ₽');
  await charges.agree();
  await bank.fault({ path: check, late: 20_000 });
  await charges.button('Оплатить').click();
  await app.confirm();
  await app.answer('Возможно, операция уже выполняется', 'ОК');
  await charges.button('Оплатить').click();
  await page.locator('ion-alert', { hasText: 'Подтверждение' }).getByRole('button', { name: 'Отмена' }).click();
  await expect
    .poll(async () => (await bank.documents('doc_invoice')).map(({ confirmed }) => confirmed), { timeout: 30_000 })
    .toEqual([true]);
  await phone.play('back');
  await app.expectPage('payments');
  await expect(badge(page)).toHaveText(/7$/);
  await charges.open();
  await expect(charges.card('Стоянка')).toBeVisible();
  await expect(charges.card('Превышение скорости')).toHaveCount(0);
  expect(await spent(bank, before)).toEqual({ '1001': 385 });
});

test('the answer to the code for several charges is lost: the next tap finds them paid', async ({
  app,
  bank,
  charges,
  page,
}) => {
  await app.signIn();
  const before = await bank.balances();
  await charges.open();
  await charges.mark('Превышение скорости', 'Стоянка');
  await charges.button('Далее').click();
  await bank.fault({ path: check, drop: 'after' });
  await bank.fault({ path: 'rest/personal/document/byid', drop: 'before', times: 99 });
  await charges.button('Оплатить').click();
  await page.locator('ion-alert', { hasText: 'К исполнению' }).getByRole('button', { name: 'Оплатить' }).click();
  await app.confirm();
  await app.answer('Возможно, операция уже выполняется', 'Ок');
  await bank.mend();
  await charges.button('Оплатить').click();
  await expect(app.view.getByText('Успешно!')).toBeVisible({ timeout: 30_000 });
  await charges.button('На главную').click();
  await app.expectPage('payments');
  await expect(badge(page)).toHaveText(/6$/);
  expect(await bank.documents('doc_invoice_sbp')).toHaveLength(2);
  expect(await spent(bank, before)).toEqual({ '1001': 2384.5 });
});
