import type { Page } from '@playwright/test';
import manifest from '../package.json' with { type: 'json' };
import { finger } from './support/finger.ts';
import { expect, test } from './support/test.ts';

/** Resolves as soon as the next page is there. */
const nextEntry = (page: Page): Promise<void> =>
  page.evaluate(
    () => new Promise((done) => document.addEventListener('ionViewDidEnter', () => done(), { capture: true })),
  );

const inView = (page: Page) => page.locator('ion-router-outlet > .ion-page:not(.ion-page-hidden)').last();
const title = (page: Page) => inView(page).locator('app-header h1');
const keypad = (page: Page) => page.locator('app-pin-keyboard');
const phone = (page: Page, call: string) => page.evaluate(`phone.${call}`);

test('the areas and menus open in the frame, each under its title', async ({ page, app }) => {
  test.slow();
  await app.signIn();
  const menus = `home operations payments chat product favourites payment/yourself payment/transfer payment/transfer-sbp
    other/exchange-rates other/contacts other/news-list other/map other/correspondence-list other/settings
    other/notifications other/references`;
  for (const address of menus.split(/\s+/)) {
    await test.step(address, async () => {
      expect(await app.go(address, undefined, 'root')).toBe(true);
      await expect(inView(page).getByRole('heading', { level: 1 }).first()).toHaveText(/\S/);
    });
  }
});

test('one press of the back key is one step, and none while an order is on its way', async ({ page, app }) => {
  await app.signIn();
  await page.getByRole('button', { name: 'Оплата' }).click();
  await app.expectPage('payments');
  for (const path of ['yourself', 'transfer', 'transfer', 'transfer-org']) await app.go(`payment/${path}`, {});

  await phone(page, 'back(); phone.back()');
  await expect(title(page)).toHaveText('Людям в рублях');
  // Three steps back quicker than the pages move, then the back key while the last step is still under way.
  const back = 'new Promise((done) => { addEventListener("popstate", done, { once: true }); history.back(); })';
  await page.evaluate(`${back}.then(() => ${back}).then(() => ${back}).then(() => phone.back())`);
  await expect(title(page)).toHaveText('Оплатить');
  await app.expectPage('payments');
  await expect(page.locator('ion-router-outlet > .ion-page')).toHaveCount(1);
  // Nothing lies below the first page of an area, but from the payments the key leads home.
  await phone(page, 'back()');
  await app.expectPage('home');
  // An arrow always leads somewhere, also on the only page there is.
  await app.go('payment/rur', {}, 'root');
  await app.view.getByRole('button', { name: 'Назад' }).click();
  await app.expectPage('home');
});

test.describe('while pages move', () => {
  test.use({ motion: true });

  test('the arrow leads on as soon as the page before is there, but refuses no request for money', async ({
    app,
    bank,
    page,
  }) => {
    await app.signIn();
    const doc = { id: '9000001', status: 'wait_confirm', accId: '404', amount: '2500', commissionAmount: '0' };
    await app.go('payment/sbp-transfer-pull', { doc });
    for (const path of ['yourself', 'transfer', 'transfer-org']) await app.go(`payment/${path}`, {});
    const hand = await finger(page);
    await hand.down(app.view.getByRole('button', { name: 'Назад' }));
    for (const path of ['payment/transfer', 'payment/yourself', 'payment/sbp-transfer-pull']) {
      const entered = nextEntry(page);
      await hand.up();
      await entered;
      await app.expectPage(path);
      await hand.down();
    }
    await hand.up();
    await expect(app.view.getByRole('button', { name: 'Перевести' })).toBeVisible();
    expect(await bank.requests('rest/personal/sbp/doc_sbp_transfer_pull/9000001/cancel')).toEqual([]);
  });

  test('a row hears who taps it as soon as it is there, though he was too early once, and his last tap was at its other end', async ({
    app,
    page,
  }) => {
    await app.signIn();
    const row = app.view.getByRole('button', { name: 'Новый продукт' });
    await row.click({ trial: true });
    const { x, y, width } = (await row.boundingBox())!;
    await app.go('payments', undefined, 'root');
    await expect(app.view.getByText('Себе', { exact: true })).toBeVisible();
    // Nothing stands there.
    await page.touchscreen.tap(x + width - 20, y + 20);
    const entered = nextEntry(page);
    await app.go('home', undefined, 'root');
    // Home still slides in, and a cover takes the tap.
    await page.touchscreen.tap(x + 20, y + 20);
    await entered;
    await page.touchscreen.tap(x + 20, y + 20);
    await app.expectPage('product/new-product');
  });

  test('a notice never lies over the buttons below it, not even while it comes or leaves', async ({ app, page }) => {
    await app.signIn();
    await app.go('product/card-pin-change', { product: { id: '1001' } });
    const key = app.view.getByRole('button', { name: '1', exact: true });
    await key.click();
    const lowest = page.evaluate(
      () =>
        new Promise<number>((tell) =>
          document.addEventListener('ionToastWillPresent', ({ target }) => {
            const notice = Object.assign(target as HTMLElement, { duration: 100 });
            let lowest = 0;
            const look = () => {
              if (!notice.isConnected) return tell(lowest);
              const place = notice.shadowRoot!.querySelector('.toast-wrapper')!.getBoundingClientRect();
              lowest = Math.max(lowest, place.bottom);
              requestAnimationFrame(look);
            };
            look();
          }),
        ),
    );
    await app.view.getByRole('button', { name: 'Подтвердить' }).click();
    expect(await lowest).toBeGreaterThan(0);
    expect(await lowest).toBeLessThanOrEqual((await key.boundingBox())!.y);
  });
});

test('a finger that is lifted over a field which came meanwhile brings up no keyboard', async ({ app, page }) => {
  await app.signIn();
  await app.go('other/user-devices');
  const search = app.view.getByRole('searchbox');
  await expect(search).toBeVisible();
  await app.go('other/settings');
  const hand = await finger(page);
  await hand.down(app.view.getByRole('button', { name: 'Профиль' }));
  const entered = nextEntry(page);
  await phone(page, 'back()');
  await entered;
  const clicked = page.evaluate(
    () => new Promise((done) => window.addEventListener('click', () => done(true), { capture: true, once: true })),
  );
  await hand.up();
  await clicked;
  await expect(search).not.toBeFocused();
});

test('while pages change, a cover takes the taps, and the pages keep their style', async ({ page, app }) => {
  await app.signIn();
  // The cover comes with what Ionic writes on the pages. Should that change, both rules in tokens.css have to follow.
  const changing = page.evaluate(async () => {
    await new Promise((resolve) =>
      document.addEventListener('ionViewWillEnter', resolve, { capture: true, once: true }),
    );
    const pages = [...document.querySelectorAll('ion-router-outlet > .ion-page')];
    return {
      touched: document.elementFromPoint(innerWidth / 2, innerHeight / 2)?.localName,
      pages: pages.map((one) => getComputedStyle(one).pointerEvents),
    };
  });
  await page.getByRole('button', { name: 'Оплата' }).click();
  expect(await changing).toEqual({ touched: 'ion-router-outlet', pages: ['auto', 'auto'] });
});

test('300 seconds without a touch lock the app, whatever is open and whatever comes from outside', async ({
  page,
  app,
}) => {
  await page.clock.install();
  await app.signIn();
  await app.go('payment/rur', {});
  await page.clock.runFor(290_000);
  await page.mouse.click(200, 500);
  await page.clock.runFor(290_000);
  await app.expectPage('payment/rur');

  await phone(page, 'offline()');
  await expect(page.getByText('Интернет недоступен')).toBeVisible();
  await phone(page, 'online()');
  await expect(page.getByText('Интернет доступен')).toBeVisible();
  await page.clock.runFor(11_000);
  await expect(keypad(page)).toBeVisible();
  await expect(page.locator('ion-alert')).toHaveCount(0);

  await phone(page, 'openLink("https://qr.sbp.example/AS100001")');
  await phone(page, 'back()');
  await page.goBack().catch(() => undefined);
  await page.clock.runFor(2000);
  await app.expectPage('pin');
  await app.enterPin();
  await app.expectPage('payments');

  // A link that wakes the app after the time has come does not overtake the lock.
  await phone(page, 'pause()');
  await page.clock.runFor(300_000);
  await phone(page, 'openLink("https://sbp.example/agreement"); phone.resume()');
  await page.clock.runFor(2000);
  await expect(keypad(page)).toHaveCount(1);
  await app.expectPage('pin');
});

test('without a network only the pages open that need none, and the PIN page says why it waits', async ({
  page,
  app,
}) => {
  await page.clock.install();
  await app.signIn();
  await app.go('other/settings');
  await app.go('other/notifications');
  await phone(page, 'offline()');
  await page.getByRole('button', { name: 'Закрыть' }).click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  // What is still there can be returned to.
  for (const path of ['other/settings', 'home']) {
    await phone(page, 'back()');
    await app.expectPage(path);
  }
  for (const path of ['product', 'payments', 'other/settings']) {
    expect(await app.go(path)).toBe(false);
    await page.getByRole('button', { name: 'Закрыть' }).click();
    await expect(page.locator('ion-alert')).toHaveCount(0);
  }
  await app.expectPage('home');

  await page.clock.fastForward(301_000);
  await app.expectPage('pin');
  await expect(page.getByText('Интернет недоступен')).toBeVisible();
  await expect(page.locator('ion-alert button')).toHaveCount(0);
  // As if he had been quicker than the alert.
  await keypad(page).getByText('1').dispatchEvent('click');
  // The network is back, and the phone doesn't tell.
  await page.evaluate(() => Reflect.deleteProperty(navigator, 'onLine'));
  await app.answer('Доступ к интернету восстановлен', 'Ок');
  await app.enterPin();
  await app.expectPage('home');
});

test('without a network a page can be left by its own way back, though that opens another one', async ({
  page,
  app,
}) => {
  await app.signIn();
  for (const [path, next, shown] of [
    ['other/sbp-sub-list', 'other/sbp-setup', 'Настройки привязки счета'],
    ['payment/invoices', 'payment/gis', 'Поиск начислений'],
    ['payment/gis-document-payment-result', 'payments', 'Людям в рублях'],
  ]) {
    await app.go(path);
    await app.expectPage(path);
    await page.route('**/api/**', (request) => request.abort());
    await phone(page, 'offline()');
    await app.answer('Нет подключения к интернету', 'Закрыть');
    await app.view.getByRole('button', { name: 'Назад' }).click();
    await app.expectPage(next);
    await expect(app.view.getByText(shown)).toBeVisible();
    await expect(page.locator('ion-alert')).toHaveCount(0);
    await page.unroute('**/api/**');
    await phone(page, 'online()');
    await app.answer('Доступ к интернету восстановлен', 'Ок');
  }
  // The bank's own groups could not be asked for before.
  await expect(app.view.getByText('Мобильная связь')).toBeAttached();
});

test('when the network goes right after the bank has let him in, he can close the alert at home', async ({
  page,
  app,
}) => {
  await app.signIn();
  await app.restart();
  const signedIn = await app.hold('rest/personal/client_info');
  await app.enterPin();
  await signedIn.answered;
  await phone(page, 'offline()');
  const lost = page.locator('ion-alert', { hasText: 'Интернет недоступен' });
  await expect(lost).toBeVisible();
  await expect(lost.getByRole('button')).toHaveCount(0);
  const id = await lost.getAttribute('id');
  // It ends by asking the network, which is gone.
  await signedIn.release().catch(() => undefined);
  await app.expectPage('home');
  // The same alert: a second one would blink.
  await page.locator(`#${id}`).getByRole('button', { name: 'Закрыть' }).click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
});

test('home stays usable when the switches and the products fail to load', async ({ page, app, bank }) => {
  const tabs = inView(page).locator('app-tab-bar');
  const switches = /SERVICES(%2F|\/)EXTERNAL/;
  await bank.settings({ 'IQCHANNELS/ENABLED': '1' });
  await app.signIn();
  await app.restart();
  await page.route(switches, (request) => request.abort());
  await bank.fault({
    path: 'rest/personal/product',
    status: 500,
    body: { errorCode: 1, errorText: 'Сбой' },
    times: 99,
  });
  await app.enterPin();
  await expect(tabs.getByRole('button', { name: 'Письма' })).toBeVisible();
  await tabs.getByRole('button', { name: 'Оплата' }).click();
  await app.answer('Сбой', 'ОК');

  await app.go('favourites');
  await page.unroute(switches);
  await inView(page).getByRole('button', { name: 'Назад' }).click();
  await expect(tabs.getByRole('button', { name: 'Чат' })).toContainText('2');

  // After the lock the bar is what it was, however slow the bank is then, until that tells something else.
  await bank.settings({ 'IQCHANNELS/ENABLED': '0' });
  await app.go('pin', { mode: 'auth' }, 'root');
  const setting = await app.hold('rest/personal/system/property');
  await app.enterPin();
  await expect(tabs.getByRole('button', { name: 'Чат' })).toBeVisible();
  await setting.release();
  await expect(tabs.getByRole('button', { name: 'Письма' })).toContainText(/\d/);
});

const { version } = manifest;
const outdated = {
  ...{ path: 'rest/public/system-info', status: 200 },
  body: { deprecatedVersionMobileiOS: `1.0, ${version}`, deprecatedVersionMobileAndroid: version },
};
const updateIsNeeded = 'Для продолжения работы необходимо обновить мобильное приложение';

test('an outdated version leads to the store and nowhere else', async ({ page, app, bank }) => {
  await bank.fault(outdated);
  // The login page may have been quicker than the bank's answer.
  const consent = page.getByRole('button', { name: 'Принять' });
  await page.addLocatorHandler(consent, () => consent.click());
  await page.goto('/');
  await expect(page.getByText(updateIsNeeded)).toBeVisible();
  expect(await app.go('registration')).toBe(false);
  await page.getByRole('button', { name: 'Обновить' }).click();
  await expect.poll(() => page.evaluate('phone.opened.length')).toBe(1);
});

test('a customer who is signed in learns only at the next lock that his version is outdated', async ({
  page,
  app,
  bank,
}) => {
  await page.clock.install();
  await bank.fault({ ...outdated, times: 2 });
  const checked = await app.hold(outdated.path);
  await app.signIn();
  await checked.release();
  expect(await app.go('payment/rur', {})).toBe(true);
  await page.clock.runFor(301_000);
  await expect(page.getByText(updateIsNeeded)).toBeVisible();
});
