import { finger } from './support/finger.ts';
import { expect, test } from './support/test.ts';

const salary = '1001';

test('a deposit is chosen from home, signed once, and stands among the products', async ({
  app,
  bank,
  page,
  phone,
}) => {
  await app.signIn();
  const { products: earlier } = await bank.customer();
  const before = await bank.balances();
  const button = (name: string) => app.view.getByRole('button', { name, exact: true });
  await button('Новый продукт').click();
  await expect(app.view.locator('.banner').first()).toBeVisible();
  await button('Вклады').click();
  const offer = app.view.getByRole('button', { name: /Первые шаги/ });
  await expect(offer).toContainText('от 91 до 181 дня');
  const income = await offer.locator('.income').textContent();

  await app.view.getByRole('slider', { name: 'Сумма вклада' }).fill('9');
  await expect(offer.locator('.income')).not.toHaveText(income!);
  await app.view.getByRole('slider', { name: 'Срок вклада' }).press('ArrowRight');
  await offer.click();
  await expect(app.view.getByText('Счет списания')).toBeVisible();

  await button('Ввести: Сумма вклада').press('Enter', { delay: 100 });
  const typed = app.view.getByRole('textbox', { name: 'Сумма вклада' });
  await typed.fill('999999999');
  await expect(app.view.locator('.typed')).toHaveClass(/invalid/);
  await typed.press('Enter');
  await expect(app.view.locator('output').first()).toHaveText('300 000');
  const line = app.view.getByRole('slider', { name: 'Сумма вклада' });
  await expect(line).toBeFocused();
  // Screen readers may tap as a finger does, after which the frame of the focus would surprise.
  await button('Ввести: Сумма вклада').click();
  await typed.fill('20500,5');
  await typed.press('Enter');
  await expect(line).toBeFocused();
  await expect(line).toHaveCSS('box-shadow', 'none');
  // On iPhones the tap leaves the focus on the line.
  await button('Ввести: Сумма вклада').dispatchEvent('click', { detail: 1 });
  await typed.press('Enter');
  await expect(line).toBeFocused();
  await expect(line).toHaveCSS('box-shadow', 'none');
  await expect(app.view.locator('output').first()).toHaveText('20 500,5');
  // The amount counts although its field still has the focus.
  await button('Ввести: Сумма вклада').click();
  await typed.fill('20500');
  await button('Продолжить').click();

  const row = (name: string) =>
    app.view.locator('dl > div', { has: page.getByText(name, { exact: true }) }).locator('dd');
  await expect(row('Наименование')).toBeInViewport();
  await expect(app.view.getByRole('heading', { name: 'Открыть вклад' })).toBeFocused();
  await expect(row('Сумма вклада')).toHaveText('20 500,00 ₽');
  await expect(row('Срок вклада')).toHaveText(/^\d+ (день|дня|дней)$/);
  await expect(row('Перечислить по окончанию срока')).toHaveText('Пролонгировать вклад на новый срок');
  await expect(button('Открыть вклад')).toBeDisabled();
  const download = page.waitForEvent('download');
  const printForm = await app.hold('rest/personal/print/pdf');
  await app.view.getByText('Скачать печатную форму заявления на открытия вклада').click();
  await printForm.answered;
  // He can go on meanwhile, and another tap asks for nothing more.
  await app.view.getByText('Скачать печатную форму заявления на открытия вклада').click();
  await app.view.locator('app-agree-rules .box').click();
  await printForm.release();
  expect((await download).suggestedFilename()).toBe('deposit.pdf');
  const printed = await bank.requests('rest/personal/print/pdf');
  expect(printed.filter(({ status }) => status === 200)).toHaveLength(1);
  await expect(row('Возможность пополнения')).toBeInViewport();
  await button('Открыть вклад').click();
  await app.answer('Подтверждение', 'Отмена');
  await button('Открыть вклад').dblclick();
  const impatient = phone.pressBackUntil('app-successful-payment');
  await app.confirm();
  await impatient;
  await expect(app.view.getByText('Заявка оформлена!')).toBeVisible();
  await button('Продолжить').click();
  await app.expectPage('home');
  await expect(app.view.getByRole('heading', { name: 'Главная' })).toBeFocused();

  const orders = await bank.documents('open_contr');
  expect(orders).toMatchObject([{ confirmed: true, body: { progContrId: 802, amount: 20500, accId: salary } }]);
  expect((await bank.balances())[salary]).toBe(before[salary] - 20500);
  const { products } = await bank.customer();
  const opened = products.filter(({ id }) => !earlier.some((one) => one.id === id));
  expect(opened).toMatchObject([{ info: 'Первые шаги', balance: '20500.00', productType: 'deposit' }]);
});

test('the income is that of the amount typed last, and follows where the interest goes', async ({ app, page }) => {
  await app.signIn();
  await app.go('product/new-product/deposit-list');
  await app.view.getByRole('button', { name: 'Ввести: Сумма вклада' }).click();
  await app.view.getByRole('textbox').fill('5000000');
  await app.view.getByRole('textbox').press('Enter');
  // Too much in dollars, which he is told as soon as he types.
  await app.view.getByRole('radio', { name: 'USD' }).click();
  await expect(app.view.getByText('Вклады не найдены')).toBeVisible();
  await app.view.getByRole('button', { name: 'Ввести: Сумма вклада' }).click();
  await expect(app.view.locator('.typed')).not.toHaveClass(/invalid/);
  await app.view.getByRole('textbox').press('Enter');
  await expect(app.view.locator('output').first()).toHaveText('5 000 000');
  await app.view.getByRole('button', { name: 'Ввести: Сумма вклада' }).click();
  await app.view.getByRole('textbox').fill('');
  await app.view.getByRole('textbox').fill('5000000');
  await expect(app.view.locator('.typed')).toHaveClass(/invalid/);
  await app.view.getByRole('textbox').press('Enter');
  await expect(app.view.locator('output').first()).toHaveText('1 000 000');
  await app.view.getByRole('radio', { name: 'RUB' }).click();
  await app.view.getByRole('slider', { name: 'Срок вклада' }).press('End');
  await app.view.getByRole('button', { name: 'Ввести: Сумма вклада' }).click();
  await app.view.getByRole('textbox').fill('500000');
  // Who scrolls with the thumb on the line changes nothing.
  const thumb = await finger(page);
  await thumb.down(app.view.getByRole('slider', { name: 'Сумма вклада' }));
  await thumb.move(4, -60);
  await thumb.up();
  await expect(app.view.getByRole('textbox')).toHaveValue('500 000');
  // A tap on an iPhone leaves the focus in the field.
  await app.view.getByRole('button', { name: /Копилка/ }).dispatchEvent('click');
  await expect(app.view.getByText('Счет списания')).toBeVisible();
  await expect(app.view.locator('output').first()).toHaveText('500 000');
  const income = app.view.locator('app-new-deposit .income');
  const paidOut = '71 389,04 ₽';
  await expect(income).not.toHaveText(paidOut);
  await app.view.getByRole('group', { name: 'Перечисление процентов' }).press('ArrowRight');
  await expect(income).toHaveText(paidOut);
  // At the left edge, where a swipe leads back elsewhere, the line is pulled.
  await thumb.down(app.view.getByRole('slider', { name: 'Сумма вклада' }), 18);
  await thumb.move(100, 0);
  await thumb.up();
  await expect(income).not.toHaveText(paidOut);
  await app.view.getByRole('button', { name: 'Продолжить' }).click();
  await expect(app.view.getByRole('heading', { name: 'Открыть вклад' })).toBeFocused();
});

test('the filters find what there is, and are clean at the next visit', { tag: '@shapes' }, async ({ app, page }) => {
  await app.signIn();
  const button = (name: string) => app.view.getByRole('button', { name, exact: true });
  const window = page.locator('app-new-deposit-filters');
  const term = app.view.getByRole('slider', { name: 'Срок вклада' });
  await app.go('product/new-product/deposit-list');
  await expect(term).toBeVisible();
  await app.view.locator('app-header .end button').click();
  await window.locator('.box').first().click();
  await window.getByRole('button', { name: 'Применить' }).click();
  await expect(term).toBeHidden();
  await expect(app.view.getByText('Доход (за мес.)')).toBeVisible();
  await app.view.getByRole('radio', { name: 'USD' }).click();
  await expect(app.view.getByText('Вклады не найдены')).toBeVisible();
  await app.view.locator('app-header .end button').click();
  await window.getByRole('button', { name: 'Сбросить' }).click();
  await expect(app.view.getByText('Валютный запас')).toBeVisible();

  await button('Назад').click();
  await app.expectPage('home');
  await app.go('product/new-product/deposit-list');
  await expect(app.view.getByText('Первые шаги')).toBeVisible();
  await app.view.locator('app-header .end button').click();
  await expect(window.getByRole('checkbox', { name: 'Только до востребования' })).not.toBeChecked();
  await window.getByText('Снятие').click();
  await window.getByRole('button', { name: 'Применить' }).click();
  await expect(window).toBeHidden();
  await expect(app.view.getByText('Первые шаги')).toBeVisible();
});

test('the only deposit has no list around it, and its banner waits for a slow bank', async ({ app, bank, page }) => {
  await page.route(/service=prog_contr_fl/, async (route) => {
    const response = await route.fetch();
    const [deposit] = (await response.json()) as object[];
    await route.fulfill({ response, json: deposit });
  });
  await app.signIn();
  // Without the cards, which the bank refuses, the banners of the others stay.
  await bank.fault({ path: 'public/json?service=progcard', body: { errorCode: 17 } });
  await app.go('product/new-product');
  const settings = await app.hold('rest/personal/request/process/open_contr');
  await app.view.getByRole('button', { name: 'Зимний капитал' }).first().click();
  await settings.answered;
  await expect(page.locator('ion-app')).toHaveClass(/taps-blocked/);
  await settings.release();
  await expect(app.view.getByText('Счет списания')).toBeVisible();
});

test('a catalogue that fails can be asked again, and a form that lacks something says so', async ({ app, bank }) => {
  await app.signIn();
  await bank.fault({ path: 'public/json?service=prog_contr_fl', status: 500 });
  await app.go('product/new-product/deposit-list');
  await app.view.getByRole('button', { name: 'Повторить' }).click();
  await bank.fault({ path: 'rest/personal/request/process/open_contr?mode=products', body: { endSelf: '2' } });
  await app.view.getByRole('button', { name: /Первые шаги/ }).click();
  await expect(app.view.getByText('Нет доступных счетов')).toBeVisible();
  await app.view.getByRole('button', { name: 'Назад' }).click();
  await app.expectPage('product/new-product/deposit-list');
  // Without the offer there is nothing to fill in.
  await app.go('product/new-product/deposit-form');
  await app.expectPage('product/new-product/deposit-list');
});

test('a deposit without a description is opened, and the arrow leaves its success', async ({ app, bank, page }) => {
  const button = (name: string) => app.view.getByRole('button', { name, exact: true });
  await page.route(/service=prog_contr_fl/, async (route) => {
    const response = await route.fetch();
    const deposits = (await response.json()) as object[];
    await route.fulfill({ response, json: deposits.map((deposit) => ({ ...deposit, description: null })) });
  });
  await app.signIn();
  await app.go('product/new-product/deposit-list');
  await app.view.getByRole('button', { name: /Первые шаги/ }).click();
  await expect(app.view.getByText('Счет списания')).toBeVisible();
  await button('Продолжить').click();
  await app.view.locator('app-agree-rules .box').click();
  await bank.fault({ path: 'rest/personal/document/confirmation/check/v2', drop: 'after' });
  await bank.fault({ path: 'rest/personal/document/byid', drop: 'before', times: 9 });
  await button('Открыть вклад').click();
  await app.confirm();
  await app.answer('Возможно, операция уже выполняется', 'Ок');
  // While nobody knows whether he has signed it, he can read what it was.
  const download = page.waitForEvent('download');
  await app.view.getByText('Скачать печатную форму заявления на открытия вклада').click();
  expect((await download).suggestedFilename()).toBe('deposit.pdf');
  await button('Открыть вклад').click();
  await expect(app.view.getByText('Заявка оформлена!')).toBeVisible();
  await button('Назад').click();
  await app.expectPage('product/new-product/deposit-list');
});
