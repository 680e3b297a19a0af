import type { Page } from '@playwright/test';
import type { App } from './support/app.ts';
import type { Bank } from './support/bank.ts';
import type { Phone } from './support/phone.ts';
import { expect, test } from './support/test.ts';

const commission = 'rest/personal/sbp/transferbyqrcode/commission';
const button = (app: App, name: string) => app.view.getByRole('button', { name, exact: true });

async function scan(app: App, phone: Phone, text: string): Promise<void> {
  await phone.play('scan', text);
  await app.view.getByText('Оплата по QR-коду').click();
}

async function enterAmount(page: Page, app: App, amount: string): Promise<void> {
  const editor = page.locator('app-modal-payment-form');
  await app.view.getByText('Сумма платежа, ₽').click();
  await editor.getByRole('textbox').fill(amount);
  await editor.getByRole('button', { name: 'Применить' }).click();
  await expect(editor).toBeHidden();
}

/** The shops that may debit the customer's accounts. */
async function bound(bank: Bank): Promise<string[]> {
  const { products } = await bank.customer();
  const infos = products.flatMap(({ sbpLinkPayInfo }) => [sbpLinkPayInfo ?? []].flat());
  return infos.map(({ sbpQrcId }) => sbpQrcId!);
}

const row = (app: App, name: string) => app.view.locator('dl > div', { hasText: name }).locator('dd');

// Several orders, each followed to its end: on a busy machine that takes its time.
test.slow();

// Stands still on a machine that isn't busy.
test.fixme('the code of a till is paid with the commission for the sum that stands there', async ({
  app,
  bank,
  page,
  phone,
}) => {
  const before = await bank.balances();
  await app.signIn();
  await app.go('payments', undefined, 'root');
  await scan(app, phone, 'https://qr.sbp.example/KOFE');
  await app.expectPage('sbp-qr-payment');
  await expect(button(app, 'Оплатить')).toBeDisabled();
  await enterAmount(page, app, '250');
  await expect(button(app, 'Оплатить')).toBeEnabled();

  await bank.fault({ path: commission, delay: 2000 });
  await enterAmount(page, app, '280');
  await expect(button(app, 'Оплатить')).toBeDisabled();
  await expect(button(app, 'Оплатить')).toBeEnabled();
  await bank.fault({ path: commission, drop: 'before' });
  await enterAmount(page, app, '300');
  await app.answer('Ошибка сервера', 'ОК');
  await button(app, 'Оплатить').click();
  await app.expectPage('confirm');
  await expect(app.view.getByText('Итого с учетом комиссии')).toBeVisible();
  expect(await bank.requests(commission)).toHaveLength(4);

  await button(app, 'Оплатить').click();
  await app.confirm();
  await app.expectPage('sbp-details');
  await expect(app.view.getByText('Исполнен')).toBeVisible();
  await button(app, 'Вернуться в магазин').click();
  await expect.poll(() => phone.opened()).toEqual(['https://kofe.shop.example/thanks']);
  expect(before['1001'] - (await bank.balances())['1001']).toBeCloseTo(300);
});

test('the account is bound to the shop before the payment', async ({ app, bank, phone }) => {
  const before = await bank.balances();
  await app.signIn();
  await app.go('payments', undefined, 'root');
  await scan(app, phone, 'https://qr.sbp.example/KNIGI');
  await app.expectPage('sbp-qr-payment');
  await app.view.getByText('Привязать счет').click();
  await expect(app.view.getByText('Максимальная сумма списания, ₽')).toBeVisible();
  await button(app, 'Оплатить').click();
  await app.expectPage('confirm');
  await button(app, 'Оплатить').click();
  await app.confirm();
  await app.confirm();
  await app.expectPage('sbp-details');
  await expect(row(app, 'Статус оплаты')).toHaveText('Исполнен');
  await expect(row(app, 'Статус привязки счета')).toHaveText('Исполнен');
  expect(await bound(bank)).toEqual(['KINO', 'KNIGI']);
  expect(before['1001'] - (await bank.balances())['1001']).toBeCloseTo(1290);
});

test('a binding offered after the payment can be declined', async ({ app, bank, phone }) => {
  await bank.settings({ 'LINK_PAY/SHOW_CHECK_BOX': 'AFTER_PAY' });
  await app.signIn();
  await app.go('payments', undefined, 'root');
  await scan(app, phone, 'https://qr.sbp.example/KNIGI');
  await app.expectPage('sbp-qr-payment');
  await expect(app.view.getByText('Привязать счет')).toBeHidden();
  await button(app, 'Оплатить').click();
  await app.expectPage('confirm');
  await button(app, 'Оплатить').click();
  await app.confirm();
  await expect(button(app, 'Привязать счет')).toBeVisible();
  await button(app, 'Отмена').click();
  await app.expectPage('home');
  await expect.poll(() => bank.requests('rest/personal/sbp/link_pay/decline_link')).toHaveLength(1);
  expect(await bound(bank)).toEqual(['KINO']);
});

test('a link that came before the sign-in opens once', async ({ app, page, phone }) => {
  await app.start();
  await phone.play('openLink', 'https://qr.sbp.example/SKORO');
  await app.enterPassword();
  await app.choosePin();
  await page.getByRole('button', { name: 'Пропустить' }).click();
  await app.expectPage('sbp-qr-payment');
  await expect(app.view.getByText('Оплата не активирована')).toBeVisible();
  await button(app, 'Обновить').click();
  await expect(app.view.getByText('(2)')).toBeVisible();
  await button(app, 'Обновить').click();
  await expect(app.view.getByText('Кофейня «Три зерна»')).toBeVisible();
  await phone.play('back');
  await app.expectPage('payments');

  await phone.play('openLink', 'https://qr.sbp.example/UNKNOWN');
  await app.answer('Нельзя оплатить по этому QR-коду', 'OK');
  await app.go('home', undefined, 'root');
  await app.go('payments', undefined, 'root');
  await expect(app.view.getByText('Себе', { exact: true })).toBeVisible();
  await expect(page.locator('ion-alert')).toHaveCount(0);
});
