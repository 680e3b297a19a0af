import { expect, test } from './support/test.ts';

for (const { chat, tab, count } of [
  { chat: '0', tab: 'Письма', count: '2' },
  { chat: '1', tab: 'Чат', count: '2' },
]) {
  test(`the tab bar counts what the bank wrote: ${tab}`, async ({ app, bank, page }) => {
    await bank.settings({ 'IQCHANNELS/ENABLED': chat });
    await app.signIn();
    await expect(page.locator('page-home').getByRole('button', { name: tab })).toContainText(count);
  });
}

test('a letter that must be read opens after the sign-in, once home has nothing more to show', async ({
  app,
  bank,
  page,
}) => {
  await bank.settings({ 'MAIL/REQUIRED_READING': '1' });
  await app.signIn();
  await app.expectPage('other/correspondence-view');
  await page.goBack();
  await app.expectPage('other/correspondence-list');
  await page.goBack();
  await app.expectPage('home');
});
