import type { Page } from '@playwright/test';
import { pinCode } from '../src/app/core/utils/words.ts';
import type { App } from './support/app.ts';
import type { Bank } from './support/bank.ts';
import { middleOf } from './support/finger.ts';
import { expect, test } from './support/test.ts';

const create = 'rest/personal/document/create/selffree';
const check = 'rest/personal/document/confirmation/check/v2';
const code = '246810';
const accepted = 'Предыдущая операция уже принята банком: Перевод себе, 150,00 ₽';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const prompt = (page: Page) => page.locator('ion-alert').filter({ hasText: 'Подтверждение' });
const success = (page: Page) => page.getByText('Документ отправлен!');

/** 150 ₽ from the salary card to the current account, up to the confirmation. */
async function fillIn(page: Page, app: App, corrAccId = '1011'): Promise<void> {
  await app.go('payment/selffree', { type: 'current', corrAccId });
  await page.getByText('Сумма платежа').click();
  await expect(page.locator('app-modal-payment-form').getByRole('textbox')).toBeFocused();
  await page.keyboard.type('150');
  await button(page, 'Применить').click();
  await expect(button(page, 'Оплатить')).toBeVisible();
}

/** Taps "Оплатить" and waits until the SMS has filled the prompt. */
async function order(page: Page): Promise<void> {
  await button(page, 'Оплатить').click();
  await expect(prompt(page).getByRole('textbox')).toHaveValue(code);
}

async function enter(page: Page, typed: string): Promise<void> {
  await prompt(page).getByRole('textbox').fill(typed);
  await button(page, 'OK').click();
}

/** The bank takes the code, its answer is lost, and for a while nothing can be read. */
async function loseAnswer(page: Page, app: App, bank: Bank): Promise<void> {
  await bank.fault({ path: check, drop: 'after' });
  await bank.fault({ path: 'rest/personal/document/byid', drop: 'before', times: 9 });
  await order(page);
  await enter(page, code);
  await app.answer('Возможно, операция уже выполняется', 'ОК');
}

/** The journey then moves the page's clock by hand: on a busy machine its taps would come too late. */
async function stopClock(page: Page): Promise<(ms: number) => Promise<void>> {
  const began = await page.evaluate(() => performance.now());
  const pass = (ms: number) => page.evaluate((now) => void (performance.now = () => now), began + ms);
  await pass(0);
  return pass;
}

/** What the bank holds: whether each transfer was executed, and what has left the card. */
async function told(bank: Bank, before: Record<string, number>) {
  const after = await bank.balances();
  const transfers = await bank.documents('doc_pay_selffree');
  return { executed: transfers.map(({ confirmed }) => confirmed), spent: before['1001'] - after['1001'] };
}

test.describe('a transfer', () => {
  let before: Record<string, number>;

  test.beforeEach(async ({ app, bank, page }) => {
    await bank.settings({ code });
    before = await bank.balances();
    await app.signIn();
    await fillIn(page, app);
  });

  const paidOnce = { executed: [true], spent: 150 };
  const notPaid = { executed: [false], spent: 0 };

  test('two quick taps, the back key in the middle and after it pay once', async ({ app, bank, page, phone }) => {
    await bank.fault({ path: create, delay: 800 });
    await button(page, 'Оплатить').dblclick();
    await phone.play('back');
    await enter(page, code);
    await expect(success(page)).toBeVisible();
    await phone.play('back');
    await button(page, 'Продолжить').dblclick();
    await app.expectPage('payments');
    expect(await told(bank, before)).toEqual(paidOnce);
  });

  test('a change of mind and a wrong code come back to the same document', async ({ bank, page }) => {
    await button(page, 'Оплатить').click();
    await button(page, 'Отмена').click();
    await expect(page.locator('ion-alert')).toHaveCount(0);
    await order(page);
    await enter(page, '000000');
    await expect(prompt(page).getByText('Осталось 2 попытки')).toBeVisible();
    await enter(page, code);
    await expect(success(page)).toBeVisible();
    expect(await told(bank, before)).toEqual(paidOnce);
  });

  test('a lost answer to the code is looked up at the bank', async ({ bank, page }) => {
    await bank.fault({ path: check, drop: 'after' });
    await order(page);
    await enter(page, code);
    await expect(success(page)).toBeVisible();
    expect(await told(bank, before)).toEqual(paidOnce);
  });

  test('when the bank stops answering the customer is told so, and the next tap finds the outcome', async ({
    app,
    bank,
    page,
  }) => {
    await loseAnswer(page, app, bank);
    await button(page, 'Оплатить').click();
    await expect(success(page)).toBeVisible();
    expect(await told(bank, before)).toEqual(paidOnce);
  });

  test('the answer is lost and the bank acts seconds later: it is paid once, whatever the customer does', async ({
    app,
    bank,
    page,
    phone,
  }) => {
    await bank.fault({ path: check, late: 3000 });
    await order(page);
    await enter(page, code);
    await expect(success(page)).toBeVisible();
    expect(await told(bank, before)).toEqual(paidOnce);

    await app.go('home', undefined, 'root');
    await fillIn(page, app);
    await bank.fault({ path: check, late: 12_000 });
    await order(page);
    await enter(page, code);
    await app.answer('Возможно, операция уже выполняется', 'ОК');
    await app.go('home', undefined, 'root');
    await expect.poll(async () => (await told(bank, before)).spent, { timeout: 20_000 }).toBe(300);
    await phone.play('pause');
    await phone.play('resume');
    await app.view.getByText('Карты').click();
    await expect(app.view.getByText('84 020,17'), 'home shows what the bank has done meanwhile').toBeVisible();
    await fillIn(page, app);
    await button(page, 'Оплатить').click();
    await app.answer(accepted, 'Отмена');
    await expect(success(page)).toBeHidden();
    expect(await told(bank, before)).toEqual({ executed: [true, true], spent: 300 });
  });

  test('a lost answer outlives a restart: the customer decides about the next transfer, once', async ({
    app,
    bank,
    page,
  }) => {
    await loseAnswer(page, app, bank);
    await bank.mend();
    await app.restart();
    await app.enterPin();
    await app.expectPage('home');
    await fillIn(page, app);
    await button(page, 'Оплатить').click();
    await app.answer(accepted, 'Отмена');
    expect(await told(bank, before)).toEqual(paidOnce);

    await button(page, 'Оплатить').click();
    await app.answer(accepted, 'Отправить');
    await app.confirm();
    await expect(success(page)).toBeVisible();
    expect(await told(bank, before)).toEqual({ executed: [true, true], spent: 300 });

    await app.go('home', undefined, 'root');
    await fillIn(page, app);
    await order(page);
  });

  test('a success that came while the app was out of view, and then closed, is told before the next transfer', async ({
    app,
    page,
    phone,
  }) => {
    const checked = await app.hold(check);
    await order(page);
    await enter(page, code);
    await checked.answered;
    await phone.play('pause');
    await checked.release();
    await expect(success(page)).toBeVisible();
    await app.restart();
    await app.enterPin();
    await app.expectPage('home');
    await fillIn(page, app);
    await button(page, 'Оплатить').click();
    await app.answer(accepted, 'Отмена');
  });

  test('a lost answer outlives exhausted attempts, and the next customer knows nothing of it', async ({
    app,
    bank,
    page,
  }) => {
    test.slow();
    const exhaustAndSignIn = async (login: string): Promise<void> => {
      await enter(page, '000000');
      await app.answer('Вы заблокированы', 'ОК');
      await app.expectPage('login');
      // A screen whose answer comes late.
      await app.go('home', undefined, 'root');
      await app.enterPassword(login);
      await app.choosePin();
      await button(page, 'Пропустить').click();
    };
    await bank.settings({ attempts: 1 });
    await loseAnswer(page, app, bank);
    await bank.mend();
    // A card's PIN costs nothing, and is never held up by the question.
    await app.go('product', { id: '1001' }, 'root');
    await button(page, `Изменить ${pinCode}`).click();
    await app.enterPin('1234');
    await button(page, 'Подтвердить').click();
    await exhaustAndSignIn('second');

    await app.expectPage('rfcl/notification');
    await app.go('home', undefined, 'root');
    await fillIn(
      page,
      app,
      (await bank.customer('second')).products.find(({ productType }) => productType === 'account')!.id,
    );
    await order(page);
    await exhaustAndSignIn('demo');

    await app.expectPage('home');
    await fillIn(page, app);
    await button(page, 'Оплатить').click();
    await app.answer(accepted, 'Отмена');
    // The second document is the other customer's.
    expect(await told(bank, before)).toEqual({ executed: [true, false], spent: 150 });
  });

  test('further taps on "OK" do not land on "Повторить"', async ({ app, page }) => {
    await order(page);
    const pass = await stopClock(page);
    const { x, y } = await middleOf(button(page, 'OK'));
    await page.touchscreen.tap(x, y);
    await expect(success(page)).toBeVisible();
    await expect(prompt(page)).toHaveCount(0);
    await pass(400);
    await page.touchscreen.tap(x, y);
    // At first the whole result takes no taps, then only the place of "OK".
    await expect(page.locator('ion-app.taps-blocked')).toHaveCount(0);
    for (const ms of [800, 1550]) {
      await pass(ms);
      await page.touchscreen.tap(x, y);
    }
    await button(page, 'Продолжить').click();
    await app.expectPage('payments');
  });

  test('taps meant for "Далее" do not pay', async ({ app, page, phone }) => {
    await phone.play('back');
    await app.expectPage('payment/selffree');
    await expect(page.locator('app-payment-details')).toHaveCount(0);
    const pass = await stopClock(page);
    await button(page, 'Далее').click();
    const { x, y } = await middleOf(button(page, 'Оплатить'));
    for (const ms of [150, 350, 550, 750]) {
      await pass(ms);
      await page.touchscreen.tap(x, y);
    }
    // A prompt would cover the button.
    await order(page);
  });

  test('what a link asks for waits until the customer has left the result', async ({ app, page, phone }) => {
    const created = await app.hold(create);
    await button(page, 'Оплатить').click();
    await created.answered;
    await phone.play('openLink', 'https://sbp.example/auth/login/me2mepull/accept/9000001');
    await created.release();
    await app.confirm();
    await expect(success(page)).toBeVisible();
    await button(page, 'Продолжить').click();
    await app.expectPage('payment/sbp-transfer-pull');
  });

  test('a link covers no order that was begun while the notices were closing for it', async ({ app, page, phone }) => {
    await page.evaluate(() =>
      document.addEventListener('ionToastWillPresent', ({ target }) => Object.assign(target!, { duration: 0 })),
    );
    await app.go('product/card-pin-change', { product: { id: '1001' } });
    await button(page, '1').click();
    await button(page, 'Подтвердить').click();
    await expect(page.locator('ion-toast')).toBeVisible();
    await phone.play('back');
    await app.expectPage('payment/confirm');
    await page.evaluate(() => {
      const pay = document.querySelector<HTMLElement>('app-payment-details app-button button')!;
      document.addEventListener('ionToastWillDismiss', () => pay.click(), { once: true });
    });
    await phone.play('openLink', 'https://sbp.example/agreement');
    await app.confirm();
    await expect(success(page)).toBeVisible();
    await button(page, 'Продолжить').click();
    await app.expectPage('other/sbp-agreement');
  });

  test('a request for money that was slow to load covers no order begun meanwhile', async ({ app, page, phone }) => {
    const document = await app.hold('rest/personal/document/byid');
    await phone.play('openLink', 'https://sbp.example/auth/login/me2mepull/accept/9000001');
    await document.answered;
    // The key ends the wait, and the customer goes on with what he was about.
    await phone.play('back');
    await app.expectPage('payment/selffree');
    await button(page, 'Далее').click();
    await order(page);
    await document.release();
    await enter(page, code);
    await expect(success(page)).toBeVisible();
    await button(page, 'Продолжить').click();
    await app.expectPage('payment/sbp-transfer-pull');
  });

  test('"Продолжить" leads on without a network, too', async ({ app, page, phone }) => {
    await order(page);
    await enter(page, code);
    await expect(success(page)).toBeVisible();
    await page.route('**/api/**', (request) => request.abort());
    await phone.play('offline');
    await app.answer('Нет подключения к интернету', 'Закрыть');
    await button(page, 'Продолжить').click();
    await app.expectPage('payments');
    await expect(app.view.getByText('Людям в рублях')).toBeVisible();
    await expect(page.locator('ion-alert')).toHaveCount(0);
  });

  test('a refusal to create the document is shown, and the next tap creates it', async ({ bank, page }) => {
    await bank.fault({ path: create, status: 400, body: { errorCode: 1, errorText: 'Операционный день закрыт' } });
    await button(page, 'Оплатить').click();
    await expect(page.locator('ion-alert').getByText('Операционный день закрыт')).toBeVisible();
    await button(page, 'ОК').click();
    expect(await told(bank, before)).toEqual({ executed: [], spent: 0 });
    await order(page);
    await enter(page, code);
    await expect(success(page)).toBeVisible();
    expect(await told(bank, before)).toEqual(paidOnce);
  });

  test('the last wrong code signs the customer out', async ({ app, bank, page }) => {
    await bank.settings({ attempts: 1 });
    await order(page);
    await enter(page, '000000');
    await expect(page.getByText('Вы заблокированы')).toBeVisible();
    await button(page, 'ОК').click();
    await app.expectPage('login');
    expect(await told(bank, before)).toEqual(notPaid);
  });

  test('is saved as a favourite, e-mailed and repeated', async ({ app, bank, page, phone }) => {
    await order(page);
    await enter(page, code);

    // A window that closes is still there for a moment when the next one opens.
    const mail = page.locator('ion-alert', { hasText: 'Отправить на почту' });
    await button(page, 'Отправить').click();
    await mail.getByRole('textbox').fill('без собаки');
    await mail.getByRole('button', { name: 'ОК' }).click();
    await expect(mail.getByRole('textbox')).toBeFocused();
    await expect(mail.getByRole('textbox')).toHaveAttribute('aria-invalid', 'true');
    await mail.getByRole('textbox').fill('me@mail.example');
    await mail.getByRole('button', { name: 'ОК' }).click();
    await expect(button(page, 'Отправлен')).toBeVisible();

    const favourite = page.locator('ion-alert', { hasText: 'Сохранить в избранное' });
    await button(page, 'В избранное').click();
    await expect(favourite.getByRole('textbox')).toHaveValue('На счёт');
    await favourite.getByRole('textbox').fill('На отпуск');
    await favourite.getByRole('button', { name: 'ОК' }).dblclick();
    await expect(page.getByText('Шаблон "На отпуск" сохранён!')).toBeVisible();
    await expect(success(page)).toBeHidden();
    await phone.play('back');
    await expect(button(page, 'В избранном')).toBeVisible();
    expect(await bank.requests('rest/personal/template/create_by_id')).toHaveLength(1);
    // A paid page is left by its buttons only.
    await phone.play('back');
    await expect(success(page)).toBeVisible();

    await button(page, 'Повторить').dblclick();
    await app.expectPage('payment/selffree');
    await expect(app.view.getByRole('button', { name: 'Сумма платежа: 150' })).toBeVisible();
    await expect(app.view.getByText('84 170,17 ₽').first()).toBeVisible();
    expect(await told(bank, before)).toEqual(paidOnce);

    await app.go('home', undefined, 'root');
    await app.view.getByRole('button', { name: 'На отпуск', exact: true }).click();
    await app.expectPage('selffree');
    await expect(app.view.getByRole('button', { name: 'Сумма платежа: 150' })).toBeVisible();
  });
});

test('the lock falls over an order that is on its way, and nothing asks for its code', async ({ app, bank, page }) => {
  await page.clock.install();
  const before = await bank.balances();
  await app.signIn();
  await fillIn(page, app);
  const created = await app.hold(create);
  await button(page, 'Оплатить').click();
  await created.answered;
  await page.clock.runFor(301_000);
  await app.expectPage('pin');
  await created.release();
  await page.clock.runFor(2000);
  expect(await bank.requests('rest/personal/document/confirmation')).toEqual([]);
  await expect(page.locator('ion-alert')).toHaveCount(0);
  expect(await told(bank, before)).toEqual({ executed: [false], spent: 0 });
});

test.describe('while pages slide', () => {
  test.use({ motion: true });

  test('a payment that fails while the lock falls says nothing over the PIN page', async ({ app, bank, page }) => {
    await page.clock.install();
    await app.signIn();
    await fillIn(page, app);
    await bank.fault({ path: create, status: 500 });
    const failure = await app.hold(create);
    await button(page, 'Оплатить').click();
    await failure.answered;
    await page.clock.pauseAt(Date.now() + 299_000);
    // With the clock at rest the old page stays for a while beside the new one.
    await expect(async () => {
      await page.clock.runFor(50);
      expect(page.url()).toContain('/pin');
    }).toPass({ intervals: [10] });
    await failure.release();
    await page.clock.resume();
    await app.enterPin();
    await app.expectPage('home');
    await expect(page.locator('ion-alert')).toHaveCount(0);
  });
});

test('a fast payment is given up only on purpose, and its page is over once it is paid', async ({
  app,
  bank,
  page,
  phone,
}) => {
  await bank.settings({ code });
  await app.signIn();
  await fillIn(page, app);
  await order(page);
  await button(page, 'Отмена').click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  const [{ id }] = await bank.documents('doc_pay_selffree');
  const state = { type: 'sbp', documentID: id, customRedirect: 'sbp-details' };
  await app.go('confirm', state, 'root');
  await expect(page.locator('page-confirm-payment app-sbp-logo')).toBeVisible();
  await expect(page.locator('page-confirm-payment')).toHaveCount(1);
  for (const step of [() => phone.play('back'), () => page.goBack(), () => button(page, 'Назад').click()]) {
    await step();
    await app.answer('Вы уверены, что хотите отменить выполнение операции?', 'Нет');
    await app.expectPage('confirm');
  }
  await order(page);
  await enter(page, code);
  await app.expectPage('sbp-details');
  await expect(button(page, 'Оплатить')).toBeHidden();
  // In its first second the result hears no back key; the bank is asked about it after two.
  const reads = async () => (await bank.requests('rest/personal/document/byid')).length;
  await expect.poll(reads).toBeGreaterThan(await reads());
  await phone.play('back');
  await app.expectPage('payments');
  await expect(page.locator('page-confirm-payment')).toHaveCount(0);
  expect(await bank.documents('doc_pay_selffree')).toHaveLength(1);

  await app.go('confirm', state);
  await page.getByRole('button', { name: 'Назад' }).click();
  await button(page, 'Да').click();
  await app.expectPage('payments');
});
