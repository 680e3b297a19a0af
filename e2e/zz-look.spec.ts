import { test } from './support/test.ts';
test('look', async ({ app, page }) => {
  const shot = async (name: string) => {
    await page.waitForTimeout(900);
    await page.screenshot({ path: `/tmp/np-${name}.png` });
  };
  await app.signIn();
  await app.go('product/new-product');
  await app.view.locator('.banner').first().waitFor();
  await shot('catalogue');
  await app.go('product/new-product/deposit-list');
  await app.view.locator('app-new-deposit').first().waitFor();
  await shot('list');
  await app.view.locator('app-header .end button').click();
  await shot('filters');
  await page.locator('app-new-deposit-filters').getByRole('button', { name: 'Применить' }).click();
  await page.waitForTimeout(600);
  await app.view.locator('app-new-deposit').first().click();
  await app.view.getByText('Счет списания').waitFor();
  await shot('form');
  await app.view.getByRole('button', { name: 'Ввести: Сумма вклада' }).click();
  await shot('typed');
  await app.view.getByRole('button', { name: 'Продолжить' }).click();
  await app.view.getByText('Наименование').waitFor();
  await shot('conditions');
});
test('loan', async ({ app, page }) => {
  await app.signIn('second');
  await app.expectPage('rfcl/notification');
  await app.view.getByText('Подписать').last().waitFor();
  await page.waitForTimeout(900);
  await page.screenshot({ path: '/tmp/np-loan.png' });
  await app.go('rfcl/result', { contentText: 'Отказаться от кредита без процентов можно в течение 14 дней.' });
  await page.waitForTimeout(900);
  await page.screenshot({ path: '/tmp/np-result.png' });
});
