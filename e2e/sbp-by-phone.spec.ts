import type { Page } from '@playwright/test';
import type { App } from './support/app.ts';
import { moved, Payment } from './support/payment.ts';
import { expect, test } from './support/test.ts';

const search = 'rest/personal/sbp/searchClientByPhoneNumber';
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** Types into the field that has this caption. With `pick` one of the suggestions is taken. */
async function fill(page: Page, app: App, caption: string, text: string, pick?: string): Promise<void> {
  const editor = page.locator('app-modal-payment-form');
  await app.view.getByText(caption).click();
  await editor.getByRole('textbox').fill(text);
  if (pick) await editor.getByRole('button', { name: pick }).click();
  await editor.getByRole('button', { name: 'Применить' }).click();
  await expect(editor.getByText(caption)).toBeHidden();
}

test('rubles to a contact: the sum is known to the kopeck, and goes once', async ({ app, bank, page, phone }) => {
  const before = await bank.balances();
  await app.signIn();
  await page.getByRole('button', { name: 'Оплата' }).click();
  await app.view.getByText('Система быстрых платежей').click();
  await app.view.getByText('По номеру телефона').click();
  await app.expectPage('payment/sbp');
  await fill(page, app, 'Номер телефона получателя', 'тихонов', 'Павел Тихонов');

  await expect(app.view.getByText('+7 915 555-05-67')).toBeVisible();
  // Nobody is looked up before the customer has agreed and gone on.
  expect(await bank.requests(search)).toEqual([]);
  await button(page, 'Далее').click();
  await expect(app.view.getByRole('heading', { name: 'По номеру телефона' })).toBeFocused();
  await fill(page, app, 'Сумма перевода', '1500,5');
  await expect(app.view.getByText('(по умолчанию)')).toBeVisible();
  await fill(page, app, 'Сообщение получателю перевода', 'За ужин №1 🙂!');
  await button(page, 'Далее').dblclick();
  await app.expectPage('confirm');
  await expect(new Payment(page, app).row('Получатель')).toHaveText('Павел Андреевич Т.');
  await expect(app.view.getByText('За ужин 1 !')).toBeVisible();
  await expect(app.view.getByText('Сумма комиссии, ₽')).toBeVisible();
  await button(page, 'Перевести').click();
  await expect(page.locator('ion-alert input')).toBeVisible();
  const impatient = phone.pressBackUntil('page-sbp-details');
  await app.confirm();
  await impatient;

  await app.expectPage('sbp-details');
  await expect(app.view.getByText('Исполнен')).toBeVisible();
  await expect(app.view.getByText('+7 915 555-05-67')).toBeVisible();
  await phone.play('back');
  await app.expectPage('payments');
  const documents = await bank.documents('doc_sbp_transferbyphone');
  expect(documents).toMatchObject([{ confirmed: true, body: { agreeRules: false } }]);
  expect((before['1001'] - (await bank.balances())['1001']).toFixed(2)).toBe('1500.50');
  await page.getByRole('button', { name: 'Главная' }).click();
  await app.view.getByText('Карты').click();
  await expect(app.view.getByText('82 819,67')).toBeVisible();
});

test('who pays into his own account at another bank has to say which', async ({ app, page }) => {
  await app.signIn();
  await app.go('payment/sbp');
  await fill(page, app, 'Номер телефона получателя', 'свой', 'На свой счет в другом банке');
  await button(page, 'Далее').click();
  await fill(page, app, 'Сумма перевода, ₽', '200');
  await expect(button(page, 'Далее')).toBeDisabled();
  await fill(page, app, 'Банк получателя', 'причал', 'АО «Северный Причал Банк»');
  await expect(button(page, 'Далее')).toBeEnabled();
});

test('a payee who can’t be reached costs nothing, and the form stays usable', async ({ app, bank, page }) => {
  await app.signIn();
  await app.go('payment/sbp');
  await fill(page, app, 'Номер телефона получателя', '+79165550996');
  await button(page, 'Далее').click();
  await app.answer('Технические работы в банке получателя.', 'ОК');

  await fill(page, app, 'Номер телефона получателя', '+79165550998');
  await bank.fault({ path: search, drop: 'before' });
  await button(page, 'Далее').click();
  await app.answer('Ошибка сервера', 'ОК');
  await button(page, 'Далее').click();
  await fill(page, app, 'Сумма перевода, ₽', '200');
  await button(page, 'Далее').click();
  await expect(app.view.getByRole('alert')).toContainText('Свяжитесь с получателем средств');
  await button(page, 'Вернуться').click();
  await expect(app.view.getByText('Банк получателя')).toBeHidden();

  await fill(page, app, 'Номер телефона получателя', '+79165550995');
  await fill(page, app, 'Сумма перевода, ₽', '200');
  await button(page, 'Далее').click();
  await expect(app.view.getByText('Банк получателя')).toBeVisible();
  await expect(app.view.getByText('(по умолчанию)')).toBeHidden();
  await fill(page, app, 'Банк получателя', 'причал', 'АО «Северный Причал Банк»');
  await bank.fault({ path: 'rest/personal/sbp/document/create/transferbyphone/info/commission', drop: 'before' });
  await button(page, 'Далее').click();
  await app.answer('Ошибка сервера', 'ОК');
  await fill(page, app, 'Сумма перевода, ₽', '300');
  await button(page, 'Далее').click();
  await app.expectPage('confirm');
  await expect(app.view.getByText('300,00 ₽').first()).toBeVisible();
  expect(await bank.documents('doc_sbp_transferbyphone')).toEqual([]);

  // The browser's back button keeps the page with the outcome from opening, and the customer learns of it all the same.
  await button(page, 'Перевести').click();
  await expect(page.locator('ion-alert input')).toBeVisible();
  await app.confirmAndStepBack();
  await app.expectPage('payments');
});

test('a foreign number never becomes a Russian one, and a bank that is late is told as such', async ({ app, page }) => {
  await app.signIn();
  await app.go('payment/sbp');
  await fill(page, app, 'Номер телефона получателя', '+84 91 234 56 78');
  await expect(button(page, 'Далее')).toBeDisabled();
  await expect(app.view.getByText('Введите номер полностью, без кода +7')).toBeVisible();
  await fill(page, app, 'Код страны', '+7', 'Казахстан');
  await app.view.getByText('Номер телефона получателя').click();
  // The code is typed although it is there.
  await page.locator('app-modal-payment-form').getByRole('textbox').pressSequentially('77012345678');
  await button(page, 'Применить').click();
  // Half a name is no country; the number waits for the same one.
  await fill(page, app, 'Код страны', 'Казах');
  await expect(button(page, 'Далее')).toBeDisabled();
  await fill(page, app, 'Код страны', 'Казах', 'Казахстан');
  await expect(app.view.getByText('+7 701 234-56-78')).toBeVisible();

  await fill(page, app, 'Номер телефона получателя', '+79165550000');
  await button(page, 'Далее').click();
  await app.answer('Банк получателя не ответил вовремя', 'OK');
  await fill(page, app, 'Номер телефона получателя', '+79165550997');
  await button(page, 'Далее').click();
  await expect(app.view.getByText('(по умолчанию)')).toBeVisible();
  await fill(page, app, 'Сумма перевода, ₽', '200');
  await button(page, 'Далее').click();
  await expect(app.view.getByRole('alert')).toContainText('Время ожидания истекло');
});

test('leaving after a lost answer and sending the same again pays once', async ({ app, bank, page, phone }) => {
  // A maximum of 0 is none.
  await bank.settings({ 'AMOUNT_NUMBER/MAX_VALUE': '0' });
  const [before, hisBefore] = [await bank.balances(), await bank.balances('second')];
  await app.signIn();
  for (const isFirst of [true, false]) {
    await app.go('payments', undefined, 'root');
    await app.go('payment/sbp');
    await fill(page, app, 'Номер телефона получателя', '+70124307715');
    await button(page, 'Далее').click();
    await fill(page, app, 'Сумма перевода, ₽', '200');
    await button(page, 'Далее').click();
    await app.expectPage('confirm');
    if (isFirst) {
      await bank.fault({ path: 'rest/personal/document/confirmation/check', drop: 'after' });
      await bank.fault({ path: 'rest/personal/document/byid', drop: 'before', times: 99 });
    }
    await button(page, 'Перевести').click();
    if (!isFirst) continue;
    await app.confirm();
    await app.answer('Возможно, операция уже выполняется', 'ОК');
    await bank.mend();
    await phone.play('back');
    await app.expectPage('payments');
  }
  await app.answer('Предыдущая операция уже принята банком: Перевод по номеру телефона, 200,00 ₽', 'Отмена');
  expect(await bank.documents('doc_sbp_transferbyphone')).toHaveLength(1);
  expect(await moved(bank, before)).toEqual({ '1001': -200 });
  expect(await moved(bank, hisBefore, 'second')).toEqual({ '2001': 200 });
});

test('an unknown status of a payment does not lead the customer to pay again', async ({ app, phone }) => {
  await app.signIn();
  await app.go('sbp-details', {
    id: '404',
    docType: 'doc_sbp_transferbyphone',
    docModule: 'tarnisfl',
    maxReqWaitSec: 2,
  });
  await expect(app.view.getByText('Документ отправлен!')).toBeVisible();
  await phone.play('back');
  await app.expectPage('payments');
});

test('who has nothing to pay from is told so, and led back', async ({ app, page, phone }) => {
  await page.route(/transferby(phone\/info|qrcode)\/products/, async (route) => {
    const response = await route.fetch();
    if (!response.ok()) return route.fulfill({ response });
    await route.fulfill({ response, json: { ...((await response.json()) as object), accIdProducts: {} } });
  });
  await app.signIn();
  await app.go('payment/sbp');
  await app.answer('Нет доступных счетов для совершения перевода', 'Закрыть');
  await app.expectPage('payments');
  await phone.play('scan', 'https://qr.sbp.example/KOFE');
  await app.view.getByText('Оплата по QR-коду').click();
  await app.answer('Нет доступных счетов для совершения перевода', 'Закрыть');
  await app.expectPage('payments');
});
