import { moved, Payment } from './support/payment.ts';
import { expect, test } from './support/test.ts';

const [salary, dollars] = ['1001', '1012'];

test('dollars are bought for the sum shown, and never for an old one', async ({ page, app, bank }) => {
  const form = new Payment(page, app);
  await app.signIn();
  const before = await bank.balances();
  const rate = await app.hold('rest/personal/conversion');
  await app.go('payment/currency-exchange', { template: { exchangeType: 'sell', currencyCode: '840' } });
  // Before the rate there is nothing to agree to.
  await expect(app.view.getByRole('checkbox', { includeHidden: true })).toHaveCSS('visibility', 'hidden');
  await rate.release();
  await expect(app.view.getByText('1 $ = 79.45 ₽').first()).toBeVisible();
  // The account in dollars passes by among those that pay.
  const payer = app.view.getByRole('group', { name: 'Счет списания' });
  await payer.press('ArrowLeft');
  await expect(payer.getByRole('status')).toContainText('Долларовый счёт');
  await payer.press('ArrowRight');
  const [debit, credit] = ['Сумма к списанию, RUR', 'Сумма к зачислению, USD'];
  const shown = (sum: string) => app.view.getByRole('button', { name: `${debit}: ${sum}`, exact: true });
  await form.fill(credit, '20');
  await expect(shown('1 589,00')).toBeVisible();

  await bank.fault({ path: 'rest/personal/conversion', status: 500, times: 2 });
  await form.fill(credit, '200');
  await expect(app.view.getByText('Курс перевода не найден')).toBeVisible();
  await expect(shown('')).toBeVisible();
  const agreement = app.view.getByRole('checkbox');
  await agreement.check({ force: true });
  await expect(app.view.getByRole('button', { name: 'Далее' })).toBeDisabled();
  await agreement.uncheck({ force: true });
  await app.view.getByRole('button', { name: 'Повторить' }).click();
  await expect(shown('15 890,00')).toBeVisible();

  await form.fill(debit, '15890');
  await expect(app.view.getByRole('button', { name: `${credit}: 200,00` })).toBeVisible();
  await expect(app.view.getByText('Курс перевода не найден')).toBeHidden();
  await agreement.check({ force: true });
  await form.next();
  await expect(form.row('Итого к зачислению')).toHaveText('200,00 $');
  await form.next('Перевести');
  await app.confirm();
  await expect(page.getByText('Успешно!')).toBeVisible();
  expect(await moved(bank, before)).toEqual({ [salary]: -15890, [dollars]: 200 });
});

test('an account in a missing currency can be opened instead', async ({ page, app, bank }) => {
  await app.signIn();
  await app.go('payment/currency-exchange', { template: { exchangeType: 'sell', currencyCode: '978' } });
  await expect(app.view.getByText('Вы можете прямо сейчас открыть новый счет в EUR')).toBeVisible();
  await app.view.getByRole('button', { name: 'Открыть новый счет онлайн' }).click();
  await app.expectPage('product/new-product/account');
  expect(await bank.documents()).toEqual([]);

  await app.view.locator('app-agree-rules .box').click();
  await app.view.getByRole('button', { name: 'Открыть счет' }).click();
  await app.confirm();
  const accounts = await app.hold('rest/personal/document/create/selfconv');
  await app.view.getByRole('button', { name: 'Продолжить' }).click();
  await app.expectPage('payment/currency-exchange');
  await expect(page.getByText('Пожалуйста, подождите...')).toBeVisible();
  await accounts.release();
  const credit = app.view.getByText('Сумма к зачислению, EUR').first();
  await expect(credit).toBeVisible();
  // The new account passes by among those that pay, too.
  const payer = app.view.getByRole('group', { name: 'Счет списания' });
  for (const passed of ['Счёт в евро', 'Долларовый счёт']) {
    await payer.press('ArrowLeft');
    await expect(payer.getByRole('status')).toContainText(passed);
  }
  await expect(credit).toBeVisible();
});
