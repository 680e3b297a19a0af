import type { Page } from '@playwright/test';
import type { App } from './support/app.ts';
import { moved, Payment } from './support/payment.ts';
import { expect, test } from './support/test.ts';

const child = '1003';

/** From a scanned card to one of the bank: all but the tap on "Далее". */
async function fill(page: Page, app: App): Promise<Payment> {
  const form = new Payment(page, app);
  await app.go('payment/p2p', { corrCardId: child });
  await app.view.getByRole('button', { name: 'Сканировать карту' }).first().click();
  await expect(form.field('Срок')).toContainText('12/29');
  await form.fill('CVC2/CVV2', '417');
  await form.fill('Сумма списания', '1500');
  await app.view.getByRole('checkbox').check({ force: true });
  await expect(app.view.getByText('Комиссия 50,00, итого к списанию')).toBeVisible();
  return form;
}

/** Up to the provider's page. */
async function send(page: Page, app: App, question?: string) {
  await (await fill(page, app)).next();
  if (question) await app.answer(question, 'Отправить');
  const provider = page.frameLocator('iframe');
  await expect(provider.getByText('Подтверждение перевода')).toBeVisible();
  return provider;
}

test('a transfer whose page is closed or refuses moves nothing, and says so', async ({ page, app, bank }) => {
  await app.signIn();
  const before = await bank.balances();
  await send(page, app);
  await page.getByRole('button', { name: 'Закрыть' }).click();
  await app.answer('Перевод не подтверждён', 'Ок');
  await app.expectPage('payments');

  await (await send(page, app)).getByText('Отказать').click();
  await expect(app.view.getByText('Банк карты отклонил операцию')).toBeVisible({ timeout: 20_000 });
  expect(await moved(bank, before)).toEqual({});
  expect((await bank.documents()).map(({ status }) => status)).toEqual(['new', 'decline']);
});

test("a transfer that the bank hasn't heard of from the provider is in doubt, and the next one asks", async ({
  page,
  app,
  bank,
}) => {
  await page.clock.install();
  await app.signIn();
  await bank.fault({ path: 'rest/personal/best2pay/check', drop: 'before' });
  const provider = await send(page, app);
  // The SMS of the card's bank is late.
  await page.clock.runFor(301_000);
  await provider.getByText('Подтвердить', { exact: true }).click();
  await app.answer(
    'Возможно, операция уже выполняется. Прежде чем повторить её, проверьте, не списались ли деньги.',
    'Ок',
  );
  await app.expectPage('payments');
  await send(page, app, 'Возможно, предыдущая операция уже выполняется: Перевод с карты на карту, 1 550,00 ₽');
  expect(await bank.documents('best2pay_transfer')).toHaveLength(2);
});

test('the lock takes the page of the provider along when he has left it alone', async ({ page, app }) => {
  await page.clock.install();
  await app.signIn();
  await send(page, app);
  await page.clock.runFor(901_000);
  await app.expectPage('pin');
  await expect(page.locator('iframe')).toHaveCount(0);
  await app.enterPin();
  await app.expectPage('home');
  await send(page, app, 'Возможно, предыдущая операция уже выполняется: Перевод с карты на карту, 1 550,00 ₽');
});

test("a transfer that the phone can't write down is the one that the next tap sends", async ({ page, app, bank }) => {
  await app.signIn();
  const before = await bank.balances();
  const form = await fill(page, app);
  await page.evaluate(() => {
    const write = Storage.prototype.setItem;
    let failures = 1;
    Storage.prototype.setItem = function (key, value) {
      if (key === '_myDb/unansweredOrders' && failures-- > 0) throw new Error('full');
      write.call(this, key, value);
    };
  });
  await form.next();
  await app.answer('Запрос в банк не отправлен', 'Ок');
  await form.fill('CVC2/CVV2', '905');
  await form.next();
  await expect(page.locator('iframe')).toHaveAttribute('src', /&cvc=905$/);
  await page.frameLocator('iframe').getByText('Подтвердить', { exact: true }).click();
  await expect(app.view.getByText('Успешно!')).toBeVisible({ timeout: 20_000 });
  expect(await bank.documents('best2pay_transfer')).toHaveLength(1);
  expect(await moved(bank, before)).toEqual({ [child]: 1500 });
});

test('a transfer on its way is no refusal, and one that arrived is a success', async ({ page, app, bank }) => {
  await app.signIn();
  const before = await bank.balances();
  await bank.settings({ OUTCOME: 'wait' });
  await (await send(page, app)).getByText('Подтвердить', { exact: true }).click();
  await expect(app.view.getByText('В обработке')).toBeVisible({ timeout: 20_000 });
  await expect(app.view.getByRole('button', { name: 'Повторить' })).toBeHidden();
  await app.view.getByRole('button', { name: 'Продолжить' }).click();
  await app.expectPage('payments');

  await bank.settings({ OUTCOME: 'end' });
  await (await send(page, app)).getByText('Подтвердить', { exact: true }).click();
  await expect(app.view.getByText('Успешно!')).toBeVisible({ timeout: 20_000 });
  expect(await moved(bank, before)).toEqual({ [child]: 3000 });
});
