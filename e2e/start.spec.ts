import { expect, test } from './support/test.ts';

test('the app opens in Russian and draws its first page', async ({ page, bank }) => {
  await page.goto('/');
  await expect(page).toHaveTitle('Банк');
  await expect(page.locator('ion-app')).toBeVisible();
  expect(await bank.documents()).toEqual([]);
});
