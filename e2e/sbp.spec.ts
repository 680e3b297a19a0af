import { expect, test } from './support/test.ts';

const link = (id: string): string => `https://sbp.example/auth/login/me2mepull/accept/${id}`;

test('another bank’s request for money opens after the sign-in, and only for the customer it is about', async ({
  app,
  page,
  phone,
}) => {
  await app.start();
  await phone.play('openLink', link('9000001'));
  await app.enterPassword();
  await app.choosePin();
  await page.getByRole('button', { name: 'Пропустить' }).click();
  await app.expectPage('payment/sbp-transfer-pull');

  await phone.play('openLink', link('9000002'));
  await expect(page.locator('ion-alert')).toContainText('Документ не найден');
});
