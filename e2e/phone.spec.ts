import { expect, test } from './support/test.ts';

test('the network goes and comes back while the customer is asked for something', async ({ page, phone }) => {
  await page.goto('/');
  await expect(page.getByText('Мы заботимся о вашей безопасности')).toBeVisible();
  await phone.play('offline');
  const lost = page.locator('ion-alert', { hasText: 'Интернет недоступен' });
  await expect(lost).toBeVisible();
  await expect(lost.getByRole('button')).toHaveCount(0);
  await phone.play('online');
  await page.locator('ion-alert', { hasText: 'Интернет доступен' }).getByRole('button', { name: 'Ок' }).click();
  await expect(lost).toHaveCount(0);
  await page.getByRole('button', { name: 'Принять' }).click();
  await expect(page.getByLabel('Логин')).toBeVisible();
});

test('a link to the outside leaves the app as it is', async ({ page, phone }) => {
  await page.goto('/');
  await page.getByRole('link', { name: 'Политике конфиденциальности' }).click();
  await expect.poll(() => phone.opened()).toHaveLength(1);
  await expect(page.getByRole('button', { name: 'Принять' })).toBeVisible();
  const [policy] = await phone.opened();
  expect(await (await page.request.get(policy)).text()).toContain('>Политика конфиденциальности</h1>');
});

test('the code of an SMS writes itself into the prompt', async ({ page, app, bank }) => {
  await app.start();
  await app.enterPassword();
  await expect(page.getByText('Задайте код доступа')).toBeVisible();
  await app.enterPin();
  await expect(page.getByText('Подтвердите введенный код')).toBeVisible();
  await app.enterPin();
  const prompt = page.locator('ion-alert').getByRole('textbox');
  await expect(prompt).toHaveValue(/\d{4,}/);
  await expect(prompt).toHaveValue(await bank.code());
});
