import type { App } from './support/app.ts';
import type { Bank } from './support/bank.ts';
import { moved, Payment } from './support/payment.ts';
import type { Phone } from './support/phone.ts';
import { expect, test } from './support/test.ts';

const commission = 'rest/personal/sbp/transferbyqrcode/commission';
const lookUp = 'rest/personal/qr/base64';
const maximum = 'Максимальная сумма списания, ₽';
const historyFirst = 'Нельзя оплатить по этому QR-коду. Прежде чем платить другим способом, проверьте историю операций';
const button = (app: App, name: string) => app.view.getByRole('button', { name, exact: true });

async function scan(app: App, phone: Phone, text: string): Promise<void> {
  await phone.play('scan', text);
  await app.view.getByText('Оплата по QR-коду').click();
}

/** The shops that may debit the customer's accounts, and the most they may take. */
async function bound(bank: Bank): Promise<Record<string, number>> {
  const { products } = await bank.customer();
  const infos = products.flatMap(({ sbpLinkPayInfo }) => [sbpLinkPayInfo ?? []].flat());
  return Object.fromEntries(infos.map(({ sbpQrcId, maxAmount }) => [sbpQrcId, Number(maxAmount)]));
}

test('the code of a till is paid with the commission for the sum that stands there', async ({
  app,
  bank,
  page,
  phone,
}) => {
  const payment = new Payment(page, app);
  const before = await bank.balances();
  await app.signIn();
  await app.go('payments', undefined, 'root');
  await scan(app, phone, 'https://qr.sbp.example/KOFE');
  await app.expectPage('sbp-qr-payment');
  // Only the sum is missing: its editor is open.
  await payment.type('250');
  await payment.fill('Назначение платежа', 'я'.repeat(141), '141/140');
  await expect(app.view.getByRole('alert')).toHaveText('Назначение платежа не должно быть длиннее 140 символов');
  await expect(button(app, 'Оплатить')).toBeDisabled();
  await payment.fill('Назначение платежа', 'Кофе и булочка');
  await expect(button(app, 'Оплатить')).toBeEnabled();
  await expect(payment.field('Комиссия')).toContainText('0,00');

  let answer!: () => void;
  const held = new Promise<void>((resolve) => (answer = resolve));
  await page.route(`**/${commission}`, (route) => held.then(() => route.continue()), { times: 1 });
  await payment.fill('Сумма платежа', '280');
  await expect(button(app, 'Оплатить')).toBeDisabled();
  await expect(payment.field('Комиссия')).toContainText('—');
  answer();
  await expect(button(app, 'Оплатить')).toBeEnabled();

  // The request fails while he is still in the editor: he hears of it when he has finished there.
  await bank.fault({ path: commission, drop: 'before', times: 2 });
  await payment.field('Сумма платежа').getByRole('button').click();
  await payment.editor.getByRole('textbox').fill('300');
  await expect.poll(() => bank.requests(commission)).toHaveLength(3);
  await expect(app.view.locator('button', { hasText: 'Оплатить' })).toBeEnabled();
  await payment.apply();
  await app.answer('Ошибка сервера', 'ОК');
  await expect(payment.field('Комиссия')).toContainText('—');
  await button(app, 'Оплатить').click();
  await app.expectPage('confirm');
  const total = app.view.locator('.total');
  await expect(total).toContainText(/Итого без учёта комиссии\s*300,00/);
  expect(await bank.requests(commission)).toHaveLength(4);

  // The code says "0.00": after a step back the typed sum is still there.
  await phone.play('back');
  await expect(page.locator('page-confirm-payment')).toHaveCount(0);
  await expect(payment.field('Сумма платежа')).toContainText('300');
  await payment.next('Оплатить');
  await app.expectPage('confirm');
  await expect(total).toContainText(/Итого с учетом комиссии\s*300,00/);
  await button(app, 'Оплатить').click();
  await app.confirm();
  await app.expectPage('sbp-details');
  const outcome = app.view.getByRole('status');
  await expect(outcome).toHaveText(/подождите.*300,00\s₽.*Кофейня «Три зерна»/s);
  await expect(outcome).toHaveText(/Успешно.*300,00\s₽.*Кофейня «Три зерна»/s);
  await expect(payment.row('Назначение платежа')).toHaveText('Кофе и булочка');
  await button(app, 'Вернуться в магазин').click();
  await expect.poll(() => phone.opened()).toHaveLength(1);
  expect(decodeURI((await phone.opened())[0])).toMatch(/\/Кофейня «Три зерна»$/);
  expect(await moved(bank, before)).toEqual({ '1001': -300 });
  // The old success doesn't answer the link of the next shop.
  await phone.play('pause');
  await phone.play('openLink', 'https://qr.sbp.example/APTEKA');
  await phone.play('resume');
  await app.expectPage('sbp-qr-payment');

  // The history tells what is left, though he hasn't been at home since.
  await app.go('operations', undefined, 'root');
  await app.view.getByText('Кофейня «Три зерна»').first().click();
  await expect(page.locator('app-operations-info')).toContainText('84 020,17');
});

test('a code that can’t be paid says why; one with a fee costs what was shown', async ({ app, bank, page, phone }) => {
  const payment = new Payment(page, app);
  const before = await bank.balances();
  await app.signIn();
  await app.go('payments', undefined, 'root');
  for (const [code, reason] of [
    ['QR-3100', 'Оплата по данному QR-коду временно недоступна'],
    ['QR-3102', 'В QR-коде содержится недостаточно данных для оплаты'],
    ['QR-3121', historyFirst],
  ]) {
    await scan(app, phone, code);
    await app.answer(reason, 'OK');
  }
  await bank.fault({ path: lookUp, drop: 'before' });
  await scan(app, phone, 'https://qr.sbp.example/APTEKA');
  await app.answer('Ошибка сервера', 'ОК');

  await scan(app, phone, 'https://qr.sbp.example/APTEKA');
  await expect(payment.field('Сумма платежа').getByRole('button')).toBeDisabled();
  await expect(payment.field('Комиссия')).toContainText('9,60');
  await payment.next('Оплатить');
  await app.expectPage('confirm');
  await expect(app.view.getByText('649,60')).toBeVisible();
  const update = 'rest/personal/sbp/transferbyqrcode/update';
  await bank.fault({ path: update, drop: 'before' });
  await payment.next('Оплатить');
  await app.answer('Ошибка сервера', 'ОК');
  await bank.fault({ path: update, status: 400, body: { errorCode: 2001, errorText: 'Недостаточно средств' } });
  await payment.next('Оплатить');
  await app.answer('Недостаточно средств', 'ОК');
  await payment.next('Оплатить');
  await app.confirm();
  await expect(payment.row('Итого с учётом комиссии')).toContainText('649,60');
  expect(await moved(bank, before)).toEqual({ '1001': -649.6 });
});

test('who pays a code anew that may have been paid already is sent to his history', async ({
  app,
  bank,
  page,
  phone,
}) => {
  const payment = new Payment(page, app);
  const before = await bank.balances();
  await app.signIn();
  await app.go('payments', undefined, 'root');
  await scan(app, phone, 'https://qr.sbp.example/KNIGI');
  await payment.next('Оплатить');
  await app.expectPage('confirm');
  await bank.fault({ path: 'rest/personal/document/confirmation/check/v2', drop: 'after' });
  await bank.fault({ path: 'rest/personal/document/byid', drop: 'before', times: 9 });
  await payment.next('Оплатить');
  await app.confirm();
  await app.answer('Возможно, операция уже выполняется', 'ОК');
  await bank.mend();

  await phone.play('back');
  await expect(page.locator('page-confirm-payment')).toHaveCount(0);
  await payment.next('Оплатить');
  await app.expectPage('confirm');
  await payment.next('Оплатить');
  await app.answer('Предыдущая операция уже принята банком', 'Отправить');
  await expect(app.view.getByRole('alert')).toHaveText(historyFirst);
  await payment.next('OK');
  await app.expectPage('payments');
  // Nor is he told to pay in another way when he scans the code again.
  await scan(app, phone, 'https://qr.sbp.example/KNIGI');
  await app.answer(historyFirst, 'OK');
  expect(await moved(bank, before)).toEqual({ '1001': -1290 });
});

test('a settled sum that is too high for the account says so', async ({ app }) => {
  await app.signIn();
  const template = { docType: 'doc_sbp_transferbyqrcode', sbpQrcTypeCode: '02', amount: '90000.00' };
  await app.go('sbp-qr-payment', { template });
  await expect(app.view.getByText('должна быть от 10,00 до 84 320,17 рублей')).toBeInViewport();
  await expect(button(app, 'Оплатить')).toBeDisabled();
});

test('a code with requisites fills the ruble transfer, also when the scanner takes it for Japanese', async ({
  app,
  phone,
}) => {
  const account = 'PersonalAcc=40702810900000012345|BIC=044525999|Sum=150000';
  await app.signIn();
  await app.go('payments', undefined, 'root');
  await scan(app, phone, `ST00011|Name=ﾎﾎﾎ �ﾀﾟﾊ|${account}`);
  await app.answer('недостаточно данных', 'OK');
  await scan(app, phone, `ST00011|Name=ﾎﾎﾎ ﾌﾀﾟﾊ|${account}`);
  await app.expectPage('rur');
  await expect(app.view.getByText('ООО МАЯК')).toBeVisible();
  await expect(app.view.getByText('1 500,00')).toBeVisible();
});

test('the account is bound to the shop before the payment', { tag: '@shapes' }, async ({ app, bank, page, phone }) => {
  const payment = new Payment(page, app);
  const before = await bank.balances();
  await app.signIn();
  await app.go('payments', undefined, 'root');
  await scan(app, phone, 'https://qr.sbp.example/KNIGI');
  await app.expectPage('sbp-qr-payment');
  await app.view.getByText('Привязать счет').click();
  await payment.fill(maximum, '2000');
  await payment.next('Оплатить');
  await app.expectPage('confirm');
  // A step back and on again must not leave the shop without its limit.
  await expect(app.view.getByText('Итого с учетом комиссии')).toBeVisible();
  await phone.play('back');
  await expect(page.locator('page-confirm-payment')).toHaveCount(0);
  await payment.next('Оплатить');
  await app.expectPage('confirm');
  await payment.next('Оплатить');
  await expect(page.getByRole('alertdialog')).toContainText('Привязка счета');
  await app.confirm();
  await app.answer('Введите код', 'Отмена');
  await app.answer('Платеж не выполнен, но счет привязан', 'ОК');
  await payment.next('Оплатить');
  await app.confirm();
  await expect(payment.row('Статус оплаты')).toHaveText('Исполнен');
  await expect(payment.row('Статус привязки счета')).toHaveText('Исполнен');
  await expect(app.view.getByRole('status')).toContainText('Статус привязки счета: Исполнен');
  expect(await bound(bank)).toEqual({ KINO: 3000, KNIGI: 2000 });
  expect(await moved(bank, before)).toEqual({ '1001': -1290 });
});

test.describe('a binding offered after the payment', () => {
  test.beforeEach(async ({ app, bank, phone }) => {
    await bank.settings({ 'LINK_PAY/SHOW_CHECK_BOX': 'AFTER_PAY' });
    await app.signIn();
    await app.go('payments', undefined, 'root');
    await scan(app, phone, 'https://qr.sbp.example/SPORT');
    await expect(button(app, 'Оплатить')).toBeEnabled();
    await expect(app.view.getByText('Привязать счет')).toBeHidden();
    await button(app, 'Оплатить').click();
    await app.expectPage('confirm');
    await button(app, 'Оплатить').click();
    await app.confirm();
    await expect(button(app, 'Привязать счет')).toBeVisible();
  });

  test('keeps its account in sight beside the status, and can be declined', async ({ app, bank }) => {
    await expect(app.view.getByText('Успешно!')).toBeInViewport();
    await expect(app.view.locator('app-products-slider')).toBeInViewport({ ratio: 1 });
    await button(app, 'Отмена').click();
    await app.expectPage('home');
    await expect.poll(() => bank.requests('rest/personal/sbp/link_pay/decline_link')).toHaveLength(1);
    expect(await bound(bank)).toEqual({ KINO: 3000 });
  });

  test('is taken under the name that the shop gives it', async ({ app, bank, page }) => {
    const payment = new Payment(page, app);
    await payment.next('Привязать счет');
    await expect(payment.field('Абонемент «Утренний»').getByRole('button')).toBeDisabled();
    await payment.fill(maximum, '2400');
    await expect(app.view.getByText('Счет списания Зарплатная')).toBeInViewport({ ratio: 1 });
    await payment.next('OK');
    await app.confirm();
    await expect(page.getByText('Привязка счета оформлена')).toBeVisible();
    expect(await bound(bank)).toEqual({ KINO: 3000, SPORT: 2400 });
  });
});

test('a link that came before the sign-in opens once, and becomes the form when the till is ready', async ({
  app,
  bank,
  page,
  phone,
}) => {
  await app.start();
  await phone.play('openLink', 'https://qr.sbp.example/SKORO');
  await app.enterPassword();
  await app.choosePin();
  await page.getByRole('button', { name: 'Пропустить' }).click();
  await app.expectPage('sbp-qr-payment');
  await expect(app.view.getByText('Оплата не активирована')).toBeVisible();
  await bank.fault({ path: lookUp, drop: 'before' });
  await button(app, 'Обновить').click();
  await app.answer('Ошибка сервера', 'ОК');
  await button(app, 'Обновить').click();
  await expect(app.view.getByText('Проверка 2')).toBeVisible();
  await button(app, 'Обновить').click();
  await expect(app.view.getByText('Кофейня «Три зерна»')).toBeVisible();
  await new Payment(page, app).type('250');
  await expect(button(app, 'Оплатить')).toBeEnabled();
  await phone.play('back');
  await app.expectPage('payments');
  await expect(page.locator('page-sbp-qr-payment')).toHaveCount(0);
  expect(await bank.requests(lookUp)).toHaveLength(4);
});

test('a link that is delivered twice makes one form; one that comes while the first page opens is not forgotten', async ({
  app,
  bank,
  page,
  phone,
}) => {
  const kofe = 'https://qr.sbp.example/KOFE';
  await page.clock.install();
  await app.signIn();
  await app.go('payments', undefined, 'root');
  const read = await app.hold(lookUp);
  await phone.play('openLink', kofe);
  await read.answered;
  await phone.play('openLink', kofe);
  await read.release();
  await app.expectPage('sbp-qr-payment');
  expect(await bank.requests(lookUp)).toHaveLength(1);
  // The cashier corrects the bill, and he taps the link once more.
  await phone.play('pause');
  await phone.play('openLink', kofe);
  await phone.play('resume');
  await expect.poll(() => bank.requests(lookUp)).toHaveLength(2);
  await app.expectPage('sbp-qr-payment');

  // He buys one more at the same till, while the app still shows the first payment.
  const payment = new Payment(page, app);
  await payment.type('250');
  await payment.next('Оплатить');
  await app.expectPage('confirm');
  await payment.next('Оплатить');
  await app.confirm();
  await expect(app.view.getByText('Успешно!')).toBeVisible();
  await phone.play('openLink', kofe);
  await phone.play('back');
  await app.expectPage('sbp-qr-payment');

  await page.clock.runFor(301_000);
  await phone.play('openLink', 'https://sbp.example/auth/login/me2mepull/accept/9000001');
  const request = await app.hold('rest/personal/document/byid');
  await app.enterPin();
  await request.answered;
  await phone.play('openLink', kofe);
  await request.release();
  await expect(page.locator('page-sbp-transfer-pull')).toBeAttached();
  await app.expectPage('sbp-qr-payment');
});

test('the link that was tapped last opens its order, also when the one before is still being read', async ({
  app,
  bank,
  page,
  phone,
}) => {
  const open = async (code: string, shop: string): Promise<void> => {
    await phone.play('openLink', `https://qr.sbp.example/${code}`);
    await expect(app.view).toContainText(shop);
  };
  await app.signIn();
  await open('KNIGI', 'Страница');
  await open('APTEKA', 'Подорожник');
  await open('KNIGI', 'Страница');

  await app.go('payments', undefined, 'root');
  const asked = page.waitForRequest(`**/${lookUp}`);
  await page.route(`**/${lookUp}`, () => undefined, { times: 1 });
  await phone.play('openLink', 'https://qr.sbp.example/KNIGI');
  await asked;
  await open('APTEKA', 'Подорожник');
  await button(app, 'Оплатить').click();
  await app.expectPage('confirm');

  // Two that wait for his PIN are read one after the other.
  await app.go('other', undefined, 'root');
  await button(app, 'Выход').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Подтвердить' }).click();
  await app.expectPage('pin');
  const before = (await bank.requests(lookUp)).length;
  await phone.play('openLink', 'https://sub.sbp.example/KNIGI');
  await phone.play('openLink', 'https://qr.sbp.example/APTEKA');
  await app.enterPin();
  await expect(app.view).toContainText('Подорожник');
  expect(await bank.requests(lookUp)).toHaveLength(before + 1);
  await phone.play('back');
  await app.expectPage('sbp-sub-create');
});

test('a link that the bank can’t read is told once; one that waits is not for the next customer', async ({
  app,
  bank,
  page,
  phone,
}) => {
  const lock = async (): Promise<void> => {
    await app.go('other', undefined, 'root');
    await app.view.getByRole('button', { name: 'Выход' }).click();
    await page.getByRole('alertdialog').getByRole('button', { name: 'Подтвердить' }).click();
    await expect(page.locator('page-other')).toHaveCount(0);
  };
  await app.signIn();
  await lock();
  await phone.play('openLink', 'https://qr.sbp.example/UNKNOWN');
  await app.enterPin();
  await app.answer('Нельзя оплатить по этому QR-коду', 'OK');
  await lock();
  await app.enterPin();
  await app.expectPage('home');

  await lock();
  await phone.play('openLink', 'https://qr.sbp.example/KOFE');
  await page.getByRole('button', { name: 'Выход' }).click();
  await app.enterPassword('second');
  await app.choosePin();
  await page.getByRole('button', { name: 'Пропустить' }).click();
  // The app has gone home, which shows the second customer the notice of his loan.
  await app.expectPage('rfcl/notification');
  await app.go('payments', undefined, 'root');
  await expect(app.view.getByText('Себе', { exact: true })).toBeVisible();
  expect(await bank.requests(lookUp)).toHaveLength(1);
});
