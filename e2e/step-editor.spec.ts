import type { Page } from '@playwright/test';
import { expect, test } from './support/test.ts';

/** Until then it ignores keys, and unlike a click `press` doesn't wait for that. */
const pageIsIn = (page: Page) => expect(page.locator('ion-app.taps-blocked')).toHaveCount(0);

test('fills a form step by step above the keyboard', async ({ app, page, phone }) => {
  await app.start();
  await page.getByRole('button', { name: 'Регистрация' }).click();
  await page.getByRole('button', { name: 'По номеру банковской карты' }).click();
  const editor = page.locator('app-modal-payment-form');
  const row = (name: string) => page.getByRole('button', { name, exact: true });

  await row('Номер карты: ').click();
  await expect(editor.getByRole('textbox')).toBeFocused();
  await page.setViewportSize({ width: 320, height: 568 - 216 });
  await expect(editor.getByRole('button', { name: 'Продолжить' })).toBeInViewport({ ratio: 1 });

  await page.keyboard.type('4276123412341234');
  // Otherwise the browser, which doesn't know the mask, calls the number wrong.
  await expect(editor.getByRole('textbox')).toHaveAttribute('aria-invalid', 'false');
  await page.keyboard.press('Enter');
  await expect(editor.getByText('2 из 3')).toBeVisible();
  await expect(editor.getByRole('textbox')).toBeFocused();
  await page.keyboard.type('4510');
  await editor.getByRole('button', { name: 'Продолжить' }).click();
  await expect(editor.getByText('3 из 3')).toBeVisible();
  await expect(editor.getByRole('textbox')).toBeFocused();
  await page.keyboard.type('123456');
  await page.keyboard.press('Enter');
  await expect(editor).toBeHidden();
  // Who has clicked sees no frame around the row to which the focus returns.
  await expect(app.view.locator(':focus')).toHaveCSS('box-shadow', 'none');
  await expect(row('Номер карты: 4276-1234-1234-1234')).toBeVisible();
  await expect(row('Номер паспорта: 123456')).toBeVisible();

  await row('Серия паспорта: 4510').click();
  await expect(editor.getByRole('textbox')).toBeFocused();
  await phone.play('back');
  await expect(editor).toBeHidden();
  await expect(row('Серия паспорта: ')).toBeVisible();
  await expect(row('Номер паспорта: 123456')).toBeVisible();
});

test('by keys alone each step is found, and Enter that is held presses once', async ({ app, page }) => {
  await app.signIn();
  await app.go('payment/service', { service: '301', name: 'ТСЖ' });
  const editor = page.locator('app-modal-payment-form');
  const account = app.view.getByRole('button', { name: /^Номер лицевого счёта/ });
  await pageIsIn(page);
  await account.press('Enter');
  await expect(editor.getByRole('textbox')).toBeFocused();
  await page.keyboard.type('000000000');
  await page.keyboard.press('Tab');
  await expect(editor.getByRole('button', { name: 'Назад' })).toBeFocused();
  await expect(editor.getByRole('button', { name: 'Назад' })).toHaveCSS('box-shadow', /27, 95, 168/);
  await editor.getByRole('textbox').press('Enter');
  await expect(editor.getByRole('heading', { name: 'За что платите' })).toBeFocused();
  await expect(editor.getByRole('button', { name: 'Вперёд' })).toBeDisabled();

  await page.keyboard.press('Tab');
  await expect(editor.getByRole('button', { name: 'За последний месяц' })).toBeFocused();
  const alert = page.getByRole('alertdialog');
  // The last step closes the editor, and the focus returns to what has opened it.
  await page.keyboard.down('Enter');
  while (!(await alert.isVisible())) await page.keyboard.down('Enter');
  await page.keyboard.down('Enter');
  await page.keyboard.up('Enter');
  await expect(alert).toContainText('Лицевой счёт не найден');
  await expect(editor).toHaveCount(0);
  await alert.getByRole('button', { name: 'Ок' }).press('Enter');
  await expect(account).toBeFocused();
  await account.press('Enter');
  await editor.getByRole('textbox').fill('12');
  await editor.getByRole('button', { name: 'Применить' }).press('Enter');
  await expect(account).toBeFocused();
  await expect(account).toHaveAccessibleDescription('Ошибка');
  await expect(app.view.getByRole('img', { name: 'Ошибка' })).toHaveCount(0);
});

test.describe('while it opens', () => {
  test.use({ motion: true });

  /** To be called before. The returned function waits until the window is open, and Ionic has given it the focus. */
  async function watchOpening(page: Page): Promise<() => Promise<void>> {
    const opening = await page.evaluateHandle(() => {
      const { promise, resolve } = Promise.withResolvers<void>();
      document.addEventListener('ionModalDidPresent', () => setTimeout(resolve), { once: true });
      return { promise };
    });
    return () => opening.evaluate(({ promise }) => promise);
  }

  test('an alert comes over it, and only that is found until it is closed', async ({ app, page }) => {
    await app.signIn();
    await app.go('payment/selffree', { type: 'current' });
    const [editor, alert] = [page.locator('ion-modal'), page.locator('ion-alert')];
    await page.evaluate(() => {
      const { phone } = window as unknown as { phone: { offline(): void } };
      document.addEventListener('ionModalWillPresent', () => phone.offline(), { once: true });
    });
    const opened = await watchOpening(page);
    await pageIsIn(page);
    await app.view.getByRole('button', { name: /^Сумма платежа/ }).press('Enter');
    await expect(alert).toContainText('Интернет недоступен');
    await opened();
    await expect(editor).toHaveAttribute('aria-hidden', 'true');
    await expect(alert.getByRole('button', { name: 'Закрыть' })).toBeFocused();
    await page.keyboard.press('Enter');
    await expect(alert).toHaveCount(0);
    await expect(editor).not.toHaveAttribute('aria-hidden');
    await page.keyboard.press('Escape');
    await expect(editor).toHaveCount(0);
  });

  test('a key already leads on to its buttons', async ({ app, page }) => {
    await app.signIn();
    await app.go('payment/service', { service: '301', name: 'ТСЖ' });
    const editor = page.locator('app-modal-payment-form');
    const opened = await watchOpening(page);
    await pageIsIn(page);
    await app.view.getByRole('button', { name: /^Номер лицевого счёта/ }).press('Enter');
    await expect(editor.getByRole('textbox')).toBeFocused();
    await page.keyboard.press('Tab');
    await opened();
    await expect(editor.getByRole('button', { name: 'Назад' })).toBeFocused();
  });
});

test('a phone number that the keyboard puts together, as Android phones do, stands there once', async ({
  app,
  page,
}) => {
  await app.signIn();
  await app.go('payment/sbp');
  const line = page.locator('app-modal-payment-form').getByRole('textbox');
  await app.view.getByText('Номер телефона получателя').click();
  await expect(line).toBeFocused();
  const keyboard = await page.context().newCDPSession(page);
  const number = '9265550101';
  for (let length = 1; length <= number.length; length++) {
    const text = number.slice(0, length);
    await keyboard.send('Input.imeSetComposition', { text, selectionStart: length, selectionEnd: length });
  }
  await keyboard.send('Input.insertText', { text: number });
  await expect(line).toHaveValue('+7 926 555-01-01');
});
