import type { Page } from '@playwright/test';
import { finger } from './support/finger.ts';
import { expect, test } from './support/test.ts';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const [salary, savings, current] = ['1001', '1010', '1011'];
const northern = 'АО «Северный Причал Банк»';

test('a customer joins fast payments and asks another bank for his money, which it refuses', async ({
  app,
  bank,
  page,
  phone,
}) => {
  // A maximum of 0 is none.
  await bank.settings({ 'SBP/TRANSFER_BY_PHONE': '0', 'AMOUNT/MAX_VALUE': '0' });
  const before = await bank.balances('second');
  await app.signIn('second');
  // The second customer is first shown the notice of his loan.
  await app.expectPage('rfcl/notification');
  await app.go('payments', undefined, 'root');
  await app.view.getByText('Система быстрых платежей').click();
  await expect(app.view.getByText('По номеру телефона')).toBeHidden();
  const accounts = 'rest/personal/sbp/doc_sbp_request_pull/info/products';
  await bank.fault({ path: accounts, status: 400, body: { errorText: 'Счета недоступны' }, times: 4 });
  const failure = await app.hold(accounts);
  await app.view.getByText('Пополнить из другого банка').click();
  await failure.answered;
  await phone.play('back');
  await app.expectPage('payment/transfer-sbp');
  await failure.release();
  await expect.poll(async () => (await bank.requests(accounts)).filter(({ signed }) => signed).length).toBe(2);
  await app.view.getByText('Пополнить из другого банка').click();
  await app.answer('Счета недоступны', 'ОК');
  await app.expectPage('payment/sbp-pull');

  const editor = page.locator('app-modal-payment-form');
  await app.view.getByText('Из банка').click();
  await editor.getByRole('textbox').fill('причал');
  await editor.getByRole('button', { name: northern }).click();
  await editor.getByRole('button', { name: 'Продолжить' }).click();
  await expect(editor).toContainText('2 из 3');
  await editor.getByRole('textbox').fill('1500,5');
  await editor.getByRole('button', { name: 'Применить' }).click();
  await expect(editor).toBeHidden();
  await expect(button(page, 'Продолжить')).toBeDisabled();

  await app.tick('Включить переводы через СБП');
  await app.confirm();
  await expect(button(page, 'Продолжить')).toBeEnabled();
  await bank.settings({ 'SBP/OUTCOME': 'decline' });
  await button(page, 'Продолжить').click();
  await app.confirm();
  await app.expectPage('sbp-details');
  await expect(app.view.getByRole('status')).toHaveText(/Отказано.*1\s500,50\s₽.*АО «Северный Причал Банк»/s);
  await phone.play('back');
  await app.expectPage('payments');
  expect(await bank.balances('second')).toEqual(before);
  expect((await bank.documents('doc_sbp_request_pull')).map(({ confirmed }) => confirmed)).toEqual([true]);
});

test('another bank’s request is paid from the account that the customer chooses, and need not ask again', async ({
  app,
  bank,
  page,
  phone,
}) => {
  const before = await bank.balances();
  await app.signIn();
  await phone.play('openLink', 'https://sbp.example/auth/login/me2mepull/accept/9000001');
  await app.expectPage('payment/sbp-transfer-pull');
  await expect(app.view.getByText('7710')).toBeInViewport({ ratio: 1 });
  // The card before is pulled in at the edge, where a swipe leads back elsewhere, and would refuse the request.
  const accounts = app.view.getByRole('group');
  const hand = await finger(page);
  await hand.down(accounts, 8);
  await hand.move(220, 0);
  await hand.up();
  await expect(accounts.getByRole('status')).toContainText('6604');
  for (const next of ['7710', '5526']) {
    await accounts.press('ArrowRight');
    await expect(accounts.getByRole('status')).toContainText(next);
  }
  await button(page, 'Перевести').click();
  // What comes next can't load: an alert would seem to speak of the transfer.
  for (const part of ['doc_sbp_set_pull_banks/info/banks', 'connect_agree/check'])
    await bank.fault({ path: `rest/personal/sbp/${part}`, drop: 'before', times: 9 });
  await app.confirm();

  await app.expectPage('other/sbp-set-pull-banks');
  await expect(button(page, 'Повторить')).toBeVisible();
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  await bank.mend();
  await button(page, 'Повторить').click();
  await expect(app.view.getByText('Переводить без подтверждения?')).toBeVisible();
  const after = await bank.balances();
  expect([before[savings] - after[savings], before[current] - after[current]]).toEqual([0, 2500]);
  await button(page, 'Подтвердить').click();
  await expect(page.getByRole('alertdialog')).toContainText('Переводы без подтверждения');
  await app.confirm();
  await expect(page.getByText('Список обновлен')).toBeVisible();
  await button(page, 'Закрыть').click();
  await app.expectPage('home');
  await expect(page.locator('page-sbp-set-pull-banks')).toHaveCount(0);

  await app.go('other/sbp-set-pull-banks');
  await expect(app.view.getByText('ООО «Банк Онежских ремёсел»')).toBeVisible();
  await expect(button(page, 'Подтвердить')).toBeDisabled();
  await button(page, 'Убрать: ООО «Банк Онежских ремёсел»').click();
  await expect(button(page, 'Подтвердить')).toBeEnabled();
});

for (const isPaid of [true, false])
  test(`the back key refuses no request that is ${isPaid ? 'paid' : 'refused already'} while the next page loads`, async ({
    app,
    bank,
    page,
    phone,
  }) => {
    await app.signIn();
    await phone.play('openLink', 'https://sbp.example/auth/login/me2mepull/accept/9000001');
    await app.expectPage('payment/sbp-transfer-pull');
    if (isPaid) {
      await button(page, 'Перевести').click();
      await expect(page.locator('ion-alert input')).toBeVisible();
    } else {
      await expect(button(page, 'Отменить')).toBeEnabled();
    }
    const scripts = Promise.withResolvers<void>();
    await page.route(/\.js$/, (route) => scripts.promise.then(() => route.continue()));
    const opening = page.waitForRequest(/\.js$/);
    await (isPaid ? app.confirm() : button(page, 'Отменить').click());
    await opening;
    await expect(async () => {
      await phone.play('back');
      await expect(page).toHaveURL(/home$/, { timeout: 300 });
    }).toPass();
    scripts.resolve();
    if (isPaid) await app.answer('Документ отправлен!', 'ОК');
    await app.expectPage('home');
    const refusals = await bank.requests('rest/personal/sbp/doc_sbp_transfer_pull/9000001/cancel');
    expect(refusals).toHaveLength(isPaid ? 0 : 1);
  });

for (const isPaid of [true, false])
  test(`a step back from a request that could not load ${isPaid ? 'leaves it, if it may be paid' : 'refuses it'}`, async ({
    app,
    bank,
    page,
    phone,
  }) => {
    const open = () => phone.play('openLink', 'https://sbp.example/auth/login/me2mepull/accept/9000011');
    await app.signIn();
    if (isPaid) {
      await open();
      await bank.fault({ path: 'rest/personal/document/confirmation/check', late: 60_000 });
      await button(page, 'Перевести').click();
      await app.confirm();
      await app.answer('Возможно, операция уже выполняется', 'ОК');
      await phone.play('back');
      await app.expectPage('home');
    }
    await bank.fault({ path: 'rest/personal/sbp/doc_sbp_transfer_pull/info', drop: 'before', times: 2 });
    await open();
    await app.answer('Ошибка сервера', 'ОК');
    await phone.play('back');
    await app.expectPage(isPaid ? 'home' : 'other/sbp-set-pull-banks');
    const refusals = await bank.requests('rest/personal/sbp/doc_sbp_transfer_pull/9000011/cancel');
    expect(refusals).toHaveLength(isPaid ? 0 : 1);
  });

test('a request is told as sent when the network goes right after the bank’s answer', async ({ app, page, phone }) => {
  await app.signIn();
  await phone.play('openLink', 'https://sbp.example/auth/login/me2mepull/accept/9000001');
  await app.expectPage('payment/sbp-transfer-pull');
  const answer = await app.hold('rest/personal/document/confirmation/check');
  await button(page, 'Перевести').click();
  await app.confirm();
  await answer.answered;
  await phone.play('offline');
  await app.answer('Нет подключения к интернету', 'Закрыть');
  // Without a network the page can't be asked whether it has read the answer.
  await answer.release().catch(() => undefined);
  await app.answer('Документ отправлен!', 'ОК');
  await app.expectPage('home');
});

test('where the bank has no transfers without confirmation, a paid request leads home', async ({
  app,
  bank,
  page,
  phone,
}) => {
  await bank.settings({ 'SBP/SET_PULL_BANKS': '0' });
  await app.signIn();
  await phone.play('openLink', 'https://sbp.example/auth/login/me2mepull/accept/9000001');
  await button(page, 'Перевести').click();
  await app.confirm();
  await app.answer('Документ отправлен!', 'ОК');
  await app.expectPage('home');
});

test('a request whose account is settled keeps it; one that was answered elsewhere lets the customer go', async ({
  app,
  bank,
  page,
  phone,
}) => {
  const before = await bank.balances();
  await app.signIn();
  await app.go('home', undefined, 'root');
  // The bank offers no account to choose, and at first doesn't tell whether the customer has joined.
  await bank.fault({ path: 'rest/personal/sbp/doc_sbp_transfer_pull/info/products', body: {} });
  await bank.fault({ path: 'rest/personal/sbp/connect_agree/check', drop: 'before', times: 9 });
  await phone.play('openLink', 'https://sbp.example/auth/login/me2mepull/accept/9000011');
  await app.expectPage('payment/sbp-transfer-pull');
  await app.answer('Ошибка сервера', 'ОК');
  await bank.mend();
  await button(page, 'Повторить').click();
  await expect(button(page, 'Перевести')).toBeEnabled();
  await expect(app.view.getByText('7710')).toBeInViewport({ ratio: 1 });
  await expect(app.view.getByRole('group')).not.toHaveAttribute('tabindex');

  await bank.fault({
    path: 'rest/personal/sbp/doc_sbp_transfer_pull',
    status: 400,
    body: { errorText: 'Уже обработан' },
  });
  await button(page, 'Отменить').click();
  await app.answer('Уже обработан', 'ОК');
  await app.expectPage('payment/sbp-transfer-pull');
  await bank.fault({
    path: 'rest/personal/sbp/doc_sbp_transfer_pull',
    status: 400,
    body: { errorText: 'Уже обработан' },
  });
  await phone.play('back');
  await app.answer('Уже обработан', 'ОК');
  await app.expectPage('home');
  expect((await bank.balances())[salary]).toBe(before[salary]);
});

test('a request that names no account of the customer can’t be paid, only refused', async ({ app, bank, page }) => {
  await app.signIn();
  await bank.fault({ path: 'rest/personal/sbp/doc_sbp_transfer_pull/info/products', body: {} });
  const doc = { id: '9000001', status: 'wait_confirm', accId: '404', amount: '2500', commissionAmount: '0' };
  await app.go('payment/sbp-transfer-pull', { doc });
  await expect(app.view.getByText('Счет списания не найден')).toBeVisible();
  await expect(app.view.getByText('2 500,00 ₽')).toBeVisible();
  await expect(button(page, 'Перевести')).toBeDisabled();
  await button(page, 'Отменить').click();
  await app.expectPage('other/sbp-set-pull-banks');
});
