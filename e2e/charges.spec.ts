import { expect, test } from './support/test.ts';

test('the tab bar counts the charges of the customer, and asks for them once', async ({ app, bank, page }) => {
  await app.signIn();
  await expect(page.locator('app-tab-bar:visible').getByRole('button', { name: 'Оплата' })).toHaveText(/8$/);
  expect(await bank.requests('rest/personal/gis_gmp/invoices')).toHaveLength(1);
});
