import type { Page } from '@playwright/test';
import { Payment } from './support/payment.ts';
import { expect, test } from './support/test.ts';

async function paste(page: Page, text: string): Promise<void> {
  await expect(page.locator('app-modal-payment-form').getByRole('textbox')).toBeFocused();
  await page.evaluate((text) => navigator.clipboard.writeText(text), text);
  await page.keyboard.press('ControlOrMeta+V');
}

test.use({ permissions: ['clipboard-read', 'clipboard-write'] });

test('a sum from a message is paid as it was meant', async ({ page, app, bank }) => {
  await app.signIn();
  const { '1001': before } = await bank.balances();
  await app.go('payment/selffree');
  await app.view.getByText('Сумма платежа').click();
  await paste(page, '500');
  await paste(page, 'С тебя 1 234,56 руб.');
  await page.getByRole('button', { name: 'Применить' }).click();
  await app.expectPage('payment/confirm');
  await expect(app.view.getByText('1 234,56 ₽').first()).toBeVisible();
  await app.view.getByRole('button', { name: 'Оплатить' }).click();
  await app.confirm();
  await expect(page.getByText('Успешно!')).toBeVisible();
  expect(before - (await bank.balances())['1001']).toBeCloseTo(1234.56);
});

test('another account and another sum take the place of the old ones', async ({ page, app }) => {
  const form = new Payment(page, app);
  const put = async (title: string, text: string): Promise<void> => {
    await form.field(title).getByRole('button').first().click();
    await paste(page, text);
    await form.apply();
  };
  await app.signIn();
  const payee = { corrBankBik: '040000715', corrAccNumber: '40817810300000771503', corrInn: '7805120001' };
  await app.go('payment/rur', { template: { corrType: 'UL', corrDirection: '1', ...payee, amount: '500.00' } });
  await put('БИК банка получателя', '040 000 523');
  await put('Счет получателя', '40702810400000332081');
  await put('ИНН получателя', '7804007320');
  await put('КПП получателя', 'ИНН/КПП 7804007320/780401001, БИК 040000523');
  await put('Сумма перевода', '700');
  await expect(app.view).toContainText('Северный Причал');
  await expect(form.field('Счет получателя')).toContainText('40702 810 4 00000332081');
  await expect(form.field('ИНН получателя')).toContainText(/\D7804007320$/);
  await expect(form.field('КПП получателя')).toContainText('780401001, БИК');
  await expect(form.field('Сумма перевода')).toContainText(/\D700,00$/);
});

test('marks that nobody sees belong to no number', async ({ page, app }) => {
  const form = new Payment(page, app);
  await app.signIn();
  await app.go('payment/sbp');
  await form.field('Номер телефона').getByRole('button').first().click();
  // As an iPhone copies it from the contacts.
  await paste(page, '\u202d+7 (915) 555-05-67\u202c');
  await form.apply();
  await expect(form.field('Номер телефона')).toContainText('+7 915 555-05-67');

  await app.go('payment/selffree', { type: 'another' });
  await form.field('БИК банка получателя').getByRole('button').first().click();
  await paste(page, '\u200e044525225');
  await expect(form.editor.getByRole('textbox')).toHaveValue('044525225');
});

test('a customer is found by his passport and phone number, however they were written', async ({ page, app, bank }) => {
  await bank.settings({ captcha: '12345' });
  await app.start();
  await page.getByRole('button', { name: 'Регистрация' }).click();
  await page.getByRole('button', { name: 'По номеру телефона' }).click();
  const line = page.locator('app-modal-payment-form').getByRole('textbox');
  await page.getByRole('button', { name: 'Серия паспорта: ' }).click();
  for (const part of ['4012', '118203']) {
    await expect(line).toHaveValue('');
    await paste(page, '40 12 118203');
    await expect(line).toHaveValue(part);
    await page.keyboard.press('Enter');
  }
  await expect(line).toHaveValue('+7 (');
  await paste(page, '+992 93 123-45-67');
  await expect(line).toHaveValue('+7 (');
  await paste(page, '8.012.448.10—32,');
  await expect(line).toHaveValue('+7 (012) 448-1032');
  await page.keyboard.press('Enter');
  await expect(line).toBeHidden();
  await page.getByRole('checkbox').press('Space');
  await page.getByRole('textbox', { name: 'Введите код с картинки' }).fill('12345');
  await page.getByRole('button', { name: 'Далее' }).click();
  await expect(page.getByRole('alertdialog')).toContainText('На ваш номер телефона отправлено сообщение');
  expect(await bank.sms()).toHaveLength(1);
});
