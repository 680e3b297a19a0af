import { moved, Payment } from './support/payment.ts';
import { expect, test } from './support/test.ts';

const [card, credit] = ['2001', '2040'];

test('a credit is paid once, also when the answer to the code is lost', async ({ page, app, bank }) => {
  const form = new Payment(page, app);
  await app.signIn('second');
  // The second customer is first shown the notice of his loan.
  await app.expectPage('rfcl/notification');
  const before = await bank.balances('second');
  const amount = app.view.getByLabel('Сумма погашения');
  const debt = async () => (await bank.balances('second'))[credit].toLocaleString('ru', { minimumFractionDigits: 2 });
  const paid = app.view.getByRole('group', { name: 'Кредит', exact: true });

  await app.go('payment/credit', { id: credit });
  await expect(amount).toHaveValue(/^\d+ \d{3},\d\d$/);
  await expect(paid).toHaveText(`${await debt()} ₽ Кредит на ремонт`);
  await amount.fill(String(before[card] + 1));
  await form.next('Оплатить');
  await app.confirm();
  await app.answer('Недостаточно средств', 'Закрыть');
  await app.expectPage('home');
  expect(await moved(bank, before, 'second')).toEqual({});

  await app.go('payment/credit', { id: credit });
  await amount.fill('12500.50');
  await bank.fault({ path: 'rest/personal/document/confirmation/check', drop: 'after' });
  await form.next('Оплатить');
  await app.confirm();
  await expect(page.getByText('Успешно!')).toBeVisible({ timeout: 20_000 });
  expect(await moved(bank, before, 'second')).toEqual({ [card]: -12500.5, [credit]: -9159.87 });

  const again = async () => {
    await app.view.getByRole('button', { name: 'Повторить' }).click();
    await app.expectPage('payment/credit');
    await expect(paid).toContainText(await debt());
  };
  await again();
  const due = app.view.getByLabel('Дата очередного платежа');
  const day = await due.inputValue();
  await form.pay();
  expect(await moved(bank, before, 'second')).toEqual({ [card]: -25001, [credit]: -21660.37 });
  // What was due on that day is paid now.
  await again();
  await expect(due).toHaveValue(/^\d\d\.\d\d\.\d{4}$/);
  await expect(due).not.toHaveValue(day);
});

test('who steps back while the outcome loads learns of it all the same', async ({ page, app }) => {
  const form = new Payment(page, app);
  await app.signIn();
  await app.go('payment/credit', { id: '1040' });
  await expect(app.view.getByLabel('Сумма погашения')).toHaveValue(/\d/);
  await form.next('Оплатить');
  await expect(page.locator('ion-alert input')).toBeVisible();
  await app.confirmAndStepBack();
  await app.expectPage('home');
});
