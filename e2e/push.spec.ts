import { devices } from '@playwright/test';
import { expect, test } from './support/test.ts';

test.use({ userAgent: devices['Pixel 7'].userAgent });

test('a push about the chat opens it, but never past the PIN', async ({ app, page, bank }) => {
  const open = (event_id: string) =>
    page.evaluate((id) => {
      const push = { event_id: id, cloud_id: id, title: 'Сообщение из чата', body: 'Здравствуйте!' };
      (window as unknown as { phone: { push(payload: object): void } }).phone.push(push);
    }, event_id);
  const close = () => page.getByRole('button', { name: 'OK' }).click();

  await app.signIn();
  await open('1');
  await close();
  await app.expectPage('chat');

  await app.restart();
  await app.expectPage('pin');
  await open('2');
  await close();
  await app.expectPage('pin');
  await app.enterPin();
  await app.expectPage('chat');
  expect(await bank.requests('public/json?service=push_status')).not.toEqual([]);
});
