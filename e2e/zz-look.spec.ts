import { test } from './support/test.ts';
test('look', async ({ app, page, bank }) => {
  const shot = async (name: string) => { await page.waitForTimeout(900); await page.screenshot({ path: `/tmp/np-${name}.png` }); };
  await app.signIn();
  await app.go('product/new-product'); await app.view.locator('.banner').first().waitFor(); await shot('catalogue');
  await app.go('product/new-product/deposit-list'); await app.view.locator('app-new-deposit').first().waitFor(); await shot('list');
  await app.go('product/new-product/card-list'); await app.view.locator('app-new-card').first().waitFor(); await shot('cardlist');
  await app.go('product/new-product/card-details'); await app.view.locator('app-tabs').first().waitFor(); await shot('card');
  await app.view.getByRole('button', { name: 'Заказать' }).click(); await app.view.getByText('Срок готовности').waitFor(); await shot('cardform');
  await app.go('product/new-product/account'); await app.view.getByText('Процентная ставка').waitFor(); await shot('account');
  await app.go('product/new-product/credit-list'); await app.view.locator('app-new-credit').first().waitFor(); await shot('creditlist');
  await app.go('product/new-product/credit-details'); await app.view.locator('.description').first().waitFor(); await shot('credit');
  await app.view.getByRole('button', { name: 'Заявка' }).click(); await app.view.getByText('Срок готовности').waitFor(); await shot('creditform');
  const credit = (await bank.customer()).products.find(({ id }) => id === '1040')!;
  await app.go('product/repayment-credit', { credit }); await app.view.getByText('Сумма погашения').waitFor(); await shot('repay');
});
test('loan', async ({ app, page }) => {
  await app.signIn('second'); await app.expectPage('rfcl/notification');
  await app.view.getByText('Подписать').last().waitFor(); await page.waitForTimeout(900); await page.screenshot({ path: '/tmp/np-loan.png' });
});
