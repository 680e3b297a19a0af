import { readFile } from 'node:fs/promises';
import type { Locator, Page } from '@playwright/test';
import type { App } from './support/app.ts';
import { finger } from './support/finger.ts';
import { moved } from './support/payment.ts';
import { expect, test } from './support/test.ts';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const rows = (page: Page): Locator => page.locator('ion-router-outlet > .ion-page:visible app-operations-item');
const kopecks = (text: string): number => Number(text.replace(/\D/g, ''));

/** Opens the history of the second customer, who is first shown the notice of his loan. */
async function openHistory(app: App): Promise<void> {
  await app.signIn('second');
  await app.expectPage('rfcl/notification');
  await app.go('operations', undefined, 'root');
}

test('a customer finds an operation by text, sum and day, and reads why it was refused', async ({
  app,
  bank,
  page,
}) => {
  await openHistory(app);
  await expect(page.getByRole('heading', { level: 2 }).first()).toHaveText('Сегодня');
  await expect(page.getByRole('heading', { level: 2, name: 'Вчера' })).toBeVisible();
  await expect(rows(page).filter({ hasText: 'Анна Сергеевна О.' }).locator('.income')).toBeVisible();
  await expect(rows(page).filter({ hasText: 'Борис Ильич Л.' }).locator('.income')).toHaveCount(0);

  await expect(page.getByRole('button', { name: /₽ ТСЖ «Озёрная, 22» Отказан$/ })).toBeVisible();

  const search = page.getByPlaceholder('Поиск');
  await search.fill('нет такого');
  await expect(page.getByText('Операции не найдены')).toBeVisible();
  await search.fill(' кофейня ');
  await expect(rows(page)).toHaveCount(1);
  // A fine that is paid while the state is still being told, "ё", and a name that only the row shows.
  for (const [typed, shown] of [
    ['502,00', 'УФК по Заречной области'],
    ['озерная', 'ТСЖ «Озёрная, 22»'],
    ['кино по пятницам', 'Кино по пятницам'],
  ]) {
    await search.fill(typed);
    await expect(rows(page)).toContainText([shown]);
  }
  // As the row shows it.
  await search.fill('20 000');
  await expect(rows(page).first()).toContainText('20 000,00');
  await search.fill('');

  await button(page, 'Фильтр').click();
  await page.getByLabel('Сумма от').fill('20000');
  await page.getByLabel('Сумма до').fill('15000');
  await page.keyboard.press('Enter');
  await expect(rows(page)).toContainText(['20 000,00', '15 000,00']);
  await button(page, 'Фильтр').click();
  await button(page, 'Сбросить').click();
  await button(page, 'Применить').click();

  // When the bank doesn't answer, the page must not say that there are no operations.
  await bank.fault({ path: 'rest/personal/last_documents', status: 500, times: 2 });
  await button(page, 'За 3 месяца').click();
  await button(page, 'Выбрать период').click();
  await expect(page.getByRole('heading', { name: 'Начало периода' })).toBeFocused();
  await page.getByRole('combobox', { name: 'День' }).selectOption('1');
  await button(page, 'Дальше').click();
  await expect(page.getByRole('heading', { name: 'Конец периода' })).toBeFocused();
  await button(page, 'Применить').click();
  await expect(app.view.getByRole('button', { name: /^01\.\d\d\.\d\d – / })).toBeVisible();
  await expect(button(page, 'Повторить')).toBeVisible();
  await expect(page.getByText('Операции не найдены')).toBeHidden();
  await bank.mend();
  await button(page, 'Повторить').click();

  await rows(page).filter({ hasText: 'ТСЖ «Озёрная, 22»' }).click();
  await button(page, 'Детали').click();
  await expect(page.locator('dl div', { hasText: 'Причина отказа' })).toContainText('Счёт получателя закрыт');
});

test('an operation has its day in the list and in its details', async ({ app, page }) => {
  await openHistory(app);
  const day = page.locator('app-operations-day', { hasText: 'Анна Сергеевна О.' });
  await expect(day.getByRole('heading')).toHaveText('Сегодня');
  await rows(page).filter({ hasText: 'Анна Сергеевна О.' }).click();
  await button(page, 'Детали').click();
  await expect(page.getByRole('heading', { name: 'Детали' })).toBeFocused();
  const today = new Date().toLocaleDateString('ru');
  await expect(page.locator('dl div', { hasText: 'Дата перевода' })).toContainText(`${today}, 00:05`);
  // Screen readers find nothing of the window below.
  await expect(button(page, 'Детали')).toHaveCount(0);
  await button(page, 'Назад').click();
  await expect(button(page, 'Детали')).toHaveCount(1);
});

test('what is paid after midnight stands in a history that was opened before', async ({ app, page }) => {
  const midnight = new Date().setHours(24, 0, 0, 0);
  const nextDay = String(new Date(midnight).getDate()).padStart(2, '0');
  await page.clock.install({ time: midnight - 60_000 });
  await openHistory(app);
  await expect(rows(page)).not.toHaveCount(0);
  await app.go('payment/rur');
  await page.clock.runFor(60_000);
  const search = page.waitForRequest(
    (request) =>
      request.url().includes('last_documents') &&
      (request.postDataJSON() as { dateTo: string }).dateTo.endsWith(nextDay),
  );
  await page.goBack();
  await search;
});

test('without a network the history keeps its rows, after a step back and when it is pulled down', async ({
  app,
  bank,
  page,
  phone,
}) => {
  await openHistory(app);
  await expect(rows(page)).not.toHaveCount(0);
  const before = await rows(page).allTextContents();
  const failure = page.locator('ion-toast', { hasText: 'Не удалось обновить операции' });
  await app.go('payment/rur');
  await phone.play('offline');
  await app.answer('Нет подключения к интернету', 'Закрыть');
  await page.goBack();
  await failure.getByRole('button', { name: 'Закрыть' }).click();
  await expect(failure).toHaveCount(0);
  expect(await rows(page).allTextContents()).toEqual(before);

  const hand = await finger(page);
  await hand.down(rows(page).first());
  await hand.move(0, 300);
  await hand.up();
  await expect(failure).toBeVisible();
  await expect(app.view.getByText('Обновление...')).toBeHidden();
  await expect(rows(page).first()).toBeVisible();
  expect(await rows(page).allTextContents()).toEqual(before);
  await failure.getByRole('button', { name: 'Закрыть' }).click();

  // What has failed while he was away is loaded once more when he is back, and not told.
  await phone.play('online');
  await app.answer('Доступ к интернету восстановлен', 'Ок');
  const answer = (status: number) =>
    page.waitForResponse((response) => response.url().includes('last_documents') && response.status() === status);
  await app.go('payment/rur');
  await bank.fault({ path: 'rest/personal/last_documents', status: 500, delay: 1000 });
  const missed = answer(500);
  await page.goBack();
  await app.expectPage('operations');
  await app.go('payment/rur');
  await missed;
  const seen = answer(200);
  await page.goBack();
  await seen;
  expect(await failure.count()).toBe(0);
});

test('the card of an operation stays where it is when the actions come', async ({ app, page }) => {
  await openHistory(app);
  const record = await app.hold('rest/personal/document/');
  await rows(page).filter({ hasText: 'Перевод между своими счетами' }).first().click();
  const sheet = page.locator('app-operations-info');
  const card = sheet.locator('app-short-product-card');
  await record.answered;
  await expect(sheet.getByRole('img', { name: 'Загрузка' })).toBeVisible();
  const place = await card.boundingBox();
  await record.release();
  await expect(button(page, 'Детали')).toBeVisible();
  expect(await card.boundingBox()).toEqual(place);
});

test('a transfer stands first in the history, and is ordered from there once more', async ({ app, bank, page }) => {
  await openHistory(app);
  const before = await bank.balances('second');
  await app.go('payment/selffree', { type: 'current', template: { accId: '2001', corrAccId: '2010' } });
  const pay = async () => {
    await app.view.getByRole('button', { name: 'Оплатить' }).click();
    await app.confirm();
    await expect(page.getByText('Успешно!')).toBeVisible();
  };
  await app.view.getByText('Сумма платежа').click();
  const editor = page.locator('app-modal-payment-form');
  await expect(editor.getByRole('textbox')).toBeFocused();
  await page.keyboard.type('250');
  await button(page, 'Применить').click();
  await pay();

  await app.go('operations', undefined, 'root');
  await expect(rows(page).first()).toContainText('Перевод между своими счетами');
  await expect(rows(page).first()).toContainText('250,00');
  await rows(page).first().click();
  await button(page, 'Отправить').click();
  await page.getByRole('alertdialog').getByRole('textbox').fill('t.akhmetov@example.ru');
  await page.getByRole('alertdialog').getByRole('button', { name: 'ОК' }).click();
  await expect(button(page, 'Отправлен')).toBeVisible();
  await button(page, 'Повторить').click();
  await button(page, 'Далее').click();
  await pay();

  expect((await bank.documents('doc_pay_selffree')).map(({ confirmed }) => confirmed)).toEqual([true, true]);
  expect(await moved(bank, before, 'second')).toEqual({ '2001': -500, '2010': 500 });
});

test('a draft is continued, and an operation whose actions failed to load asks for them again', async ({
  app,
  bank,
  page,
}) => {
  await openHistory(app);
  await bank.fault({ path: 'rest/personal/document/visual/byid', status: 500, times: 2 });
  await rows(page).filter({ hasText: 'Черновик' }).click();
  await button(page, 'Повторить').click();
  await expect(button(page, 'Детали')).toBeVisible();
  await button(page, 'Продолжить заполнение').click();
  await app.expectPage('product/repayment-credit');
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test('the chart tells where the money went, down to the single partner and back', async ({ app, bank, page }) => {
  await app.signIn();
  // Whether there are statistics is known since the sign-in, so the page needn't change when it learns that.
  await bank.fault({ path: 'rest/personal/system/property', status: 500, times: 9 });
  await button(page, 'История').click();
  await button(page, 'График').click();
  const groups = page.locator('app-operations-groups .row');
  const shares = async () => (await page.locator('app-operations-groups .share').allTextContents()).map(kopecks);
  await expect(groups).toHaveCount(8);
  expect((await shares()).reduce((sum, share) => sum + share)).toBe(10_000);

  await groups.filter({ hasText: 'Прочее' }).click();
  await expect(groups.nth(8)).toBeVisible();
  await button(page, 'Свернуть').click();
  await expect(groups).toHaveCount(8);

  const amount = await groups.first().locator('app-amount').textContent();
  const name = await groups.first().locator('.name').textContent();
  await groups.first().click();
  const chosen = page.locator('app-operations-pie');
  await expect(chosen.getByRole('heading')).toHaveText(name!);
  await expect(chosen.getByRole('heading')).toBeFocused();
  await expect(chosen.locator('app-amount')).toHaveText(amount!);
  expect((await shares()).reduce((sum, share) => sum + share)).toBe(10_000);
  await chosen.getByRole('button', { name: 'Назад' }).click();
  await expect(groups).toHaveCount(8);

  await button(page, 'Доходы').click();
  await expect(groups.filter({ hasText: 'Доходы' })).toBeVisible();
  await expect(groups.filter({ hasText: 'Переводы' })).toHaveCount(0);
  await expect(groups.filter({ hasText: 'Продукты' })).toHaveCount(0);
  await button(page, 'За 3 месяца').click();
  await button(page, 'Год').click();
  await expect(button(page, 'За год')).toBeVisible();
  await expect(groups.first()).toBeVisible();

  const refresh = await app.hold('rest/personal/pfm/stat');
  const hand = await finger(page);
  await hand.down(chosen);
  await hand.move(0, 300);
  await hand.up();
  await refresh.answered;
  // `toBeVisible` passes for covered words too, so screenshots are compared.
  const words = app.view.getByText('Обновление...');
  await expect(words).toBeVisible();
  const blank = await words.screenshot({ animations: 'disabled', style: '.refresher-refreshing-text { opacity: 0 }' });
  expect(blank.equals(await words.screenshot({ animations: 'disabled' }))).toBe(false);
  await refresh.release();
  await expect(words).toBeHidden();

  // The search field moves to the top and stays there, however few results it has.
  await app.view.getByPlaceholder('Поиск').fill('такого нет');
  await expect(page.getByText('Операции не найдены')).toBeInViewport();
  await expect(chosen).not.toBeInViewport();
  await expect(app.view.getByPlaceholder('Поиск')).toBeInViewport();
});

test('the list is saved and e-mailed, and no file opens after the customer has left', async ({ app, page }) => {
  await app.signIn();
  await button(page, 'История').click();
  const save = async () => {
    await button(page, 'Сохранить').click();
    await button(page, 'Операции в Excel').click();
  };
  await button(page, 'Фильтр').click();
  await page.getByRole('button', { name: 'Выберите счета' }).click();
  await page.getByRole('alertdialog').getByText('Карта Миши').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Выбрать' }).click();
  await button(page, 'Применить').click();
  const [file] = await Promise.all([page.waitForEvent('download'), save()]);
  expect(file.suggestedFilename()).toBe('File.xls');
  const saved = await readFile(await file.path(), 'utf8');
  expect(saved).toContain('Кофейня «Первый снег»');
  // What he has paid from another account, and what this card has received, isn't in the list.
  expect(saved).not.toMatch(/Жилищно-коммунальные услуги|Перевод между своими счетами/);

  for (const [address, answer] of [
    ['a@example.invalid', 'Адрес не принимает почту'],
    ['a@example.ru', 'Операции успешно отправлены!'],
  ]) {
    await button(page, 'Сохранить').click();
    await button(page, 'Отправить операции на почту').click();
    await expect(page.getByRole('heading', { name: 'Тип файла' })).toBeFocused();
    await page.getByText('CSV').click();
    await page.getByLabel('Адрес электронной почты').fill(address);
    await button(page, 'Отправить операции').click();
    await expect(page.locator('ion-toast').filter({ hasText: answer })).toBeVisible();
  }

  const files: string[] = [];
  page.on('download', (download) => files.push(download.suggestedFilename()));
  const report = await app.hold('rest/personal/pfm/transactions/report');
  await button(page, 'Сохранить').click();
  await button(page, 'Операции в CSV').click();
  await report.answered;
  await button(page, 'Главная').click();
  await app.expectPage('home');
  await expect(page.locator('app-desktop-operations')).toHaveCount(0);
  await report.release();
  // A second export is the first file to arrive, so the abandoned one was not saved.
  await button(page, 'История').click();
  await save();
  await expect.poll(() => files).toEqual(['File.xls']);
});

test('one product shows its own operations, and leaves no filter behind', { tag: '@shapes' }, async ({ app, page }) => {
  await openHistory(app);
  await expect(rows(page).first()).toBeVisible();
  await button(page, 'Фильтр').click();
  await page.getByRole('button', { name: 'Выберите счета' }).click();
  await page.getByRole('alertdialog').getByText('На мастерскую *6218').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Выбрать' }).click();
  await button(page, 'Применить').click();
  await expect(rows(page)).toHaveCount(2);

  await app.go('product/operations', { productId: '2001' });
  await expect(page.getByText('Операции в Интернет банке')).toBeVisible();
  await expect(rows(page).first()).toContainText('Карта «Попутная»');
  await app.drawAll();
  await expect(rows(page).filter({ hasNotText: '*5108' })).toHaveText([/Отмена банка по умолчанию/]);
  await button(page, 'Фильтр').last().click();
  await page.getByRole('button', { name: 'Тип операций' }).click();
  await page.getByRole('alertdialog').getByText('Перевод в рублях').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Выбрать' }).click();
  await button(page, 'Применить').click();
  await expect(rows(page)).toHaveCount(1);

  await app.go('operations', { mode: 'main' }, 'root');
  await expect(page.locator('app-product-operations')).toHaveCount(0);
  await page.getByPlaceholder('Поиск').fill('перевод');
  await expect(rows(page).filter({ hasText: 'На мастерскую' })).toHaveCount(2);
  await expect(rows(page).filter({ hasText: 'Карта «Попутная»' })).not.toHaveCount(0);

  // The history keeps its own while the customer is a step ahead, and begins without any.
  await button(page, 'Фильтр').click();
  await page.getByLabel('Сумма от').fill('999999');
  await page.keyboard.press('Shift+Enter');
  await expect(page.getByText('Операции не найдены')).toBeVisible();
  await app.go('product/operations', { productId: '2001' });
  await expect(rows(page).first()).toContainText('Карта «Попутная»');
  await page.goBack();
  await expect(page.locator('app-product-operations')).toHaveCount(0);
  await expect(page.getByPlaceholder('Поиск')).toHaveValue('перевод');
  await expect(page.getByText('Операции не найдены')).toBeVisible();
  await button(page, 'Главная').click();
  await app.expectPage('home');
  await button(page, 'История').click();
  await expect(rows(page).first()).toContainText('Анна Сергеевна О.');
});

test('the next customer finds three months of his own, and no filter', async ({ app, bank, page }) => {
  await app.signIn();
  await button(page, 'История').click();
  await expect(rows(page).first()).toBeVisible();
  await page.getByPlaceholder('Поиск').fill('такси');
  await bank.fault({ path: 'rest/personal/pfm/stat', delay: 3000 });
  await button(page, 'За 3 месяца').click();
  await button(page, 'Год').click();
  await expect(page.locator('app-operations-list app-loader')).toBeVisible();
  await app.go('pin', { type: 'auth' }, 'root');
  await button(page, 'Выход').click();
  await app.enterPassword('second');
  await app.choosePin();
  await button(page, 'Пропустить').click();
  await app.expectPage('rfcl/notification');
  await app.go('operations', undefined, 'root');
  await expect(button(page, 'За 3 месяца')).toBeVisible();
  await expect(rows(page).first()).toContainText('Анна Сергеевна О.');
  await expect(page.getByPlaceholder('Поиск')).toHaveValue('');
});
