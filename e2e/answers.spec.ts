import type { Fault } from '../demo-bank/core/faults.ts';
import type { App } from './support/app.ts';
import { expect, test } from './support/test.ts';

const [salary, credit] = ['1001', '1004'];

/** Orders a transfer from the credit card, which costs 3.9 %, up to the confirmation page or an alert. */
async function order(app: App): Promise<void> {
  await app.go('payment/selffree', {
    type: 'current',
    template: { accId: credit, corrAccId: salary, payAmount: '1000' },
  });
  await app.view.getByRole('button', { name: 'Далее' }).click();
}

test("a gateway's page in place of the fee is a failure, not a fee of zero", async ({ page, app, bank }) => {
  await app.signIn();
  const before = await bank.balances();
  await bank.fault({ path: 'rest/personal/document/create/selffree?mode=commission', page: true });
  await order(app);
  await app.answer('Ошибка сервера', 'Ок');
  await app.expectPage('payment/selffree');

  await app.view.getByRole('button', { name: 'Далее' }).click();
  await app.expectPage('payment/confirm');
  await expect(app.view.getByText('39,00 ₽', { exact: true })).toBeVisible();
  await app.view.getByRole('button', { name: 'Оплатить' }).click();
  await app.confirm();
  await expect(page.getByText('Успешно!')).toBeVisible();
  const after = await bank.balances();
  expect([before[credit] - after[credit], after[salary] - before[salary]].map(Math.round)).toEqual([1039, 1000]);
});

test("a gateway's page confirms nothing, and the next tap pays once", async ({ page, app, bank }) => {
  await app.signIn();
  await order(app);
  await app.expectPage('payment/confirm');
  const pay = app.view.getByRole('button', { name: 'Оплатить' });
  await bank.fault({ path: 'rest/personal/document/confirmation/request', page: true, times: 2 });
  await pay.click();
  const alert = page.getByRole('alertdialog');
  await expect(alert).toContainText('Ошибка');
  await expect(alert).not.toContainText('gateway');
  await expect(page.getByText('Успешно!')).toHaveCount(0);
  await alert.getByRole('button').click();

  await pay.click();
  await app.confirm();
  await expect(page.getByText('Успешно!')).toBeVisible();
  expect((await bank.documents()).map(({ confirmed }) => confirmed)).toEqual([true]);
});

const troubles: [string, Fault][] = [
  ["a gateway's page", { path: '', page: true }],
  ['its refusal', { path: '', page: true, status: 401 }],
  ['a plain text', { path: '', body: 'Ведутся работы' }],
  ['an empty record', { path: '', body: {} }],
];
for (const [what, fault] of troubles) {
  test(`${what} in place of every answer neither unlocks the app nor completes a registration`, async ({
    page,
    app,
    bank,
  }) => {
    await page.clock.install();
    await app.signIn();
    await page.clock.runFor(301_000);
    await app.expectPage('pin');
    await bank.fault({ ...fault, times: 99, unsigned: true });
    await app.enterPin('2748');
    await app.answer('Ошибка подключения к серверу.', 'OK');
    await app.expectPage('pin');

    await bank.mend();
    await app.enterPin('2748');
    await app.answer('Неправильный ПИН-код', 'Ок');
    await app.enterPin();
    await app.expectPage('home');
  });
}
