import { readFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import { expect, test } from './support/test.ts';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const tab = (page: Page, name: string) => page.getByRole('tab', { name });
const title = (page: Page) => page.getByRole('heading', { level: 1 }).last();
/** "5 марта 2027" of a day as the bank's records have it. */
const inWords = (day: string | undefined): string =>
  new Date(`${day}T12:00`).toLocaleDateString('ru', { day: 'numeric', month: 'long', year: 'numeric' }).slice(0, -3);
const actions = (page: Page) => page.getByRole('tabpanel').getByRole('button');

test.beforeEach(({ page }) => page.clock.install());

/** Card by card up to the one of that name. */
async function swipeTo(page: Page, name: string): Promise<void> {
  for (let before = await title(page).textContent(); before !== name; before = await title(page).textContent()) {
    await page.mouse.move(300, 150);
    await page.mouse.down();
    await page.mouse.move(60, 150, { steps: 4 });
    await page.mouse.up();
    await expect(title(page)).not.toHaveText(before ?? '');
    // The next swipe counts once the card has come to rest.
    await page.clock.runFor(400);
  }
}

test('a card from home, the next one, what there is to read about it, and a deposit', async ({
  app,
  bank,
  page,
  phone,
}) => {
  const { endDate = '' } = (await bank.customer()).products.find(({ id }) => id === '1001')!;
  await app.signIn();
  await button(page, 'Карты').click();
  await page.getByRole('button', { name: 'Зарплатная *4471' }).click();
  await expect(title(page)).toHaveText('Зарплатная *4471');
  await expect(app.view.getByText(`до ${endDate.slice(5, 7)}/${endDate.slice(0, 4)}`).first()).toBeVisible();
  await expect(page.getByRole('tab')).toHaveText(['Действия', 'Операции', 'Информация']);

  await expect(page.locator('page-home')).toBeHidden();
  await swipeTo(page, 'Карта Миши *7719');
  await tab(page, 'Информация').click();
  await expect(actions(page)).toHaveText(['Реквизиты счета', 'Реквизиты карты', 'О карте', 'Тариф']);
  await button(page, 'Реквизиты карты').click();
  await button(page, 'Скопировать: CVC/CVV').click();
  await expect(page.getByText('CVC/CVV-код скопирован')).toBeVisible();
  // The phone's list of open apps shows neither the card nor anything else.
  await phone.play('pause');
  await expect(page.locator('#privacy-screen')).toBeVisible();
  await phone.play('resume');
  await expect(page.locator('#privacy-screen')).toBeHidden();
  // He copies one after the other into another app.
  await button(page, 'Скопировать: Срок действия').click();
  await phone.play('back');
  await expect(page.locator('ion-modal')).toHaveCount(0);
  const back = app.view.getByRole('button', { name: 'Назад', exact: true });
  await button(page, 'О карте').click();
  await expect(title(page)).toHaveText('О карте');
  await expect(page.locator('app-info-list div', { hasText: /^Остаток/ })).toContainText(/5 000,00 ₽$/);
  await expect(page.getByText('Текущий расчетный период')).toBeVisible();
  await back.click();
  // He may have paid meanwhile.
  const asked = await bank.requests('rest/personal/kalvord');
  await button(page, 'О карте').click();
  await expect.poll(() => bank.requests('rest/personal/kalvord')).toHaveLength(asked.length + 1);
  await expect(page.getByText('Текущий расчетный период')).toBeVisible();
  await back.click();

  await expect(page.locator('page-product-info')).toHaveCount(0);
  await swipeTo(page, 'Зимний капитал');
  await expect(page.getByRole('tab')).toHaveText(['Действия', 'Информация']);
  await expect(actions(page)).toHaveText(['Операции по вкладу', 'Реквизиты счета', 'Условия вклада']);
});

test('the sums of a statement are those of its list, which a search narrows; it leaves as a file', async ({
  app,
  bank,
  page,
}) => {
  await app.signIn();
  await app.go('product', { id: '1001' });
  await tab(page, 'Операции').click();
  await bank.fault({ path: 'rest/personal/account/statement', status: 500, times: 2 });
  await button(page, 'По счету').click();
  await expect(title(page)).toHaveText('Операции по счету');
  await expect(page.getByPlaceholder('Поиск')).toBeVisible();
  await button(page, 'Повторить').click();
  await expect(button(page, 'За 3 месяца')).toBeVisible();

  const amounts = page.locator('.entry app-amount');
  const kopecks = (text: string | null) => Number(text?.replace(/[^\d-]/g, ''));
  await expect(amounts).not.toHaveCount(0);
  await app.drawAll();
  const all = (await amounts.allTextContents()).map(kopecks);
  const sum = (sign: number) => all.filter((amount) => amount * sign > 0).reduce((one, other) => one + other, 0);
  const row = (name: string) => page.locator('dl div', { hasText: name }).locator('dd');
  expect(kopecks(await row('Приход').textContent())).toBe(sum(1));
  expect(kopecks(await row('Расход').textContent())).toBe(sum(-1));

  await page.getByPlaceholder('Поиск').fill('аптека');
  await expect(page.locator('.entry', { hasNotText: 'Аптека' })).toHaveCount(0);
  expect(await amounts.count()).toBeGreaterThan(0);

  // A period that the bank does not tell leaves everything as it was, the file too.
  await bank.fault({ path: 'rest/personal/account/statement', status: 500, times: 2 });
  const opened = page.evaluate(
    () => new Promise((done) => document.addEventListener('ionModalDidPresent', () => setTimeout(done))),
  );
  await button(page, 'За 3 месяца').click();
  await opened;
  await expect(page.getByRole('dialog', { name: 'Операции по счету' })).toBeFocused();
  await button(page, 'Год').click();
  await button(page, 'ОК').click();
  await expect(button(page, 'За 3 месяца')).toBeFocused();

  const savePdf = async (): Promise<void> => {
    await button(page, 'Сохранить').click();
    await button(page, 'PDF').click();
  };
  await bank.fault({ path: 'rest/personal/statement/operation/print', body: { errorCode: 1, errorText: 'Нет формы' } });
  await savePdf();
  await app.answer('Нет формы', 'ОК');
  const download = page.waitForEvent('download');
  await savePdf();
  const file = await download;
  expect(file.suggestedFilename()).toBe('statement.pdf');
  expect((await readFile(await file.path())).subarray(0, 5).toString()).toBe('%PDF-');
  const asked = await bank.requests('rest/personal/');
  const periods = asked.map(({ path }) => /date_from=.+/.exec(path.replaceAll('-', ''))?.[0]).filter(Boolean);
  expect(periods.at(-1)).toBe(periods[0]);
});

test('a new name stands in the title and at home', async ({ app, page }) => {
  await app.signIn();
  await button(page, 'Счета').click();
  await page.getByRole('button', { name: 'Текущий счёт' }).click();
  await button(page, 'Переименовать').click();
  await page.getByRole('textbox', { name: 'Название' }).fill('На ремонт');
  await button(page, 'ОК').click();
  await expect(title(page)).toHaveText('На ремонт');
  await button(page, 'Назад').click();
  await expect(page.getByRole('button', { name: 'На ремонт' })).toBeVisible();
});

test('a cash loan is signed once, after its rules are accepted', async ({ app, bank, page }) => {
  await app.signIn('second');
  await app.expectPage('rfcl/notification');
  await button(page, 'Закрыть').click();
  await button(page, 'Подробнее').click();
  await expect(title(page)).toHaveText('Оформление кредита');
  await expect(button(page, 'Подписать')).toBeDisabled();
  await page.locator('app-agree-rules .box').click();

  await button(page, 'Подписать').click();
  await app.answer('Подтверждение', 'Отмена');
  await button(page, 'Подписать').click();
  await app.confirm();
  await app.expectPage('rfcl/result');
  expect(await bank.documents('request_for_cash_loan')).toMatchObject([{ confirmed: true }]);
});

test('the details of a credit down to the last one, and its payments, also as a file', async ({ app, bank, page }) => {
  // On this phone the details don't fit.
  await page.setViewportSize({ width: 320, height: 568 });
  await app.signIn();
  await app.go('product', { id: '1040' });
  const { creditInformation } = (await bank.customer()).products.find(({ id }) => id === '1040')!;
  const next = `Ближайший платёж ${inWords(creditInformation?.nextPayDate)}: `;
  await expect(app.view.getByText(next).first()).toBeVisible();
  await tab(page, 'Информация').click();

  await button(page, 'О кредите').click();
  const last = page.locator('app-info-list dt').last();
  await expect(page.locator('app-info-list dt').first()).toBeInViewport();
  await expect(last).not.toBeInViewport();
  await page.mouse.move(200, 500);
  await page.mouse.wheel(0, 5000);
  await expect(last).toBeInViewport();
  await app.view.getByRole('button', { name: 'Назад' }).click();
  await expect(page.locator('page-product-info')).toHaveCount(0);
  await expect(button(page, 'О кредите')).toBeFocused();

  // The app repeats a failed request by itself when that only reads.
  await bank.fault({ path: 'rest/personal/payment_schedule', status: 500, times: 2 });
  await button(page, 'График платежей').click();
  await button(page, 'Повторить').click();
  const made = page.locator('app-schedule .fact');
  await expect(page.locator('app-schedule .plan')).not.toHaveCount(0);
  await expect(made).toHaveCount(0);
  await page.getByRole('switch', { name: 'Показывать погашенные' }).click();
  await expect(made).not.toHaveCount(0);

  await bank.fault({
    path: 'rest/personal/payment_schedule/print',
    status: 400,
    times: 2,
    body: { errorText: 'Позже' },
  });
  await button(page, 'Сохранить').click();
  await app.answer('Позже', 'OK');
  const download = page.waitForEvent('download');
  await button(page, 'Сохранить').click();
  expect((await download).suggestedFilename()).toMatch(/^schedule_\d{13}\.pdf$/);
});
