import type { Locator, Page } from '@playwright/test';
import { type App, PIN } from './support/app.ts';
import { finger } from './support/finger.ts';
import { expect, test } from './support/test.ts';

const clientInfo = 'rest/personal/client_info';

/** The finger is still on the last key when something opens below it, is lifted then, and taps there once more. */
async function enterSlowly(page: Page, app: App, pin: string, opens: Locator): Promise<void> {
  await app.enterPin(pin.slice(0, -1));
  const hand = await finger(page);
  await hand.down(page.locator('app-pin-keyboard').getByRole('button', { name: pin.slice(-1), exact: true }));
  await expect(opens).toBeVisible();
  await hand.up();
  await hand.down();
  await hand.up();
}

test('a customer chooses his PIN, also when the bank falters in the middle', async ({ page, app, bank, phone }) => {
  await page.goto('/');
  await page.getByRole('button', { name: 'Выйти' }).click();
  await app.answer('Мы заботимся о вашей безопасности', 'Принять');
  await app.enterPassword();

  await enterSlowly(page, app, '4321', page.getByRole('alertdialog'));
  await app.answer('Простой ПИН-код', 'ОК');
  await app.enterPin('2749');
  await expect(page.getByText('Подтвердите введенный код')).toBeVisible();
  await enterSlowly(page, app, '2748', page.getByRole('alertdialog'));
  await app.answer('ПИН-коды не совпадают', 'ОК');

  await app.choosePin();
  await expect(page.getByText('Подключите авторизацию по Touch ID,')).toBeVisible();
  await bank.fault({ path: clientInfo, status: 502 });
  await page.getByRole('button', { name: 'Пропустить' }).click();
  await app.answer('Ошибка подключения к серверу.', 'OK');
  await app.choosePin();
  const signedIn = async () => (await bank.requests(clientInfo)).filter(({ signed }) => signed).length;
  const before = await signedIn();
  // He taps until the guide comes.
  await page.getByRole('button', { name: 'Пропустить' }).evaluate(async (button: HTMLElement) => {
    for (; button.isConnected; await new Promise(requestAnimationFrame)) button.click();
  });
  await page.locator('app-guide-page').getByRole('button', { name: 'Далее' }).press('Enter');
  await expect(page.locator('app-guide-page').getByRole('status')).toContainText('Платежи и переводы');
  await phone.play('offline');
  await phone.play('online');
  await expect(page.getByText('Доступ к интернету восстановлен')).toBeVisible();
  // The key is not for the guide below the alert.
  await phone.play('back');
  await app.answer('Доступ к интернету восстановлен', 'Ок');
  await app.skipGuide();
  expect(await signedIn()).toBe(before + 1);
});

test('a returning customer gets in by PIN, after a wrong one and failures of the bank', async ({ page, app, bank }) => {
  const signedAttempts = async () => (await bank.requests(clientInfo)).filter(({ signed }) => signed).length;
  await app.signIn();
  await bank.fault({ path: 'rest/public/system-info', status: 500, times: 9 });
  // The phone can't read its store for a moment.
  await page.addInitScript(() => {
    const read = Storage.prototype.getItem;
    let failures = 3;
    Storage.prototype.getItem = function (key) {
      if (key === '_myDb/pinLength' && failures-- > 0) throw new Error('busy');
      return read.call(this, key);
    };
    // One digit too many comes just before each alert.
    const press = () => document.querySelector<HTMLElement>('app-pin-keyboard button')!.click();
    document.addEventListener('ionAlertWillPresent', press, { capture: true });
  });
  await app.restart();
  await app.answer('Не удалось прочитать данные, сохранённые на телефоне.', 'Ок');
  await expect(page.getByText('Александра Константинопольская')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Введите код доступа' })).toBeFocused();

  const before = await signedAttempts();
  await app.enterPin('2748');
  await app.answer('Неправильный ПИН-код', 'Ок');
  expect(await signedAttempts()).toBe(before + 1);
  await expect(page.getByRole('img', { name: 'Введено цифр: 0' })).toBeVisible();

  await bank.fault({ path: clientInfo, status: 502 });
  await app.enterPin();
  await app.answer('Ошибка подключения к серверу.', 'OK');
  await bank.fault({ path: clientInfo, status: 500, body: { errorText: 'Технические работы до 06:00' } });
  await app.enterPin();
  await app.answer('Технические работы до 06:00', 'OK');
  await bank.fault({ path: clientInfo, status: 401, body: { errorCode: 1005, errorText: 'Вход закрыт до 12:30' } });
  await app.enterPin();
  await app.answer('Вход закрыт до 12:30', 'Ок');
  // With a keyboard, and the phone on its side.
  await page.setViewportSize({ width: 640, height: 360 });
  for (const key of ['0', 'Стереть']) {
    const place = page.locator('app-pin-keyboard').getByRole('button', { name: key, exact: true });
    await expect(place).toBeInViewport({ ratio: 1 });
  }
  await page.keyboard.type(PIN);
  await app.expectPage('home');
});

test('an answer to the PIN opens nothing once the phone was left alone', async ({ page, app, phone }) => {
  await page.clock.install();
  await app.signIn();
  await app.restart();
  await expect(page.locator('app-pin-dots i')).toHaveCount(4);
  const held = await app.hold(clientInfo);
  await app.enterPin();
  await held.answered;
  await phone.play('pause');
  await page.clock.runFor(301_000);
  await phone.play('resume');
  await held.release();
  await page.clock.runFor(3000);
  await app.expectPage('pin');
  await app.enterPin();
  await page.clock.runFor(1000);
  await app.expectPage('home');
});

test('the bank has ended his session: he may take his time with his PIN', async ({ page, app, bank }) => {
  await page.clock.install();
  await app.signIn();
  await bank.fault({ path: 'rest/personal/product?', status: 401, body: 'No auth info provided', times: 2 });
  await page.locator('page-home ion-refresher').dispatchEvent('ionRefresh');
  await app.expectPage('pin');
  await page.clock.runFor(301_000);
  await app.enterPin();
  await app.expectPage('home');
});

test('after the enrolled fingerprints change, biometric sign-in needs the PIN and consent', async ({
  page,
  app,
  phone,
}) => {
  await app.start();
  await app.enterPassword();
  await app.choosePin('2740');
  await page.getByRole('button', { name: 'Подключить' }).click();
  await app.skipGuide();

  await phone.play('biometrics', { changed: true });
  await app.restart();
  await app.answer('Используемый отпечаток был изменён или удалён.', 'OK');
  // "Пропустить" takes the place of the last key.
  await enterSlowly(page, app, '2740', page.getByRole('button', { name: 'Пропустить' }));
  await page.getByRole('button', { name: 'Подключить' }).click();
  await app.expectPage('home');

  await app.restart();
  await app.expectPage('home');

  // A PIN that the bank refuses is tried once, not at every start.
  await page.evaluate(() => localStorage.setItem('phone.underFinger', '8365'));
  await app.restart();
  await app.answer('Неправильный ПИН-код', 'Ок');
  await app.restart();
  await app.enterPin('2740');
  await app.expectPage('home');
});

test('after too many wrong PINs the phone is unknown', async ({ page, app }) => {
  await app.signIn();
  await app.restart();
  for (let wrong = 0; wrong < 2; wrong++) {
    await app.enterPin('2748');
    await app.answer('Неправильный ПИН-код', 'Ок');
  }
  await app.enterPin('2748');
  await app.answer('Вы исчерпали количество попыток ввода ПИН-кода', 'Ок');
  await app.expectPage('login');

  await app.restart();
  await expect(page.getByRole('textbox', { name: 'Логин' })).toHaveValue('');
});

test('whatever became of a change of the PIN, one of the two opens the app', async ({ page, app, bank }) => {
  const confirm = 'rest/personal/pin/confirm/v3';
  const change = async () => {
    for (const title of ['новый код', 'Подтвердите']) {
      await expect(page.locator('ion-modal')).toContainText(title);
      await app.enterPin('8365');
    }
    await expect(page.locator('ion-alert').getByRole('textbox')).toHaveValue(/^\d{6}$/);
    await page.getByRole('button', { name: 'Подтвердить' }).click();
  };
  await app.signIn();
  await app.go('other/settings');
  await page.getByText('Сменить код доступа').click();
  await bank.fault({ path: confirm, drop: 'before' });
  await change();
  await app.answer('Код доступа не изменён. Действует прежний.', 'Ок');

  // The bank changes it, and then nobody hears of it until the app is opened again.
  await bank.fault({ path: confirm, drop: 'after' });
  await bank.fault({ path: clientInfo, drop: 'before', times: 9 });
  await change();
  await app.answer('Если прежний код доступа не подойдёт, введите новый.', 'Ок');
  await bank.mend();
  await app.restart();
  await app.enterPin();
  await app.answer('Неправильный ПИН-код', 'Ок');
  await app.enterPin('8365');
  await app.expectPage('home');
  await app.restart();
  await app.enterPin('8365');
  await app.expectPage('home');
});

test('wrong passwords bring a captcha, then block the sign-in for a while', async ({ page, app, bank }) => {
  await bank.settings({ captcha: '12345' });
  await page.route('**/rest/public/captcha/**', (route) => route.abort(), { times: 1 });
  await app.start();
  await bank.fault({ path: 'rest/personal/client_info', status: 503 });
  await app.enterPassword();
  await app.answer('Ошибка подключения к серверу', 'OK');
  await expect(app.view).toBeFocused();
  for (let wrong = 0; wrong < 2; wrong++) {
    await app.enterPassword('demo', 'wrong');
    await app.answer('Неправильный логин или пароль', 'Ок');
  }
  await expect(page.getByText('Картинка не загрузилась')).toBeVisible();
  await page.getByRole('button', { name: 'Обновить картинку' }).click();
  await expect(page.getByAltText('Captcha')).toBeVisible();
  const answer = page.getByRole('textbox', { name: 'Введите код с картинки' });
  await answer.fill('1234ж');
  await app.enterPassword('demo', 'wrong');
  await app.answer('Ошибка подключения к серверу', 'OK');
  await answer.fill('00000');
  await app.enterPassword('demo', 'wrong');
  await app.answer('Неверный код с картинки', 'Ок');

  await page.getByRole('textbox', { name: 'Логин' }).fill('demo');
  await page.getByRole('textbox', { name: 'Пароль' }).fill('wrong');
  const picture = await page.getByAltText('Captcha').getAttribute('src');
  await page.getByRole('button', { name: 'Обновить картинку' }).click();
  await expect(page.getByAltText('Captcha')).not.toHaveAttribute('src', picture!);

  for (let wrong = 0; wrong < 2; wrong++) {
    await answer.fill('12345');
    await app.enterPassword('demo', 'wrong');
    await app.answer(wrong ? 'Вы заблокированы до: ' : 'Неправильный логин или пароль', 'Ок');
  }
});

test('an expired password is changed on the way to the PIN', async ({ page, app, bank }) => {
  await bank.settings({ passwordExpired: true });
  await app.start();
  await app.enterPassword();
  await expect(page.getByText('Пароль устарел!')).toBeVisible();

  const fresh = page.getByRole('textbox', { name: 'Новый пароль' });
  const repeat = page.getByRole('textbox', { name: 'Повторите пароль' });
  await fresh.fill('Demo2026!');
  await expect(page.getByText('Пароль уже использовался ранее')).toBeVisible();
  await fresh.fill('Zarya2027');
  await repeat.fill('Zarya2027 ');
  await page.getByRole('button', { name: 'Сменить пароль' }).click();
  await expect(page.getByText('Пароли не совпадают')).toBeVisible();
  await repeat.fill('Zarya2028');
  await page.getByRole('button', { name: 'Сменить пароль' }).click();
  await fresh.fill('Zarya2028');
  await expect(page.getByText('Пароли не совпадают')).toBeHidden();
  // The bank changes the password, and its answer is lost.
  await bank.fault({ path: 'rest/personal/userlogindata', drop: 'after' });
  await repeat.press('Shift+Enter');
  await expect(page.getByText('Пароль успешно изменен!')).toBeVisible();
  // Meanwhile he has changed it once more, on another phone.
  const body = { errorCode: 1010, errorText: 'Неправильный логин или пароль' };
  await bank.fault({ path: 'rest/personal/pin/confirm', status: 401, body });
  await app.choosePin();
  await app.answer(body.errorText, 'Ок');
  await app.enterPassword('demo', 'Zarya2028');
  await app.choosePin();
  await expect(page.getByRole('button', { name: 'Пропустить' })).toBeVisible();
});

test('a link waits for the PIN', async ({ page, app, phone }) => {
  await app.signIn();
  await app.restart();
  await expect(page.getByText('Выход')).toBeVisible();
  await phone.play('openLink', 'https://qr.sbp.example/AS10003P3RH0LJ2A9ROO038L6NT5RU1M');
  await app.expectPage('pin');
  await app.enterPin();
  await app.expectPage('payments');
});

test('a link that leads nowhere is told about at home', async ({ page, app, phone }) => {
  await app.signIn();
  await app.restart();
  await expect(page.getByText('Выход')).toBeVisible();
  await phone.play('openLink', 'https://sbp.example/auth/login/me2mepull/accept/9000002');
  await app.enterPin();
  await app.expectPage('home');
  await app.answer('Документ не найден', 'ОК');
  await app.expectPage('home');
});

test('the next customer finds nothing of the one before', async ({ page, app, bank }) => {
  await app.signIn();
  await app.restart();
  await expect(page.getByText('Александра Константинопольская')).toBeVisible();
  // A PIN typed between the sign-out and the login page must sign nobody in.
  await page.getByRole('button', { name: 'Выход' }).evaluate((leave: HTMLElement) => {
    leave.click();
    const key = document.querySelector<HTMLElement>('app-pin-keyboard button')!;
    for (let digit = 0; digit < 4; digit++) key.click();
  });
  const pictures = async () => (await bank.requests('rest/personal/user_image')).length;
  const before = await pictures();
  await app.enterPassword('second');
  await app.choosePin();
  await page.getByRole('button', { name: 'Пропустить' }).click();
  await app.expectPage('home');
  // The app asks for the customer's picture only after it has stored his record.
  await expect.poll(pictures).toBeGreaterThan(before);
  await app.restart();
  await expect(page.getByText('Тимур Ахметов')).toBeVisible();
  await expect(page.getByText('Константинопольская')).toHaveCount(0);
});
