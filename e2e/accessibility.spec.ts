import { readFileSync } from 'node:fs';
import type { Page, Request } from '@playwright/test';
import type { AxeResults, RunOptions } from 'axe-core';
import { cardProgrammes } from '../demo-bank/data/card-programmes.ts';
import { creditTypes } from '../demo-bank/data/credit-types.ts';
import { depositProgrammes } from '../demo-bank/data/deposit-programmes.ts';
import { expect, test } from './support/test.ts';

const axe = readFileSync(new URL(import.meta.resolve('axe-core/axe.min.js')), 'utf8');

const card = { id: '1001', title: 'Зарплатная', cardnum: '4276 **** **** 4471', productType: 'card', currency: 'RUR' };
const charge = {
  ...{ id: '5004', invoiceIdentifier: 'GIS-5004', payerIdentifier: '00 40 118203', category: 'TRNS0001' },
  ...{ description: 'Проезд', amount: '420.00', amountOriginal: '500.00', discountSize: '16', currCodeIso: 'RUB' },
};
/** What a page is opened with, unless it shows as much without. New pages are found by themselves. */
const states: Record<string, object> = {
  expired: { login: 'demo', oldPassword: '1' },
  deprecated: { os: 'android' },
  'registration/form': {
    mode: 1,
    settings: {
      agreeRules: { enabled: true, text: 'Согласен с правилами' },
      fields: ['phone', 'agreeRules', 'captchaAnswer'].map((fieldName) => ({ fieldName, show: true })),
    },
  },
  'registration/credentials': { data: { docId: '1', clientUuid: '1' } },
  pin: { mode: 'auth' },
  product: { id: card.id },
  'product/info': {
    title: 'Информация',
    data: [{ title: 'Сумма', value: 150, amount: true }],
    type: 'card',
    id: card.id,
  },
  'product/statement': { title: 'Выписка', productName: card.title, productId: card.id, productType: 'card' },
  'product/card-actions': { settings: { id: card.id, type: 'lockCard' } },
  'product/card-pin-change': { product: card },
  'product/additional-card': { id: card.id },
  'product/additional': { id: card.id, type: 'current' },
  'product/close': { product: card, type: 'account', accIdCards: [card], endAccIdCards: [card], docSettings: [] },
  'product/new-product/card-form': { card: cardProgrammes[0] },
  'product/new-product/credit-form': { id: creditTypes[0].id },
  'product/new-product/deposit-form': {
    deposit: { ...depositProgrammes[0], amount: 10_000, day: 91, depositIncome: 383, fullDepositAmount: 10_383 },
  },
  'product/repayment-credit': { credit: { id: '1040', creditInformation: { repaymentTypeConditions: '3' } } },
  'payment/selffree': { type: 'current' },
  'payment/credit': { id: '1040' },
  'payment/rur': { mode: 'gis_gmp' },
  'payment/service': { service: '301', name: 'ТСЖ' },
  'payment/terminal/:id': { group: 'all', name: 'Услуги' },
  'payment/confirm': {
    title: 'Перевод себе',
    details: [{ title: 'Со счёта', value: card.title }],
    totalAmount: { title: 'Итого', value: '150', currencyCode: '810' },
  },
  'payment/gis-document': { document: charge },
  'payment/gis-document-info': { document: charge },
  'payment/gis-document-payment': { document: charge, isSbp: true },
  'payment/gis-document-payment-result': { document: { ...charge, status: 'end', statusCaption: 'исполнен' } },
  'payment/invoices/payment': { invoices: [{ id: charge.id, amount: charge.amount, info: charge }] },
  'payment/invoices/document': { document: { name: 'СТС', identityDocType: 'sts' }, mode: 'create' },
  'payment/successful-payment': { successfulPaymentId: '1', isSendOnly: false },
  'payment/references/group': { code: 'certificates', title: 'Справки о счетах' },
  'payment/references/document': { docId: '5198', action: 'copy' },
  'payment/references/actions': {
    item: { id: '5199', title: 'Справка', statusCaption: 'НОВЫЙ', docDate: '2027-03-05', actions: ['copy', 'delete'] },
  },
  'other/references': { references: [{ name: 'Справка о наличии счетов' }] },
  'favourites/created': { id: '1', templateName: 'Себе', docType: 'doc_pay_selffree' },
};

interface Overlay extends HTMLElement {
  dismiss(): Promise<boolean>;
}

/** Open to whoever hasn't signed in. */
const isOutside = (address: string): boolean => /^(login|expired|deprecated|registration)/.test(address);

/** What keeps customers from reading or using what is in view. */
async function faults(page: Page): Promise<string[]> {
  const { violations } = await page.evaluate(
    async (options) => {
      const movements = document
        .getAnimations()
        .filter(({ effect }) => effect?.getComputedTiming().endTime !== Infinity);
      await Promise.allSettled(movements.map(({ finished }) => finished));
      const { axe } = window as unknown as { axe: { run(context: object, options: RunOptions): Promise<AxeResults> } };
      // The badge is for testers.
      return axe.run({ exclude: ['.version-badge'] }, options);
    },
    { resultTypes: ['violations'] } satisfies RunOptions,
  );
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ help, nodes }) => nodes.map(({ html, failureSummary }) => `${help}: ${html} ${failureSummary}`));
}

test('nothing on any page is hidden from a screen reader or too pale to read', async ({ page, app }) => {
  test.setTimeout(600_000);
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.addInitScript(axe);
  const awaited = new Set<Request>();
  page.on('request', (request) => request.resourceType() !== 'eventsource' && awaited.add(request));
  page.on('requestfinished', (request) => awaited.delete(request));
  page.on('requestfailed', (request) => awaited.delete(request));
  const check = (address: string) =>
    test.step(address, async () => {
      await app.go(address.replace(':id', 'all'), states[address], 'root');
      await expect.poll(() => awaited.size).toBe(0);
      await expect(page.locator('ion-loading, ion-app.taps-blocked')).toHaveCount(0);
      expect.soft(await faults(page), address).toEqual([]);
      await page.evaluate(() =>
        document.querySelectorAll<Overlay>('ion-alert, ion-modal').forEach((window) => void window.dismiss()),
      );
    });

  await app.start();
  const addresses = await app.addresses();
  expect(addresses, 'pages that states are meant for').toEqual(expect.arrayContaining(Object.keys(states)));
  for (const address of addresses.filter(isOutside)) await check(address);
  await app.go('login', undefined, 'root');
  await app.enterPassword();
  await app.choosePin();
  await page.getByRole('button', { name: 'Пропустить' }).click();
  await app.skipGuide();
  const inside = addresses.filter((address) => !isOutside(address) && address !== 'pin');
  for (const address of inside) await check(address);

  await app.go('payment/selffree', { type: 'current' }, 'root');
  await app.view.getByText('Сумма').first().click();
  await expect(page.locator('app-modal-payment-form').getByRole('textbox')).toBeVisible();
  expect.soft(await faults(page), 'the editor').toEqual([]);
  await check('pin');
});
