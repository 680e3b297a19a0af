import { cardProgrammes } from '../demo-bank/data/card-programmes.ts';
import { Payment } from './support/payment.ts';
import { expect, test } from './support/test.ts';

/** Orders that are complete as they open, and their buttons. */
const orders: [address: string, button: string, state?: object][] = [
  ['payment/credit', 'Оплатить', { id: '1040' }],
  ['product/new-product/account', 'Открыть счет'],
  ['product/new-product/card-form', 'Далее', { card: cardProgrammes[0] }],
  ['other/sbp-pay-setup', 'Подключить', { tokenIntentId: 'T100' }],
];

test('where the bank sets nothing for its forms there is nothing to tick, and orders go out', async ({
  app,
  bank,
  page,
}) => {
  await bank.settings({ 'FORMS/PLAIN': '1' });
  await app.signIn();
  for (const [address, button, state] of orders) {
    await app.go(address, state);
    await expect(app.view.getByRole('button', { name: button, exact: true }), address).toBeEnabled();
  }

  const form = new Payment(page, app);
  await app.go('payment/p2p');
  await form.fill('CVC2/CVV2', '417');
  await form.fill('Сумма списания', '1500');
  await expect(app.view.getByText('итого к списанию')).toBeVisible();
  await form.next();
  await expect(page.frameLocator('iframe').getByText('Подтверждение перевода')).toBeVisible();
});
