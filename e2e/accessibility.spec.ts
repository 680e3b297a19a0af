import { readFileSync } from 'node:fs';
import type { Locator, Page, Request } from '@playwright/test';
import type { AxeResults, RunOptions } from 'axe-core';
import { cardProgrammes } from '../demo-bank/data/card-programmes.ts';
import { creditTypes } from '../demo-bank/data/credit-types.ts';
import { depositProgrammes } from '../demo-bank/data/deposit-programmes.ts';
import { earlierDocumentsOf } from '../demo-bank/data/earlier-documents.ts';
import type { App } from './support/app.ts';
import { finger } from './support/finger.ts';
import type { Phone } from './support/phone.ts';
import { expect, test as base } from './support/test.ts';

const axe = readFileSync(new URL(import.meta.resolve('axe-core/axe.min.js')), 'utf8');

const card = { id: '1001', title: 'Зарплатная', cardnum: '4276 **** **** 4471', productType: 'card', currency: 'RUR' };
const charge = {
  ...{ id: '5004', invoiceIdentifier: 'GIS-5004', payerIdentifier: '00 40 118203', category: 'TRNS0001' },
  ...{ description: 'Проезд', amount: '420.00', amountOriginal: '500.00', discountSize: '16', currCodeIso: 'RUB' },
};
const contact = { capt: 'Служба поддержки', descr: 'Круглосуточно', phone: '88005550100', email: 'help@bank.example' };
const rows = [
  { title: 'Получатель', value: 'Управление Федерального казначейства по Заречной области' },
  { title: 'Счёт получателя', value: '03100643000000017200' },
  { title: 'Сумма', value: 1_250_000.5, amount: true },
];
const doneBefore = (kind: string): string =>
  String(8801 + earlierDocumentsOf('second').findIndex(({ docType }) => docType === kind));

/** The states of the pages that would be empty without one. The pages themselves come from the route tables. */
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
    data: rows,
    type: 'card',
    id: card.id,
  },
  'product/tariff': { title: 'Тариф', data: rows },
  'product/schedule': { title: 'График платежей', id: '1040', scheduleMode: true, iconBtns: ['save'] },
  'product/operations': { productId: card.id },
  'product/statement': { title: 'Выписка', productName: card.title, productId: card.id, productType: 'card' },
  'product/card-actions': { settings: { id: card.id, type: 'lockCard' } },
  'product/card-pin-change': { product: card },
  'product/additional-card': { id: card.id },
  'product/additional': { id: card.id, type: 'current' },
  'product/close': { product: card, type: 'account', accIdCards: [card], endAccIdCards: [card], docSettings: [] },
  'product/new-product/card-form': { card: cardProgrammes[0] },
  'product/new-product/card-details': { initialId: cardProgrammes[0].id },
  'product/new-product/credit-details': { id: creditTypes[0].id },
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
  'payment/invoices/requisites': { requisites: rows },
  'payment/invoices/document': { document: { name: 'СТС', identityDocType: 'sts' }, mode: 'create' },
  'payment/successful-payment': { successfulPaymentId: '1', isSendOnly: false },
  'payment/references/group': { code: 'certificates', title: 'Справки о счетах' },
  'payment/references/document': { docId: '5198', action: 'copy' },
  'payment/references/actions': {
    item: { id: '5199', title: 'Справка', statusCaption: 'НОВЫЙ', docDate: '2027-03-05', actions: ['copy', 'delete'] },
  },
  'other/references': { references: [{ name: 'Справка о наличии счетов' }] },
  'favourites/created': { id: '1', templateName: 'Себе', docType: 'doc_pay_selffree' },
  'favourites/edit': { id: '701' },
  'favourites/plan': { id: '701' },
  'other/contacts': { contactsList: [contact] },
  'other/contact': { contactInfo: contact },
  'other/news-view': {
    news: { id: '1', date: new Date(), title: 'Новый офис', content: '<p>Ждём вас <b>в Заречье</b>.</p>' },
  },
  'other/user-device-info': { device: { id: '1', name: 'Планшет Александры', lastLoginTime: Date.now() } },
  'other/sbp-pay-setup': { tokenIntentId: 'T100' },
};

/** The pages of what only the second customer has: a loan to sign, and a document of every kind. */
const statesOfSecond: Record<string, object | undefined> = {
  'rfcl/notification': undefined,
  'rfcl/result': { contentText: 'Деньги поступят на счёт через 48 часов.' },
  'product/legal-docs': { data: { id: '2040', productType: 'credit' } },
  'payment/p2p-result': {
    id: doneBefore('best2pay_transfer'),
    p2pUrl: '/api/public/card-to-card/return',
    order: { payee: 'На карту *7719', sum: '1550', currency: '810' },
  },
  'payment/sbp-details': { id: doneBefore('doc_sbp_transferbyqrcode'), docType: 'doc_sbp_transferbyqrcode' },
  'payment/invoices/result': { ids: [doneBefore('doc_invoice_sbp')], invoices: [{}], amount: 502 },
};

type Way = (app: App, phone: Phone) => Promise<unknown>;
const byLink =
  (link: string): Way =>
  async (app, phone) => {
    await app.go('home', undefined, 'root');
    await phone.play('openLink', link);
  };
const fromList =
  (address: string, entry: string): Way =>
  async (app) => {
    await app.go(address, undefined, 'root');
    await app.view.getByText(entry).first().click();
  };
/** Pages whose state comes from the bank are opened as a customer opens them. */
const ways: Record<string, Way> = {
  'payment/sbp-qr-payment': byLink('https://qr.sbp.example/KOFE'),
  'payment/sbp-sub-create': byLink('https://sub.sbp.example/KNIGI'),
  'payment/sbp-sub-existed': byLink('https://sub.sbp.example/KINO'),
  'payment/sbp-transfer-pull': byLink('https://sbp.example/auth/login/me2mepull/accept/9000001'),
  'payment/sbp-sub-edit': fromList('other/sbp-sub-list', 'Кинотеатр'),
  'other/correspondence-view': fromList('other/correspondence-list', 'Изменение тарифов по картам'),
};

interface Overlay extends HTMLElement {
  dismiss(): Promise<boolean>;
}

/** Whether the page opens without a sign-in. */
const isOutside = (address: string): boolean => /^(login|expired|deprecated|registration)/.test(address);

/** The serious accessibility faults that axe finds in what is in view. */
async function faults(page: Page): Promise<string[]> {
  const { violations } = await page.evaluate(
    async (options) => {
      const movements = document
        .getAnimations()
        .filter(({ effect }) => effect?.getComputedTiming().endTime !== Infinity);
      await Promise.allSettled(movements.map(({ finished }) => finished));
      const { axe } = window as unknown as { axe: { run(context: object, options: RunOptions): Promise<AxeResults> } };
      // The version badge is shown in test builds only.
      return axe.run({ exclude: ['.version-badge'] }, options);
    },
    { resultTypes: ['violations'] } satisfies RunOptions,
  );
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ help, nodes }) => nodes.map(({ html, failureSummary }) => `${help}: ${html} ${failureSummary}`));
}

/** The focus is nowhere or on an empty heading, so that a screen reader doesn't tell which page has come. */
const isSilent = (): boolean =>
  document.activeElement!.matches('body, h1:empty') &&
  !!document.querySelector('ion-router-outlet > .ion-page:not(.ion-page-hidden) h1');

/** Sums whose kopecks are a stop of their own on Android: it joins only texts that stand alone in what holds them. */
async function sumsInPieces(page: Page): Promise<unknown[]> {
  const tree = await page.context().newCDPSession(page);
  const { nodes } = await tree.send('Accessibility.getFullAXTree');
  await tree.detach();
  const byId = new Map(nodes.map((node) => [node.nodeId, node]));
  return nodes
    .filter(({ role, name, parentId }) => {
      const isBegun = role?.value === 'StaticText' && /\d,$/.test(String(name?.value));
      return isBegun && byId.get(parentId!)?.ignored;
    })
    .map(({ name }) => name?.value as unknown);
}

/** What reaches beyond the edge of the screen, unless it is moved sideways, is an ornament, or ends in an ellipsis. */
function tooWide(view: Element): string[] {
  const exempt =
    'app-slider, app-scroll-row, app-mobile-carousel, app-guide-page .slides, ion-item-options, app-canopy';
  const shortened = (element: Element | null): boolean =>
    !!element && (getComputedStyle(element).textOverflow === 'ellipsis' || shortened(element.parentElement));
  const text = document.createRange();
  const sticksOut = (element: Element): boolean => {
    const texts = [...element.childNodes].filter((node) => node instanceof Text);
    const boxes = shortened(element) ? [] : texts.map((node) => (text.selectNode(node), text.getBoundingClientRect()));
    if (!shortened(element.parentElement)) boxes.push(element.getBoundingClientRect());
    return boxes.some(({ left, right, width }) => width > 1 && (left < -1 || right > view.clientWidth + 1));
  };
  const found = [...view.querySelectorAll(':not(svg *)')].filter(
    (element) =>
      !element.closest(exempt) && element.checkVisibility({ visibilityProperty: true }) && sticksOut(element),
  );
  return found
    .filter(({ parentElement }) => !found.includes(parentElement!))
    .map(({ localName, className, textContent }) => `${localName}.${className}: ${textContent.slice(0, 80)}`);
}

/** One notice, which stays for all pages that follow, also after a link. It is out of sight, so that it covers nothing. */
async function keepNotice(page: Page, app: App): Promise<void> {
  await page.evaluate(() =>
    document.addEventListener('ionToastWillPresent', ({ target }) => Object.assign(target!, { duration: 0 })),
  );
  await app.go('product/card-pin-change', { product: card });
  await app.view.getByRole('button', { name: '1', exact: true }).click();
  await app.view.getByRole('button', { name: 'Подтвердить' }).click();
  const notice = page.locator('ion-toast', { hasText: 'от 4 до 6 символов' });
  await expect(notice).toBeVisible();
  await notice.evaluate((element) => Object.assign(element, { hidden: true, dismiss: () => Promise.resolve(false) }));
}

/** The buttons that the notice would cover, and that can't be scrolled away from below it. */
async function belowNotice(view: Element): Promise<string[]> {
  const notice = document.querySelector('ion-toast');
  if (!notice) return [];
  const frame = (): Promise<unknown> => new Promise(requestAnimationFrame);
  notice.removeAttribute('hidden');
  await frame();
  await frame();
  const place = notice.shadowRoot!.querySelector('.toast-wrapper')!.getBoundingClientRect();
  notice.toggleAttribute('hidden', true);
  const scrolls = (element: Element): boolean => {
    const above = element.assignedSlot ?? element.parentElement ?? (element.getRootNode() as ShadowRoot).host;
    const isLonger = element.scrollHeight > element.clientHeight + 1;
    return (isLonger && getComputedStyle(element).overflowY === 'auto') || (!!above && scrolls(above));
  };
  return [...view.querySelectorAll('button')]
    .filter((button) => {
      const { top, bottom } = button.getBoundingClientRect();
      const isSeen = button.checkVisibility({ visibilityProperty: true });
      return isSeen && top < place.bottom && bottom > place.top && !scrolls(button);
    })
    .map(({ ariaLabel, textContent }) => ariaLabel ?? textContent.trim());
}

const test = base.extend<{ check: (address: string, state?: object) => Promise<void> }>({
  check: async ({ page, app, phone }, use) => {
    await page.addInitScript(axe);
    const awaited = new Set<Request>();
    page.on('request', (request) => request.resourceType() !== 'eventsource' && awaited.add(request));
    page.on('requestfinished', (request) => awaited.delete(request));
    page.on('requestfailed', (request) => awaited.delete(request));

    await use((address, state = states[address]) =>
      test.step(address, async () => {
        const path = address.replace(':id', 'all');
        // The pages of payments also go by their bare addresses.
        const arrived = new RegExp(`/${path.replace(/^payment\//, '')}([;?]|$)`);
        await (ways[address]?.(app, phone) ?? app.go(path, state, 'root'));
        await expect(page).toHaveURL(arrived);
        await expect(page.locator('ion-router-outlet > .ion-page:not(.ion-page-hidden)')).toHaveCount(1);
        // The chat lies over its page.
        const content =
          address === 'chat'
            ? page.locator('#iqchannels-widget-container')
            : app.view.locator('ion-content').or(app.view).last();
        await expect.soft(content, `${address} has content`).toHaveText(/[а-я]/i, { useInnerText: true });
        // Ionic moves only what the page holds directly.
        await expect.soft(app.view.locator('> .ion-page'), `${address} slides in`).toHaveCount(1);
        await expect.poll(() => awaited.size).toBe(0);
        await expect(page.locator('ion-loading, ion-app.taps-blocked')).toHaveCount(0);
        await expect.soft(app.view.locator('app-load-again:visible'), `${address} has loaded`).toHaveCount(0);
        // A list that is drawn anew while it is examined seems to have no texts.
        await expect
          .configure({ soft: true })
          .poll(() => faults(page), { message: address, timeout: 30_000 })
          .toEqual([]);
        expect.soft(await page.evaluate(isSilent), `${address} comes unheard`).toBe(false);
        expect.soft(await sumsInPieces(page), `${address} tells sums in one piece`).toEqual([]);
        expect.soft(await app.view.evaluate(tooWide), `${address} fits the screen`).toEqual([]);
        expect.soft(await app.view.evaluate(belowNotice), `${address} below a notice`).toEqual([]);
        expect.soft(page.url(), `${address} stays open`).toMatch(arrived);
        await page.evaluate(() =>
          document.querySelectorAll<Overlay>('ion-alert, ion-modal').forEach((window) => void window.dismiss()),
        );
      }),
    );
  },
});

test.describe('readable, open to a screen reader, and no wider than the narrowest phone', () => {
  test.use({ viewport: { width: 320, height: 844 }, motion: false });
  test.describe.configure({ timeout: 600_000 });

  test('the pages before the sign-in', async ({ app, check }) => {
    await app.start();
    const addresses = await app.addresses();
    const prepared = Object.keys({ ...states, ...statesOfSecond, ...ways });
    expect(addresses, 'pages that states are meant for').toEqual(expect.arrayContaining(prepared));
    for (const address of addresses.filter(isOutside)) await check(address);
  });

  for (const [name, isMeant] of [
    ['the pages of payments', (address: string) => address.startsWith('payment')],
    ['all other pages', (address: string) => !address.startsWith('payment')],
  ] as const) {
    test(name, async ({ page, app, check }) => {
      await app.signIn();
      await keepNotice(page, app);
      for (const address of (await app.addresses()).filter(isMeant))
        if (!isOutside(address) && !(address in statesOfSecond) && address !== 'pin') await check(address);
      await expect(page.locator('ion-toast'), 'the notice has stayed for all of them').toHaveCount(1);
    });
  }

  test('the pages of the second customer', async ({ page, app, check }) => {
    // His charge is still on its way, and the page of its result would wait for it.
    await page.route(/\/byid\?/, async (route) => {
      const response = await route.fetch();
      await route.fulfill({ response, body: (await response.text()).replaceAll('"gis_notify"', '"end"') });
    });
    await app.signIn('second');
    await app.expectPage('rfcl/notification');
    for (const [address, state] of Object.entries(statesOfSecond)) await check(address, state);
  });

  test('the step editor and the PIN page', async ({ page, app, check }) => {
    await app.signIn();
    await app.go('payment/selffree', { type: 'current' }, 'root');
    await app.view.getByText('Сумма').first().click();
    const editor = page.locator('app-modal-payment-form');
    await expect(editor.getByRole('textbox')).toBeVisible();
    await expect(page.getByRole('dialog', { name: 'На свой счёт/карту' })).toBeVisible();
    expect.soft(await faults(page), 'the editor').toEqual([]);
    await check('pin');
  });
});

test('the largest text of an Android phone, which enlarges only letters and their lines, cuts off nothing', async ({
  page,
  app,
}) => {
  await page.addInitScript(() => {
    document.addEventListener('DOMContentLoaded', () => {
      const style = document.createElement('style');
      style.textContent = '* { text-size-adjust: 200% !important; }';
      document.head.append(style);
    });
  });
  const cutOff = (text: Locator): Promise<number> =>
    text.evaluate(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight);
  await app.signIn();
  await page.setViewportSize({ width: 320, height: 844 });
  const refresher = page.locator('page-home ion-refresher');
  await expect(refresher).toBeAttached();
  const hand = await finger(page);
  await hand.down(app.view.getByText('Карты', { exact: true }));
  await hand.move(0, 40);
  const pulling = (await refresher.getByText('Потяните для обновления').boundingBox())!;
  const area = (await refresher.boundingBox())!;
  expect(pulling.y + pulling.height).toBeLessThanOrEqual(area.y + area.height);
  await hand.up();
  await app.view.getByRole('button', { name: 'Аренда гаража' }).click();
  await app.answer('Платёж не выполнен', 'Отменить');
  const notice = page.locator('ion-toast').getByText('успешно отменён');
  await expect.poll(async () => (await notice.boundingBox())?.width ?? 0).toBeGreaterThan(200);
  await app.go('operations', undefined, 'root');
  await app.view.locator('app-operations-item', { hasText: '-' }).first().click();
  const end = page.locator('app-operations-info app-operation-amount small');
  await expect(end).toBeInViewport({ ratio: 1 });
  await page.locator('app-operations-info .beside').click({ position: { x: 5, y: 5 } });
  await app.view.getByRole('button', { name: 'Фильтр' }).click();
  for (const name of ['Сумма от', 'Сумма до']) {
    const label = page.locator('app-operations-filters').getByText(name);
    expect(await label.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth), name).toBe(0);
  }
  await page.locator('app-operations-filters .beside').click({ position: { x: 5, y: 5 } });
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await app.go('payment/terminal/all', { group: 'all', name: 'Услуги' });
  await expect(app.view.getByText('Благотворительность')).toBeVisible();
  await app.go('payment/sbp');
  await expect(app.view.getByRole('button', { name: 'Назад' })).toBeInViewport({ ratio: 1 });
  await app.view.locator('app-payment-form-row', { hasText: 'Код страны' }).getByRole('button').first().click();
  const country = page.locator('app-option-list .caption').first();
  await expect(country).toBeVisible();
  expect(await cutOff(country)).toBeLessThan(4);
});

test('the large text of an iPhone, which enlarges "rem", cuts off neither buttons nor what tells one thing from another', async ({
  page,
  app,
  phone,
}) => {
  await page.setViewportSize({ width: 375, height: 667 });
  const expectWhole = async (text: Locator): Promise<void> => {
    await expect.soft(text).toBeInViewport({ ratio: 1 });
    expect.soft(await text.evaluate((it) => it.scrollWidth - it.clientWidth), await text.innerText()).toBe(0);
  };
  await app.signIn();
  await page.evaluate(() => (document.documentElement.style.fontSize = '200%'));
  await app.go('operations', undefined, 'root');
  for (const name of ['График', 'Сохранить']) await expectWhole(app.view.getByRole('button', { name }));
  await expectWhole(app.view.locator('app-operations-item .when').first());

  await app.go('product/repayment-credit', states['product/repayment-credit']);
  const kind = app.view.locator('app-form-select').getByRole('button');
  await kind.click();
  await page.getByRole('radio', { name: 'Частичное, с уменьшением срока' }).click();
  await page.getByRole('button', { name: 'Выбрать' }).click();
  await expect(kind).toContainText('Частичное, с уменьшением срока');
  await expectWhole(kind);

  await app.go('payment/references/document', states['payment/references/document']);
  await app.view.getByRole('button', { name: 'Отделение' }).click();
  await expectWhole(page.locator('app-mobile-modal-payment').getByRole('button', { name: 'Далее' }));
  await page.getByRole('button', { name: 'Применить' }).click();

  await app.go('other', undefined, 'root');
  const terms = app.view.getByRole('button', { name: 'Условия обслуживания' });
  await terms.scrollIntoViewIfNeeded();
  await expectWhole(terms);
  await app.view.getByRole('button', { name: 'Выход' }).click();
  for (const name of ['Отмена', 'Подтвердить'])
    await expectWhole(page.getByRole('alertdialog').getByRole('button', { name }));
  await page.getByRole('button', { name: 'Отмена' }).click();

  await page.setViewportSize({ width: 320, height: 568 });
  const rate = app.view.locator('app-exchange-rates-block').getByRole('cell', { name: '79,45' });
  await rate.scrollIntoViewIfNeeded();
  await expectWhole(rate);
  await app.go('operations', undefined, 'root');
  await app.view.getByRole('button', { name: 'График' }).click();
  await app.view.locator('app-operations-groups').getByRole('button').first().click();
  await expectWhole(app.view.locator('app-operations-pie app-amount'));
  await app.go('product/new-product/deposit-list');
  const offer = app.view.locator('app-new-deposit .pair').first();
  await offer.scrollIntoViewIfNeeded();
  await expectWhole(offer);
  await app.view.getByRole('button', { name: 'Фильтр' }).click();
  await expectWhole(page.locator('app-new-deposit-filters').getByRole('button', { name: 'Сбросить' }));
  await page.locator('app-new-deposit-filters').getByRole('button', { name: 'Применить' }).click();
  await app.go('payment/references/document', { docId: '5196', action: 'copy' });
  const attach = app.view.getByRole('button', { name: 'Прикрепить файлы' });
  await attach.scrollIntoViewIfNeeded();
  await expectWhole(attach);
  await app.go('payment/curr', { type: 'anotherBankAccount' });
  await app.view.getByRole('button', { name: 'IBAN' }).click();
  await expectWhole(page.locator('app-option-list .note').first());
  await page.locator('app-modal-payment-form').getByRole('button', { name: 'Применить' }).click();

  // Who has yet to join fast payments has more to read above the total.
  await page.route('**/connect_agree/check', (route) => route.fulfill({ json: { connectAgree: '0' } }));
  await ways['payment/sbp-transfer-pull'](app, phone);
  await expect(app.view.getByText('Включить переводы через СБП')).toBeInViewport();
  await expectWhole(app.view.locator('.total app-amount'));

  await app.go('other/settings', undefined, 'root');
  await app.view.getByText('Сменить код доступа').click();
  for (const title of ['новый код', 'Подтвердите']) {
    await expect(page.locator('ion-modal')).toContainText(title);
    await app.enterPin();
  }
  await expectWhole(page.getByRole('alertdialog').getByText('Осталось 3 попытки'));
});
