import { mkdirSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { pinCode } from '../src/app/core/utils/words.ts';
import { expect, test } from './support/test.ts';

const [salary, child] = ['1001', '1003'];
const shot = async (page: Page, name: string) => {
  mkdirSync('/tmp/cards', { recursive: true });
  await page.waitForTimeout(600);
  await page.screenshot({ path: `/tmp/cards/${name}.png` });
};

/** Kept by the phone: also blocked cards are shown. */
const showBlocked = (page: Page): Promise<unknown> =>
  page.addInitScript(() => {
    localStorage.setItem('_myDb/settings', JSON.stringify(JSON.stringify({ enableBlockedProducts: true })));
  });

test('a card is locked and unlocked', async ({ page, app, bank }) => {
  await showBlocked(page);
  await app.signIn();
  await app.go('product', { id: salary });
  await app.view.getByRole('button', { name: 'Заблокировать' }).click();
  await app.view.getByRole('button', { name: 'Причина блокировки' }).click();
  await page.getByRole('radio', { name: 'Карта потеряна' }).click();
  await page.getByRole('button', { name: 'Выбрать' }).click();
  await shot(page, 'lock');
  await app.view.getByRole('button', { name: 'Заблокировать' }).click();
  await shot(page, 'lock-code');
  await app.confirm();
  await expect(app.view.getByText('Успешно!')).toBeVisible();
  await shot(page, 'lock-done');
  await app.view.getByRole('button', { name: 'Продолжить' }).click();

  await app.expectPage('product');
  await expect(app.view.getByText('заблокирована').first()).toBeVisible();
  await shot(page, 'locked');
  await app.view.getByRole('button', { name: 'Разблокировать' }).click();
  await app.view.getByRole('textbox', { name: 'Основание разблокировки' }).fill('Нашлась');
  await shot(page, 'unlock');
  await page.keyboard.press('Enter');
  await app.confirm();
  await app.view.getByRole('button', { name: 'Продолжить' }).click();
  await expect(app.view.getByRole('button', { name: 'Заблокировать' })).toBeVisible();

  const orders = (await bank.documents()).filter(({ docType }) => docType.includes('lock_card'));
  expect(orders).toMatchObject([
    { docType: 'lock_card_request', confirmed: true, body: { accId: salary, reason: 'lost' } },
    { docType: 'unlock_card_request', confirmed: true, body: { accId: salary, description: 'Нашлась' } },
  ]);
});

test('a card gets its first PIN', async ({ page, app, bank }) => {
  await app.signIn();
  await app.go('product', { id: child });
  await app.view.getByRole('button', { name: `Установить ${pinCode}` }).click();
  await app.enterPin('123');
  await shot(page, 'pin');
  await app.view.getByRole('button', { name: 'Подтвердить' }).click();
  await expect(page.getByText(`Длинна ${pinCode}а должна быть от 4 до 6 символов`)).toBeVisible();
  await shot(page, 'pin-hint');
  expect(await bank.documents()).toEqual([]);

  await app.enterPin('4');
  await app.view.getByRole('button', { name: 'Подтвердить' }).click();
  await app.confirm();
  await expect(app.view.getByText(`${pinCode} успешно установлен!`)).toBeVisible();
  await shot(page, 'pin-done');
  await app.view.getByRole('button', { name: 'Продолжить' }).click();
  await expect(app.view.getByRole('button', { name: `Изменить ${pinCode}` })).toBeVisible();
  expect(await bank.documents()).toMatchObject([{ confirmed: true, body: { cardId: child, pin: '1234' } }]);
});

test('an account is closed and its money moves', async ({ page, app, bank }) => {
  await app.signIn();
  const before = await bank.balances();
  await app.go('product', { id: '1011' });
  await app.view.getByRole('button', { name: 'Закрыть' }).click();
  await shot(page, 'close');
  await app.view.getByRole('button', { name: 'Закрыть счет' }).click();
  await app.confirm();
  await expect(app.view.getByText('Успешно!')).toBeVisible();
  await app.view.getByRole('button', { name: 'Продолжить' }).click();
  await app.expectPage('home');
  await shot(page, 'closed-home');
  const after = await bank.balances();
  console.log(before, after, await bank.documents());
});

test('an additional card for oneself', async ({ page, app, bank }) => {
  await app.signIn();
  await app.go('product', { id: salary });
  await app.view.getByRole('button', { name: 'Доп. карта' }).click();
  await shot(page, 'additional');
  await app.view.getByRole('button', { name: 'На себя' }).click();
  await app.view.getByRole('button', { name: 'Карточный продукт' }).click();
  await page.getByText('Карта «Путешествия»').click();
  await shot(page, 'editor');
  await page.locator('app-modal-payment-form').getByRole('textbox').fill('Ромашка');
  await page.getByRole('button', { name: 'Применить' }).click();
  await expect(app.view.getByText('Общая сумма комиссии')).toBeVisible();
  await shot(page, 'form');
  await app.view.getByText('Согласен с правилами').scrollIntoViewIfNeeded();
  await shot(page, 'form-end');
  await app.view.getByRole('checkbox').check({ force: true });
  await app.view.getByRole('button', { name: 'Далее' }).click();
  await expect(app.view.getByText('Итого к списанию')).toBeVisible();
  await shot(page, 'confirm');
  await app.view.getByRole('button', { name: 'Оплатить' }).click();
  await app.confirm();
  await expect(app.view.getByText('Заявка оформлена!')).toBeVisible();
  await shot(page, 'ordered');
  console.log(await bank.documents());
});

test('an additional card for somebody else', async ({ page, app }) => {
  await app.signIn();
  await app.go('product/additional', { id: salary, type: 'another' });
  await expect(app.view.getByText('Общая сумма комиссии')).toBeVisible();
  await shot(page, 'another');
  await app.view.getByText('Фамилия').click();
  await shot(page, 'another-editor');
});
