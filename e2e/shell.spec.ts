import type { Page } from '@playwright/test';
import { expect, test } from './support/test.ts';

const inView = (page: Page) => page.locator('ion-router-outlet > .ion-page:not(.ion-page-hidden)').last();
const title = (page: Page) => inView(page).locator('app-header h1');
const keypad = (page: Page) => page.locator('app-pin-keyboard');
const phone = (page: Page, call: string) => page.evaluate(`phone.${call}`);

const payments =
  `gis gis-search gis-document gis-document-info gis-document-payment gis-document-payment-result yourself
  selffree service terminal/1 mobile/1 rur transfer transfer-curr curr currency-exchange transfer-org transfer-gov
  transfer-sbp p2p p2p-result confirm credit invoices invoices/requisites invoices/payment invoices/new-document
  invoices/documents invoices/document invoices/result sbp sbp-details sbp-pull sbp-transfer-pull
  sbp-qr-payment sbp-sub-create sbp-sub-edit references references/new references/group references/document
  references/actions sbp-sub-existed`.split(/\s+/);
const below = (area: string, paths: string): string[] => [area, ...paths.split(/\s+/).map((path) => `${area}/${path}`)];

const addresses = [
  'home',
  'operations',
  'payments',
  'chat',
  ...below(
    'product',
    `info tariff schedule statement operations card-actions card-pin-change additional-card additional close legal-docs
     new-product new-product/account new-product/card-form new-product/card-list new-product/card-details
     new-product/credit-form new-product/credit-list new-product/credit-details new-product/deposit-form
     new-product/deposit-list repayment-credit`,
  ),
  ...payments.map((path) => `payment/${path}`),
  ...payments,
  ...['new', 'group', 'document', 'actions'],
  ...below(
    'other',
    `exchange-rates contacts contact news-view news-list map correspondence-list correspondence-create
     correspondence-view settings sbp-setup profile password-change references notifications url-change
     sbp-set-pull-banks sbp-bank sbp-pay-setup sbp-sub-list sbp-agreement user-devices user-device-info
     spb-delete-bank`,
  ),
  ...below('favourites', 'edit plan reorder created'),
  'rfcl/notification',
  'rfcl/result',
  'expired',
  ...below('registration', 'form credentials'),
];

test('every address opens a page in the frame', async ({ page, app }) => {
  test.slow();
  await app.signIn();
  for (const address of addresses) {
    await test.step(address, async () => {
      expect(await app.go(address, undefined, 'root')).toBe(true);
      await expect(inView(page).locator('app-page').first()).toBeVisible();
    });
  }
});

test('one press of the back key is one step, and none while an order is on its way', async ({ page, app }) => {
  await app.signIn();
  await page.getByRole('button', { name: 'Оплата' }).click();
  await app.expectPage('payments');
  await app.go('payment/rur', { first: true });
  await app.go('payment/rur', { second: true });
  await app.go('payment/curr');

  await phone(page, 'back(); phone.back()');
  await expect(title(page)).toHaveText('Перевод в рублях');
  await page.goBack();
  await app.expectPage('payment/rur');
  await page.goBack();
  await app.expectPage('payments');
  // Nothing lies below the first page of an area, but from the payments the key leads home.
  await page.goBack();
  await app.expectPage('payments');
  await phone(page, 'back()');
  await app.expectPage('home');
});

test('300 quiet seconds lock the app, whatever is open and whatever comes from outside', async ({ page, app }) => {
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

test('without a network only the pages open that need none', async ({ page, app }) => {
  await app.signIn();
  await phone(page, 'offline()');
  await page.getByRole('button', { name: 'Закрыть' }).click();
  for (const path of ['product', 'payments', 'other/settings']) {
    expect(await app.go(path)).toBe(false);
    await page.getByRole('button', { name: 'Закрыть' }).click();
    await expect(page.locator('ion-alert')).toHaveCount(0);
  }
  await app.expectPage('home');
  await phone(page, 'online()');
  await expect(page.getByText('Доступ к интернету восстановлен')).toBeVisible();
});

test('an outdated version leads to the store and nowhere else', async ({ page, bank }) => {
  const outdated = { deprecatedVersionMobileiOS: '1.0, 4.0.312', deprecatedVersionMobileAndroid: '4.0.312' };
  await bank.fault({ path: 'rest/public/system-info', status: 200, body: outdated });
  // The login page may have been quicker than the bank's answer.
  const consent = page.getByRole('button', { name: 'Принять' });
  await page.addLocatorHandler(consent, () => consent.click());
  await page.goto('/');
  await expect(page.getByText('Для продолжения работы необходимо обновить мобильное приложение')).toBeVisible();
  await page.getByRole('button', { name: 'Обновить' }).click();
  await expect.poll(() => page.evaluate('phone.opened.length')).toBe(1);
});
