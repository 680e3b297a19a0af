import type { Page } from '@playwright/test';
import { pinCode } from '../src/app/core/utils/words.ts';
import type { App } from './support/app.ts';
import type { Bank } from './support/bank.ts';
import { expect, test } from './support/test.ts';

const [salary, child, credit, current, dollars] = ['1001', '1003', '1004', '1011', '1012'];

/** Turns on the phone's setting that shows blocked cards too. */
const showBlocked = (page: Page): Promise<unknown> =>
  page.addInitScript(() => {
    localStorage.setItem('_myDb/settings', JSON.stringify(JSON.stringify({ enableBlockedProducts: true })));
  });

/** From home to an action of a product. */
async function choose(app: App, id: string, action: string): Promise<void> {
  await app.signIn();
  await app.go('product', { id });
  await app.view.getByRole('button', { name: action }).click();
}

async function chooseLock(page: Page, app: App, reason: string): Promise<void> {
  await app.view.getByRole('button', { name: 'Причина блокировки' }).click();
  await page.getByRole('radio', { name: reason }).click();
  await page.getByRole('button', { name: 'Выбрать' }).click();
  await expect(app.view.locator('app-form-select')).toContainText(reason);
}

const tap = (app: App, name: string): Promise<void> => app.view.getByRole('button', { name, exact: true }).click();

const orders = async (bank: Bank): Promise<object[]> =>
  (await bank.documents()).map(({ docType, confirmed, body }) => ({ docType, confirmed, body }));

test('a card is locked and unlocked', async ({ page, app, bank }) => {
  await showBlocked(page);
  // The code word belongs to a reissue, whatever the settings of these requests say.
  await bank.settings({ SECRET_WORD: '1' });
  await choose(app, salary, 'Заблокировать');
  await expect(app.view.locator('app-header')).toContainText('Зарплатная *4471');
  await chooseLock(page, app, 'Карта потеряна');
  await tap(app, 'Заблокировать');
  await app.confirm();
  await expect(app.view.getByText('Успешно!')).toBeVisible();
  await tap(app, 'Продолжить');

  await app.expectPage('product');
  await expect(app.view.getByText('заблокирована').first()).toBeVisible();
  await app.go('home', undefined, 'root');
  await tap(app, 'Карты');
  await app.view.getByRole('button', { name: /Зарплатная.*заблокирована/ }).click();
  await tap(app, 'Разблокировать');
  await app.view.getByRole('textbox', { name: 'Основание разблокировки' }).fill('Нашлась');
  await page.keyboard.press('Enter');
  await app.confirm();
  await tap(app, 'Продолжить');
  await expect(app.view.getByRole('button', { name: 'Заблокировать' })).toBeVisible();

  expect(await orders(bank)).toEqual([
    { docType: 'lock_card_request', confirmed: true, body: { accId: salary, reason: 'lost' } },
    { docType: 'unlock_card_request', confirmed: true, body: { accId: salary, description: 'Нашлась' } },
  ]);
});

test('a change of mind and a lost answer still lock the card once', async ({ page, app, bank }) => {
  await choose(app, salary, 'Заблокировать');
  await chooseLock(page, app, 'Карта потеряна');
  await tap(app, 'Заблокировать');
  await app.answer('Подтверждение', 'Отмена');
  await chooseLock(page, app, 'Карта украдена');
  await tap(app, 'Заблокировать');
  await bank.fault({ path: 'rest/personal/document/confirmation/check', drop: 'after' });
  await app.confirm();
  await expect(app.view.getByText('Успешно!')).toBeVisible();
  expect(await orders(bank)).toEqual([
    { docType: 'lock_card_request', confirmed: true, body: { accId: salary, reason: 'stolen' } },
  ]);

  // Blocked cards are hidden on this phone, and no other card must come up to be locked in its place.
  await tap(app, 'Продолжить');
  await app.expectPage('home');
});

test('when the outcome of a request is unknown, another tap makes no second one', async ({ page, app, bank }) => {
  await choose(app, salary, 'Заблокировать');
  await chooseLock(page, app, 'Карта потеряна');
  await tap(app, 'Заблокировать');
  await bank.fault({ path: 'rest/personal/document/confirmation/check', drop: 'after' });
  await bank.fault({ path: 'rest/personal/document/byid', drop: 'before', times: 9 });
  await app.confirm();
  await app.answer('Возможно, операция уже выполняется', 'ОК');
  await bank.mend();
  await tap(app, 'Заблокировать');
  await expect(app.view.getByText('Успешно!')).toBeVisible();
  expect(await orders(bank)).toHaveLength(1);
  expect(await bank.requests('rest/personal/request/process/lock_card')).toHaveLength(2);
});

test('a card gets its first PIN', async ({ page, app, bank }) => {
  await choose(app, child, `Установить ${pinCode}`);
  await app.enterPin('123');
  await tap(app, 'Подтвердить');
  await expect(page.getByText(`Длинна ${pinCode}а должна быть от 4 до 6 символов`)).toBeVisible();
  expect(await orders(bank)).toEqual([]);

  await app.enterPin('4');
  await tap(app, 'Подтвердить');
  await app.confirm();
  await expect(app.view.getByText(`${pinCode} успешно установлен!`)).toBeVisible();
  await tap(app, 'Продолжить');
  await expect(app.view.getByRole('button', { name: `Изменить ${pinCode}` })).toBeVisible();
  expect(await orders(bank)).toMatchObject([{ confirmed: true, body: { cardId: child, pin: '1234' } }]);
});

test('a link waits until the customer has read that the new PIN of his card is set', async ({ page, app, phone }) => {
  await page.clock.install();
  await choose(app, child, `Установить ${pinCode}`);
  await app.enterPin('1234');
  await tap(app, 'Подтвердить');
  const outcome = await app.hold('rest/personal/kalvord/request/card/request_change_pin_code/status');
  await app.confirm();
  await outcome.answered;
  await phone.play('openLink', 'https://sbp.example/agreement');
  for (let i = 0; i < 10; i++) await page.clock.runFor(100);
  await outcome.release();
  await expect(app.view.getByText(`${pinCode} успешно установлен!`)).toBeVisible();
  await tap(app, 'Продолжить');
  await app.expectPage('other/sbp-agreement');
});

test('an account is closed and its money goes to another', async ({ app, bank }) => {
  await choose(app, current, 'Закрыть');
  const before = await bank.balances();
  await tap(app, 'Закрыть счет');
  await app.confirm();
  await expect(app.view.getByText('Успешно!')).toBeVisible();
  await tap(app, 'Продолжить');
  await app.expectPage('home');

  const { [current]: rest, [salary]: held, ...others } = before;
  expect(await bank.balances()).toEqual({ ...others, [salary]: Number((held + rest).toFixed(2)) });
  await app.view.getByText('Счета').click();
  await expect(app.view.getByRole('button', { name: '₽ Накопительный' })).toBeVisible();
  await expect(app.view.getByText('Текущий счёт')).toHaveCount(0);
});

test('a credit card stays open while it owes money', async ({ app, bank }) => {
  const before = await bank.balances();
  await choose(app, credit, 'Закрыть');
  await tap(app, 'Закрыть карту');
  await app.answer('Сначала погасите долг по карте', 'Ок');
  expect(await bank.balances()).toEqual(before);
});

test('an account stays open when no other can take its money', async ({ page, app, bank }) => {
  await choose(app, dollars, 'Закрыть');
  await expect(page.getByRole('heading', { name: 'Нет доступных счетов' })).toBeVisible();
  expect(await orders(bank)).toEqual([]);
});

test('an additional card for oneself', async ({ page, app, bank }) => {
  await choose(app, salary, 'Доп. карта');
  await app.view.getByRole('button', { name: 'На себя' }).click();
  await app.view.getByRole('button', { name: 'Карточный продукт' }).click();
  const editor = page.locator('app-modal-payment-form');
  await editor.getByText('Карта «Путешествия»').click();
  await editor.getByText('Отделение «Верхнеозёрское»').click();
  await editor.getByRole('textbox').fill('Ромашка');
  await editor.getByRole('button', { name: 'Применить' }).click();
  await expect(editor).toHaveCount(0);
  const cost = app.view.locator('dl');
  await expect(cost).toContainText('794,50 ₽');
  await expect(cost).toContainText('1 $ = 79,45 ₽');
  // The slider wraps around: left of the first account is the last one, in dollars.
  await app.view.getByRole('group').press('ArrowLeft');
  await expect(cost).toContainText('10,00 $');
  await expect(cost).not.toContainText('₽');

  await app.view.getByRole('checkbox').check({ force: true });
  await tap(app, 'Далее');
  await expect(app.view.getByText('Итого к списанию')).toBeVisible();
  await expect(app.view.getByText('Ромашка')).toHaveCount(0);
  const before = await bank.balances();
  await tap(app, 'Оплатить');
  await app.confirm();
  await expect(app.view.getByText('Заявка оформлена!')).toBeVisible();
  expect((await bank.balances())[dollars]).toBe(before[dollars] - 10);
  expect(await orders(bank)).toEqual([
    {
      docType: 'fl_request_open_addit_card',
      confirmed: true,
      body: {
        mainCardAccId: salary,
        forThirdPerson: false,
        progCardId: '503',
        branchSelect: '32',
        secretWord: 'Ромашка',
        accId: dollars,
        agreeRules: true,
      },
    },
  ]);

  // It spends from the account of his main card, so it can be closed without another account for the money.
  const { id } = (await bank.customer()).products.find(({ info }) => info === 'Карта «Путешествия»')!;
  await app.go('home', undefined, 'root');
  await app.go('product', { id });
  await bank.fault({ path: 'rest/personal/request/process/close_card/info/products', body: {} });
  await tap(app, 'Закрыть');
  await expect(app.view.getByRole('checkbox', { name: 'Закрыть счет' })).not.toBeChecked();
  await tap(app, 'Закрыть карту');
  await app.confirm();
  await expect(app.view.getByText('Успешно!')).toBeVisible();
  const after = await bank.balances();
  expect([after[id], after[salary]]).toEqual([undefined, before[salary]]);
});

test('an additional card for somebody else', { tag: '@shapes' }, async ({ page, app, bank }) => {
  await choose(app, salary, 'Доп. карта');
  await app.view.getByRole('button', { name: 'На третье лицо' }).click();
  await app.view.getByRole('button', { name: 'Резидент' }).click();
  const editor = page.locator('app-modal-payment-form');
  await editor.getByText('Да', { exact: true }).click();
  // Fields are found by name, because the previous step stays for a moment after the tap.
  const type = async (texts: Record<string, string>): Promise<void> => {
    for (const [name, text] of Object.entries(texts)) {
      await editor.getByRole('textbox', { name }).fill(text);
      await editor.getByRole('button', { name: /Продолжить|Готово/ }).click();
    }
  };
  await type({
    Фамилия: 'Ахметова',
    Имя: 'Юлия',
    Отчество: 'Маратовна',
    Телефон: '9991234567',
    Адрес: 'Заречье, Лесная, 14',
    'Дата рождения': '28.02.1990',
    'Место рождения': 'Заречье',
  });
  await editor.getByText('Паспорт гражданина Российской Федерации').click();
  await type({
    Серия: '4015',
    Номер: '118203',
    'Дата выдачи': '01.03.2010',
    'Кем выдан': 'ОВД Заречья',
    'Код подразделения': '780014',
  });
  await expect(editor).toHaveCount(0);
  await app.view.getByRole('button', { name: 'Кодовое слово' }).click();
  await type({ 'Кодовое слово': 'Ромашка' });
  await expect(editor).toHaveCount(0);
  await app.view.getByRole('checkbox').check({ force: true });
  await tap(app, 'Далее');
  await expect(app.view.getByText('YULIYA AHMETOVA')).toBeVisible();
  await tap(app, 'Оплатить');
  await app.confirm();
  await expect(app.view.getByText('Заявка оформлена!')).toBeVisible();
  expect(await orders(bank)).toMatchObject([
    {
      confirmed: true,
      body: {
        forThirdPerson: true,
        thirdPersonResident: true,
        thirdPersonFirstname: 'Ахметова',
        thirdPersonCardSign: 'YULIYA AHMETOVA',
        thirdPersonPhone: '79991234567',
        thirdPersonBirthdate: '1990-02-28',
        thirdPersonDocCode: '21',
        thirdPersonDocorgancode: '780-014',
      },
    },
  ]);
});
