import type { Page } from '@playwright/test';
import { finger } from './support/finger.ts';
import { test as onPhone } from './support/native/test.ts';
import { expect, test } from './support/test.ts';

const strip = (page: Page) => page.locator('app-templates-slider:visible');
const section = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const tab = (page: Page, name: string) => page.locator('app-tab-bar:visible').getByRole('button', { name });

test('every day: PIN, favourites, an account opened, its page, back, and still open the next time', async ({
  app,
  bank,
  page,
}) => {
  await app.signIn();
  await app.restart();
  await expect(page.getByText('Александра')).toBeVisible();
  // What home is written with is there before it.
  await page.waitForFunction(() => document.fonts.check(getComputedStyle(document.body).font, '₽'));
  await app.enterPin();
  await expect(strip(page).getByRole('button')).toHaveCount((await bank.customer()).templates.length);
  const card = page.getByRole('button', { name: 'Зарплатная *4471' });
  await expect(card).toBeHidden();

  await section(page, 'Карты').click();
  await expect(card).toContainText('84 320,17 ₽');
  await card.click();
  await app.expectPage('product');
  await page.goBack();
  await app.expectPage('home');
  await expect(card).toBeVisible();
  await expect(page.getByText('Зимний капитал')).toBeHidden();

  await app.restart();
  await app.enterPin();
  await expect(card).toBeVisible();
  await section(page, 'Карты').click();
  await expect(card).toBeHidden();
});

test('old balances are loaded anew; when that fails, a tap tries again', async ({ app, bank, page }) => {
  await page.clock.install();
  await app.signIn();
  await section(page, 'Карты').click();
  await page.getByText('Зарплатная').click();
  await app.expectPage('product');
  for (let i = 0; i < 2; i++) {
    await page.clock.runFor(200_000);
    await page.keyboard.press('Shift');
  }
  await bank.fault({ path: 'rest/personal/product?', status: 500, times: 2 });
  await page.goBack();
  await page.getByRole('button', { name: 'Не удалось загрузить продукты' }).click();
  await expect(page.getByText('84 320,17 ₽')).toBeVisible();
});

test('old balances are left alone when the lock falls over them', async ({ app, bank, page, phone }) => {
  await page.clock.install();
  await app.signIn();
  await page.clock.runFor(10_000);
  const asked = async () => (await bank.requests('rest/personal/product')).length;
  await phone.play('pause');
  await page.clock.runFor(300_000);
  const before = await asked();
  await phone.play('resume');
  await page.clock.runFor(10_000);
  await app.expectPage('pin');
  expect(await asked()).toBe(before);
});

test('a pull loads the balances anew, even if Ionic never tells that home has come in', async ({ app, bank, page }) => {
  // It doesn't when its own script for the movement could not be loaded.
  await page.addInitScript(() =>
    addEventListener(
      'ionViewDidEnter',
      (event) => {
        if ((event.target as Element).matches('page-home')) event.stopImmediatePropagation();
      },
      { capture: true },
    ),
  );
  await app.signIn();
  await expect(section(page, 'Карты')).toBeVisible();
  await expect(page.locator('page-home ion-refresher')).toBeAttached();
  const asked = page.waitForRequest(/personal\/product\?/);
  const hand = await finger(page);
  await hand.down(section(page, 'Карты'));
  await hand.move(0, 250);
  await hand.up();
  await asked;

  await bank.fault({ path: 'rest/personal/product?', status: 500, times: 2 });
  await page.locator('page-home ion-refresher').dispatchEvent('ionRefresh');
  await expect(page.getByText('Не удалось обновить остатки')).toBeVisible();
});

test('after a start at which everything failed, one tap asks for all that home offers', async ({ app, bank, page }) => {
  await app.signIn();
  const failed = ['rest/personal/product?', 'rest/personal/system/property', '/cms'];
  for (const path of failed) await bank.fault({ path, status: 500, times: 99 });
  await app.restart();
  await app.enterPin();
  const again = page.getByRole('button', { name: 'Не удалось загрузить продукты' });
  await expect(again).toBeVisible();
  await expect(section(page, 'Справки')).toBeHidden();
  await bank.mend();
  await again.click();
  for (const name of ['Карты', 'Справки', 'Новый продукт']) await expect(section(page, name)).toBeVisible();
});

test('home takes taps at once and keeps still while a slow bank answers', async ({ app, bank, page }) => {
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await app.signIn();
  await section(page, 'Счета').click();
  await app.restart();
  const late = ['kalvord/request_for_cash_loan', 'template/list', 'system/property', 'mail2clientfl', 'best2pay/ping'];
  for (const path of [...late.map((name) => `rest/personal/${name}`), '/cms']) await bank.fault({ path, delay: 4000 });
  await app.enterPin();
  await expect(page.getByText('Текущий')).toBeVisible();
  // What a card holds is there before the finger is lifted.
  const hand = await finger(page);
  await hand.down(section(page, 'Карты'));
  await expect(page.getByText('Зарплатная')).toBeAttached({ timeout: 2000 });
  await hand.up();
  await expect(page.getByText('Зарплатная')).toBeVisible();
  // What nobody sees is drawn when home has come to rest.
  const deposit = page.getByText('Зимний капитал');
  await expect(deposit).toHaveCount(0);
  await expect(strip(page).getByRole('img', { name: 'Загрузка' })).toBeVisible();
  const places = (): Promise<unknown[]> =>
    Promise.all(['Карты', 'Счета', 'Кредиты'].map((name) => section(page, name).boundingBox()));
  const before = await places();
  await expect(strip(page).getByRole('button', { name: 'Мама' })).toBeVisible();
  await expect(section(page, 'Справки')).toBeVisible();
  await expect(deposit).toBeAttached();
  expect(await places()).toEqual(before);
});

test('favourites that cannot be loaded are asked for again at a tap; nothing moves', async ({ app, bank, page }) => {
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await app.signIn();
  await bank.fault({ path: 'rest/personal/template/list', status: 500, times: 2 });
  await app.restart();
  await app.enterPin();
  await app.expectPage('home');
  const again = strip(page).getByRole('button', { name: 'Не удалось загрузить избранное' });
  await expect(again).toBeVisible();
  const place = (): Promise<unknown> => section(page, 'Карты').boundingBox();
  await expect.poll(place, 'the page has come in').toMatchObject({ x: 16 });
  const before = await place();
  await again.click();
  await expect(strip(page).getByRole('button', { name: 'Мама' })).toBeVisible();
  expect(await place()).toEqual(before);
});

test('a regular payment that failed is entered anew, and ends no earlier than the new one is saved', async ({
  app,
  bank,
  page,
  phone,
}) => {
  await app.signIn();
  const failed = strip(page).getByRole('button', { name: 'Аренда гаража' });
  const alert = page.locator('ion-alert');
  const cancelled = () => bank.requests('rest/personal/template/plan/cancel');
  await failed.click();
  await expect(alert).toContainText('на счёте было недостаточно средств');
  // Beside the alert, which ignores that until it has opened.
  await alert.locator('ion-backdrop').click({ position: { x: 195, y: 780 } });
  await expect(alert).toHaveCount(0);
  await failed.click();
  await expect(alert).toBeVisible();
  await phone.play('back');
  await expect(alert).toHaveCount(0);

  // He may look at the old plan and step back: it stands until he saves a new one.
  await failed.click();
  await alert.getByRole('button', { name: 'Возобновить' }).click();
  await app.view.getByRole('button', { name: 'Назад' }).click();
  await app.expectPage('home');
  expect(await cancelled()).toHaveLength(0);

  await failed.click();
  await alert.getByRole('button', { name: 'Возобновить' }).click();
  await app.expectPage('favourites/plan');
  await bank.fault({
    path: 'rest/personal/template/plan/cancel',
    status: 200,
    body: { result: 'false', errorMessage: 'Нельзя' },
  });
  await section(page, 'Сохранить').click();
  await app.answer('Нельзя', 'Ок');
  await section(page, 'Сохранить').click();
  await alert.getByRole('button', { name: 'Отмена' }).click();
  await app.view.getByRole('button', { name: 'Назад' }).click();
  await app.answer('отменён, а новый не сохранён', 'Остаться');
  // After a lost answer nobody knows that.
  await bank.fault({ path: 'rest/personal/template/plan/confirm', drop: 'before' });
  await section(page, 'Сохранить').click();
  await app.confirm();
  await app.answer('Возможно, операция уже выполняется', 'Ок');
  await app.view.getByRole('button', { name: 'Назад' }).click();
  await app.answer('возможно, не сохранён', 'Остаться');
  await section(page, 'Сохранить').click();
  await expect(alert).toContainText('Подтверждение');
  expect(await cancelled()).toHaveLength(2);
});

test('a regular payment that failed can be ended', async ({ app, bank, page }) => {
  await app.signIn();
  await strip(page).getByRole('button', { name: 'Аренда гаража' }).click();
  await section(page, 'Отменить').click();
  await expect(page.getByText('Регулярный платёж успешно отменён!')).toBeVisible();
  expect(await bank.requests('rest/personal/template/plan/cancel')).toHaveLength(1);
});

onPhone(
  'what opens by itself comes one after another: guide, question about pushes, loan, letter; and once',
  async ({ app, bank, page }) => {
    const unread = { count: 1, unreadMails: { id: 4002, requiredReading: true } };
    await bank.fault({ path: 'rest/personal/mail2clientfl/unread', status: 200, body: unread, times: 9 });
    await app.signInFirstTime('second');
    const question = page.locator('ion-alert', { hasText: 'Разрешить устройству принимать PUSH-уведомления?' });
    await expect(question).toBeVisible();
    await app.expectPage('home');
    await question.getByRole('button', { name: 'Нет' }).click();
    await app.expectPage('rfcl/notification');
    await expect(page.getByRole('heading', { name: 'Подпишите следующий документ' })).toBeFocused();
    await page.goBack();
    await app.expectPage('other/correspondence-view');
    await page.goBack();
    await app.expectPage('other/correspondence-list');
    await page.goBack();
    await page.getByRole('button', { name: 'Подробнее' }).click();
    await app.expectPage('product');
    await page.goBack();
    await expect(page.getByRole('button', { name: 'Подробнее' })).toBeVisible();
    await page.waitForLoadState('networkidle');
    await app.expectPage('home');
  },
);

test('the back key asks at home before the app is closed', async ({ app, page, phone }) => {
  await app.signIn();
  await tab(page, 'Оплата').click();
  await app.expectPage('payments');
  await phone.play('back');
  await app.expectPage('home');
  await expect(page.locator('page-home')).toHaveCount(1);
  await expect(async () => {
    await phone.play('back');
    await expect(page.locator('ion-alert')).toHaveCount(1, { timeout: 500 });
  }).toPass();
  await page.getByRole('button', { name: 'Отмена' }).click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
});

test('the catalogue offers what the bank has switched on', async ({ app, bank, page }) => {
  const catalogue = page.locator('app-payments-list');
  const tiles = (row: number) => catalogue.locator('app-scroll-row').nth(row).locator('app-payments-list-item');
  await bank.settings({ 'PAY/SELF_FREE': '0', 'SBP/SBP_REQUEST_PULL': '0', 'PAY/TRANSFER_CURR': '0', QR: '0' });
  await app.signIn();
  const mobile = { name: 'Телефон', fastPay: 'true' };
  const groups = [{ name: 'Без номера' }, { id: 'дом/3', name: 'Квартплата' }, mobile];
  await bank.fault({ path: 'rest/personal/payment_services/search', status: 200, body: { groups } });
  await tab(page, 'Оплата').click();
  await expect(tiles(1)).toHaveText([
    'Людям в\u00a0рублях',
    'По номеру телефона',
    'С карты на карту',
    'Обмен валюты',
    'ИП/ Организациям',
    'В бюджет',
  ]);
  await expect(tiles(0).first()).toHaveText('Начисления ГИС');
  // Who brings the first tiles back at the left edge doesn't leave the page.
  const row = catalogue.locator('app-scroll-row').nth(1);
  await row.evaluate((element) => (element.scrollLeft = 200));
  await expect(row).toHaveClass(/left-fade/);
  const hand = await finger(page);
  await hand.down(row, 8);
  await hand.move(150, 0);
  await hand.up();
  await catalogue.getByRole('button', { name: 'Без номера' }).click();
  await catalogue.getByRole('button', { name: 'Квартплата' }).click();
  await app.expectPage(`terminal/${encodeURIComponent('дом/3')}`);
  await page.goBack();
  await catalogue.getByRole('button', { name: 'По номеру телефона' }).click();
  await app.expectPage('payment/sbp');
  await page.goBack();
  await catalogue.getByRole('button', { name: mobile.name, exact: true }).click();
  await app.expectPage('mobile/payment');
});

test('the next customer on the same phone sees nothing of the last one, whose answers are still on their way', async ({
  app,
  bank,
  page,
}) => {
  await app.signIn();
  await section(page, 'Карты').click();
  const seen = page.getByText(/Мама|Зарплатная|Аренда гаража/);
  await expect(seen.first()).toBeVisible();
  for (const path of ['rest/personal/product?', 'rest/personal/template/list']) await bank.fault({ path, delay: 8000 });
  await page.locator('page-home ion-refresher').dispatchEvent('ionRefresh');
  await app.go('pin', { mode: 'auth' }, 'root');
  await page.getByRole('button', { name: 'Выход' }).click();
  await app.enterPassword('second');
  await app.choosePin();
  await page.getByRole('button', { name: 'Пропустить' }).click();
  await app.expectPage('rfcl/notification');
  await page.goBack();
  await expect(page.getByRole('button', { name: 'Карта «Попутная» *5108' })).toBeVisible();
  await expect(strip(page).getByRole('button')).toHaveText(['Мастерская', 'Интернет дома']);
  await page.waitForLoadState('networkidle');
  await expect(seen).toHaveCount(0);
});
