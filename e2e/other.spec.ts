import type { Page } from '@playwright/test';
import { slideOpen, tapTwice } from './support/finger.ts';
import { expect, test } from './support/test.ts';
import { PIN } from './support/app.ts';

const tab = async (page: Page) => {
  await page.getByRole('button', { name: 'Ещё' }).click();
  await expect(page.locator('page-other')).toBeVisible();
};

test('out and in again: the PIN opens the app, and the back key leads nowhere else', async ({ app, page, phone }) => {
  await app.signIn();
  await tab(page);
  const out = page.locator('page-other').getByRole('button', { name: 'Выход' });
  await out.click();
  await app.answer('Вы действительно хотите выйти из приложения?', 'Отмена');
  await app.expectPage('other');
  await out.click();
  await app.answer('Вы действительно хотите выйти из приложения?', 'Подтвердить');
  await app.expectPage('pin');
  await phone.play('back');
  await app.expectPage('pin');
  await app.enterPin();
  await app.expectPage('home');
});

test('nothing of this tab is left for the next customer', async ({ app, page, phone }) => {
  await app.signIn();
  await phone.play('push', { title: 'Перевод получен', body: 'Вам перевели 100 ₽' }, false);
  await tab(page);
  await page.getByRole('button', { name: 'Уведомления' }).click();
  await expect(page.getByText('Перевод получен')).toBeVisible();
  // The buttons come over the last rows: a second tap meant for such a row must not press them.
  for (const wait of [200, 500]) {
    await page.touchscreen.tap(195, 810);
    await page.waitForTimeout(wait);
  }
  await expect(page.getByRole('button', { name: 'Удалить всё' })).toBeVisible();
  await expect(page.getByText('Перевод получен')).toBeVisible();
  await app.go('other/settings');
  await page.evaluate(() => {
    const remove = Storage.prototype.removeItem;
    Storage.prototype.removeItem = () => {
      Storage.prototype.removeItem = remove;
      throw new Error('busy');
    };
  });
  await page.getByText('Сбросить код доступа').click();
  await app.answer('Вы уверены, что хотите сбросить код доступа?', 'Сбросить');
  await app.answer('Телефон не удалил сохранённые данные.', 'ОК');
  await page.getByText('Сбросить код доступа').click();
  await app.answer('Вы уверены, что хотите сбросить код доступа?', 'Сбросить');
  await app.expectPage('login');

  await app.enterPassword('second');
  await app.choosePin();
  await page.getByRole('button', { name: 'Пропустить' }).click();
  // The second customer is first shown the notice of his loan.
  await app.expectPage('rfcl/notification');
  await app.go('other', undefined, 'root');
  await expect(page.locator('page-other app-avatar-block')).not.toContainText('Константинопольская');
  await page.getByRole('button', { name: 'Уведомления' }).click();
  await expect(page.getByText('Уведомлений нет')).toBeVisible();
});

test('a new password and a new PIN open the app, the old ones do not', async ({ app, page, bank, phone }) => {
  await app.signIn();
  await app.go('other/settings');
  await page.getByText('Сменить пароль').click();
  const form = page.locator('page-password-change');
  const save = form.getByRole('button', { name: 'Сохранить' });
  const type = async (old: string, fresh: string, again = fresh) => {
    await form.getByRole('textbox', { name: 'Текущий пароль' }).fill(old);
    await form.getByRole('textbox', { name: 'Новый пароль' }).fill(fresh);
    await form.getByRole('textbox', { name: 'Повторите пароль' }).fill(again);
  };
  await type('Demo2026!', 'a');
  await expect(form.getByText('Пароль слишком короткий')).toBeVisible();
  await expect(save).toBeDisabled();
  await type('Demo2026!', 'Zarechye-2027!', 'Zarechye-2027! ');
  await save.click();
  await expect(form.getByText('Пароли не совпадают')).toBeVisible();
  await type('Wrong-2026!', 'Zarechye-2027!');
  await save.click();
  await expect(form.getByText('Неверный текущий пароль')).toBeVisible();
  await type('Demo2026!', 'Zarechye-2027!');
  // The bank changes the password, and its answer is lost.
  await bank.fault({ path: 'rest/personal/userlogindata/passwd/change/v2', drop: 'after' });
  await save.click();
  await app.expectPage('other/settings');

  await page.getByText('Сменить код доступа').click();
  for (const title of ['новый код', 'Подтвердите']) {
    await expect(page.locator('ion-modal')).toContainText(title);
    await app.enterPin('8365');
  }
  await expect(page.locator('ion-alert').getByRole('textbox')).toHaveValue(/^\d{6}$/);
  const held = await app.hold('rest/personal/pin/confirm');
  await page.getByRole('button', { name: 'Подтвердить' }).click();
  await held.answered;
  await phone.play('back');
  await expect(page.locator('app-pin-dots[aria-busy=true]')).toBeVisible();
  await phone.play('back');
  await expect(page.locator('ion-modal')).toBeVisible();
  await held.release();
  await expect(page.locator('ion-modal')).toBeHidden();
  await page.reload();
  await app.enterPin(PIN);
  await app.answer('Неправильный ПИН-код', 'Ок');
  await app.enterPin('8365');
  await app.expectPage('home');
});

test('biometric sign-in is switched on and off only by who knows the PIN', async ({ app, page, bank, phone }) => {
  await app.signIn();
  const byFinger = app.view.getByRole('switch', { name: /^Вход по/ });
  const entry = page.locator('ion-modal', { hasText: 'Введите код доступа' });
  await app.go('other/settings');
  const signIns = await bank.requests('rest/personal/client_info');
  await byFinger.click();
  await app.enterPin('2');
  await phone.play('back');
  await expect(entry).toBeHidden();
  expect(await bank.requests('rest/personal/client_info'), 'his session goes on').toEqual(signIns);
  await expect(byFinger).not.toBeChecked();

  await byFinger.click();
  await bank.fault({ path: 'rest/personal/client_info', drop: 'after', times: 3 });
  await app.enterPin();
  await app.answer('Ошибка подключения к серверу.', 'OK');
  await expect(entry).toBeVisible();
  await bank.mend();
  for (const isKnown of [false, true]) {
    // The bank may know him by a cookie, and then takes any PIN.
    if (isKnown) await bank.fault({ path: 'rest/personal/client_info', status: 200, body: { id: '1' } });
    await app.enterPin('2748');
    await app.answer('Неправильный ПИН-код', 'Ок');
    await app.expectPage('pin');
    await app.enterPin();
    await app.expectPage('home');
    await app.go('other/settings');
    await byFinger.click();
    await expect(entry).toBeVisible();
  }
  await phone.play('back');
  for (const on of [true, false, true]) {
    await expect(byFinger).toBeChecked({ checked: !on });
    await byFinger.click();
    await app.enterPin();
    await expect(byFinger).toBeChecked({ checked: on });
  }
  await phone.play('back');
  await expect(app.view.getByRole('button', { name: 'Оплата' }), 'the charges are counted anew').toContainText(/\d/);
  await app.restart();
  await app.expectPage('home');
});

test('devices are found, looked at and removed; removing this phone signs out and says why', async ({
  app,
  bank,
  page,
}) => {
  await app.signIn();
  await app.go('other/settings');
  const pushes = page.getByRole('switch', { name: 'Включить PUSH-уведомления' });
  await expect(pushes).toContainText('Планшет Александры');
  await app.view.getByText('Доверенные устройства').click();
  const devices = page.locator('user-devices');
  const names = async () => (await bank.customer()).devices.map(({ name }) => name);
  // The button that deletes comes over the last devices.
  await page.setViewportSize({ width: 390, height: 460 });
  await tapTwice(devices.locator('ion-item-sliding', { hasText: 'iPhone' }).locator('label'));
  await expect(devices.getByRole('button', { name: 'Удалить выбранное' })).toBeVisible();
  await devices.getByRole('searchbox').fill('ПЛАНШЕТ');
  await expect(devices.locator('ion-item-sliding')).toHaveCount(2);
  await devices.getByRole('button', { name: 'Выбрать все' }).click();
  await devices.getByRole('button', { name: 'Удалить выбранное' }).press('Enter');
  await expect(devices.locator('ion-item-sliding')).toHaveCount(0);
  await expect(devices.getByRole('button', { name: 'Удалить выбранное' })).toBeHidden();
  await expect(devices.getByRole('status')).toHaveText('Удалено: Планшет Александры, Планшет на даче');
  await expect(devices.getByRole('heading', { name: 'Доверенные устройства' })).toBeFocused();
  expect(await names()).toEqual(['Рабочий телефон', 'Старый телефон', 'iPhone']);

  await devices.getByRole('searchbox').fill('');
  const old = devices.locator('ion-item-sliding', { hasText: 'Старый телефон' });
  await slideOpen(old);
  await old.getByRole('button', { name: 'Удалить' }).tap();
  await expect(old).toHaveCount(0);
  expect(await names()).toEqual(['Рабочий телефон', 'iPhone']);
  await page.goBack();
  await expect(pushes).not.toContainText('Планшет Александры');
  await app.view.getByText('Доверенные устройства').click();

  await devices.getByText('Рабочий телефон').click();
  await expect(page.locator('user-device-info')).toContainText(/Время последнего доступа\s*\d\d\.\d\d\.\d{4} 19:24/);
  await page.goBack();
  await app.expectPage('other/user-devices');
  await devices.locator('ion-item-sliding', { hasText: 'iPhone' }).locator('label').click();
  await devices.getByRole('button', { name: 'Удалить выбранное' }).click();
  await app.answer('Сессия устарела. Авторизуйтесь повторно', 'Ок');
  await app.expectPage('login');
});

test('when the bank says nothing about pushes, the settings stay as they were', async ({ app, bank, page }) => {
  await app.signIn();
  await bank.fault({ path: 'rest/personal/notify/xmpp/check_device', times: 9, status: 502 });
  await app.go('other/settings');
  const row = page.getByRole('switch', { name: 'Включить PUSH-уведомления' });
  await row.click();
  await expect(row).toHaveAttribute('aria-checked', 'true');
  await page.goBack();
  await app.expectPage('home');
  await expect(row).toHaveCount(0);
  await app.go('other/settings');
  await expect(row).toHaveAttribute('aria-checked', 'true');
});
