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

test('letters that must be read open after the sign-in, the second when he has left the first', async ({
  app,
  bank,
  page,
}) => {
  await bank.settings({ 'MAIL/REQUIRED_READING': '1' });
  const mark = await app.hold('rest/personal/mail2clientfl/read/4001');
  await app.signIn();
  const letter = app.view.locator('app-correspondence-view');
  await mark.answered;
  await mark.release();
  await expect(letter).toContainText('Изменение тарифов по картам');
  await page.goBack();
  await expect(letter).toContainText('Осторожно: звонки от имени банка');
  await page.goBack();
  await app.expectPage('other/correspondence-list');
  await page.goBack();
  await app.expectPage('home');
});
