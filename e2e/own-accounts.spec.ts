import type { Locator, Page } from '@playwright/test';
import { moved } from './support/payment.ts';
import { expect, test } from './support/test.ts';

const [salary, savings, dollars] = ['1001', '1010', '1012'];

const inView = (page: Page): Locator => page.locator('ion-router-outlet > .ion-page:not(.ion-page-hidden)').last();

/** The value under a caption of the confirmation. */
const row = (page: Page, name: string): Locator =>
  inView(page)
    .locator('dl > div', { has: page.getByText(name, { exact: true }) })
    .locator('dd');

/** Enters the amount; with a `tip`, goes on only once the editor shows that text. */
async function enterAmount(page: Page, amount: string, tip = ''): Promise<void> {
  await inView(page).getByText('Сумма платежа').click();
  const editor = page.locator('app-modal-payment-form');
  await expect(editor.getByRole('textbox')).toBeFocused();
  await page.keyboard.type(amount);
  await expect(editor).toContainText(tip);
  await editor.getByRole('button', { name: 'Применить' }).click();
}

/** Confirms with the code that the phone has read from the SMS. */
async function enterCode(page: Page): Promise<void> {
  const prompt = page.locator('ion-alert', { hasText: 'Подтверждение' });
  await expect(prompt.getByRole('textbox')).toHaveValue(/^\d{6}$/);
  await prompt.getByRole('button', { name: 'OK' }).click();
}

const pay = (page: Page): Promise<void> => inView(page).getByRole('button', { name: 'Оплатить' }).click();

test('rubles between own accounts, from home and back', async ({ page, app, bank }) => {
  await app.signIn();
  const before = await bank.balances();
  const belowList = () => inView(page).getByText('Новый продукт').boundingBox();
  await expect(inView(page).getByText('Карты')).toBeVisible();
  const place = await belowList();
  await page.getByRole('button', { name: 'Оплата' }).click();
  await inView(page).getByText('Себе', { exact: true }).click();
  await inView(page).getByText('На свой счёт/карту').click();
  await enterAmount(page, '1500,5');
  await app.expectPage('payment/confirm');
  await expect(row(page, 'Счет списания')).toHaveText('Зарплатная *4471');
  await expect(row(page, 'Счет зачисления')).toHaveText('Карта Миши *7719');
  await expect(row(page, 'Итого к зачислению')).toHaveText('1 500,50 ₽');
  await expect(page.getByRole('heading', { name: 'Перевод себе' })).toBeFocused();
  // As a screen reader presses it: the focus stays where it is.
  await inView(page).getByRole('button', { name: 'Оплатить' }).dispatchEvent('click');
  await enterCode(page);
  await expect(page.getByRole('heading', { name: 'Успешно!' })).toBeFocused();
  const balances = await app.hold('rest/personal/product');
  await page.getByRole('button', { name: 'Продолжить' }).click();
  await app.expectPage('payments');

  expect(await moved(bank, before)).toEqual({ [salary]: -1500.5, '1003': 1500.5 });
  await page.getByRole('button', { name: 'Главная' }).click();
  await app.expectPage('home');
  // The list keeps its place while it comes anew.
  await expect.poll(belowList).toEqual(place);
  await balances.release();
  await inView(page).getByText('Карты').click();
  await expect(inView(page).getByText('82 819,67')).toBeVisible();
  await expect(inView(page).getByText('6 500,50')).toBeVisible();
});

test('rubles to dollars at the rate shown', { tag: '@shapes' }, async ({ page, app, bank }) => {
  await app.signIn();
  const before = await bank.balances();
  await app.go('payment/selffree', { type: 'current', corrAccId: dollars });
  await bank.fault({ path: 'rest/personal/conversion?', status: 500, times: 99 });
  await enterAmount(page, '15000');
  await expect(inView(page).getByText('Курс перевода не найден')).toBeVisible();
  await bank.mend();
  await inView(page).getByRole('button', { name: 'Повторить' }).click();
  await expect(inView(page).getByRole('button', { name: 'Далее' })).toBeEnabled();
  await enterAmount(page, '', 'Курс перевода 1 $ = 79.45 ₽');
  await expect(row(page, 'Итого к списанию')).toHaveText('15 000,00 ₽');
  await expect(row(page, 'Итого к зачислению')).toHaveText('188,79 $');
  await pay(page);
  await enterCode(page);
  await expect(page.getByText('Успешно!')).toBeVisible();
  expect(await moved(bank, before)).toEqual({ [salary]: -15000, [dollars]: 188.79 });
});

test('an order whose answer is lost is told, and paid once by the next tap', async ({ page, app, bank }) => {
  await app.signIn();
  const before = await bank.balances();
  await app.go('payment/selffree', { type: 'current', corrAccId: savings });
  await enterAmount(page, '1500');
  await expect(row(page, 'Итого к списанию')).toHaveText('1 500,00 ₽');
  await bank.fault({ path: 'rest/personal/document/create/selffree', drop: 'after' });
  await pay(page);
  await app.answer('Внимание!', 'ОК');
  await pay(page);
  await enterCode(page);
  await expect(page.getByText('Успешно!')).toBeVisible();

  const documents = await bank.documents('doc_pay_selffree');
  expect(documents.map(({ confirmed }) => confirmed)).toEqual([false, true]);
  expect(await moved(bank, before)).toEqual({ [salary]: -1500, [savings]: 1500 });
});

test('the lock falls over the prompt for the code, and nothing leads past it', async ({ page, app, bank, phone }) => {
  await page.clock.install();
  await app.signIn();
  const before = await bank.balances();
  await app.go('payment/selffree', { type: 'current', corrAccId: savings });
  await enterAmount(page, '1500');
  await pay(page);
  await expect(page.locator('ion-alert')).toContainText('Подтверждение');
  await page.clock.runFor(301_000);
  await app.expectPage('pin');
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await phone.play('back');
  await phone.play('push', { title: 'Новое письмо', body: 'Откройте приложение' });
  await phone.play('openLink', 'https://sbp.example/agreement');
  await page.clock.runFor(2000);
  await app.expectPage('pin');
  await expect(page.locator('page-confirm-payment')).toHaveCount(0);
  expect(await moved(bank, before)).toEqual({});
});
