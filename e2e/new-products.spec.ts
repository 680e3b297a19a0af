import { tapTwice } from './support/finger.ts';
import { Payment } from './support/payment.ts';
import { expect, test } from './support/test.ts';

const [salary, dollars, car] = ['1001', '1012', '1040'];

test('a card is ordered for the fee that was shown, and its code word stays hidden', async ({ page, app, bank }) => {
  const form = new Payment(page, app);
  await app.signIn();
  const before = await bank.balances();
  await page.route(/fl_request_open_card$/, async (route) => {
    if (route.request().method() !== 'GET') return route.fallback();
    const response = await route.fetch();
    const proposal = (await response.json()) as { giveBranchId: string };
    await route.fulfill({ response, json: { cardSign: 'Anna-Maria', giveBranchId: Number(proposal.giveBranchId) } });
  });
  await app.go('product/new-product/card-list');
  await app.view.getByRole('button', { name: /Путешествия/ }).click();
  await expect(app.view.getByRole('heading', { name: 'Карта «Заречная»' })).toBeVisible();
  await app.view.getByRole('radio', { name: 'USD' }).click();
  await expect(app.view.getByRole('heading', { name: 'Карта «Путешествия»' })).toBeVisible();
  await app.view.getByRole('tab', { name: 'Условия' }).click();
  await expect(form.row('Комиссия за выпуск')).toHaveText('10,00 $');
  await form.next('Заказать');

  await expect(form.field('Имя на карте')).toContainText('ANNA-MARIA');
  await form.fill('Кодовое слово', '  ');
  await expect(form.row('Сумма списания')).toHaveText('794,50 ₽');
  const quote = await app.hold('rest/personal/conversion');
  await form.field('Срочность').getByRole('button').first().click();
  await form.editor.getByText('Срочный выпуск').click();
  await expect(form.editor).toHaveCount(0);
  await quote.answered;
  await expect(form.row('Общая сумма комиссии')).toHaveText('25,00 $');
  // Until the bank has told the next one.
  await expect(form.row('Сумма списания')).toHaveText('794,50 ₽');
  await quote.release();
  // 25 $ from a ruble card
  await expect(form.row('Курс')).toHaveText('1 $ = 79,45 ₽');
  await expect(form.row('Сумма списания')).toHaveText('1 986,25 ₽');
  await app.view.locator('app-agree-rules .box').click();
  await expect(app.view.getByRole('button', { name: 'Далее' })).toBeDisabled();
  await form.fill('Кодовое слово', 'Ромашка');
  await form.next();
  await expect(form.row('Имя на карте')).toHaveText('ANNA-MARIA');
  await app.view.getByRole('button', { name: 'Назад' }).click();

  await form.field('Имя на карте').getByRole('button').first().click();
  await form.editor.getByRole('textbox').fill('');
  await form.editor.getByRole('textbox').pressSequentially('ann2a');
  await form.apply();
  await expect(form.field('Имя на карте')).toContainText('ANNA');
  await form.next();
  await expect(form.row('Кодовое слово')).toHaveText('•••••••');
  await form.next('Оформить');
  await app.confirm();
  await expect(page.getByText('Заявка оформлена!')).toBeVisible();
  expect((await bank.balances())[salary]).toBe(Number((before[salary] - 1986.25).toFixed(2)));
  const [{ body }] = await bank.documents('fl_request_open_card');
  expect(body).toMatchObject({ progCardId: 503, cardSign: 'ANNA', secretWord: 'Ромашка', urgent: true, accId: salary });
});

test('the account that pays for an urgent card stays chosen after second thoughts', async ({ app, bank, page }) => {
  const form = new Payment(page, app);
  const choose = async (urgency: string) => {
    await form.field('Срочность').getByRole('button').first().click();
    await form.editor.getByText(urgency).click();
    await expect(form.editor).toHaveCount(0);
  };
  const payer = app.view.getByRole('group', { name: 'Счет списания' });
  await bank.settings({ SEND_COMMISSION: '0' });
  await app.signIn();
  await app.go('product/new-product/card-list');
  await app.view.getByRole('button', { name: /Цифровая/ }).click();
  await form.next('Заказать');
  await choose('Срочный выпуск');
  await payer.press('ArrowRight');
  await choose('Стандартная');
  await expect(payer).toBeHidden();
  await choose('Срочный выпуск');
  await form.fill('Кодовое слово', 'Ромашка');
  await app.view.locator('app-agree-rules .box').click();
  await form.next();
  await expect(form.row('Счет списания')).toContainText('Карта Миши');
});

test('who has no product yet orders his first card, though payments are closed to him', async ({ app, bank, page }) => {
  const form = new Payment(page, app);
  await page.route(/fl_request_open_card\?mode=products/, async (route) => {
    const response = await route.fetch();
    if (!response.ok()) return route.fulfill({ response });
    const { docSettings } = (await response.json()) as { docSettings: object };
    await route.fulfill({ response, json: { docSettings } });
  });
  await page.route(/personal\/product\?/, async (route) => {
    const response = await route.fetch();
    await route.fulfill(response.ok() ? { response, json: {} } : { response });
  });
  await bank.settings({ 'OTHER/MESSAGE_ABOUT_NO_PRODUCTS/ENABLE': '1' });
  await app.signIn();
  await app.go('product/new-product/card-list');
  await app.view.getByRole('button', { name: /Цифровая/ }).click();
  await form.next('Заказать');
  await form.fill('Кодовое слово', 'Ромашка');
  await form.field('Срочность').getByRole('button').first().click();
  await form.editor.getByText('Стандартная').click();
  await expect(app.view.getByText('Нет доступных счетов')).toBeVisible();
  await app.view.locator('app-agree-rules .box').click();
  await form.next();
  await form.next('Оформить');
  await app.confirm();
  await expect(page.getByText('Заявка оформлена!')).toBeVisible();
  // Without any account the bank decides what pays for the card.
  const [{ body }] = await bank.documents('fl_request_open_card');
  expect(body).not.toHaveProperty('accId');
  await app.view.getByRole('button', { name: 'Продолжить' }).click();
  await app.expectPage('home');
});

test('an account in the missing currency is opened, and leads back', { tag: '@shapes' }, async ({ app, bank }) => {
  await app.signIn();
  const earlier = (await bank.customer()).products.length;
  await app.go('product', { id: dollars });
  await app.go('product/new-product/account', { currencyCode: '840' });
  await expect(app.view.getByRole('radio', { name: 'USD' })).toBeChecked();
  await expect(app.view.getByText('Счёт в долларах')).toBeVisible();
  await app.view.locator('app-agree-rules .box').click();
  await app.view.getByRole('button', { name: 'Открыть счет' }).dblclick();
  await app.confirm();
  await expect(app.view.getByText('Заявка отправлена!')).toBeVisible();
  await app.view.getByRole('button', { name: 'Продолжить' }).click();
  await app.expectPage('product');
  expect((await bank.customer()).products.length).toBe(earlier + 1);
  expect(await bank.documents('request_open_acc')).toMatchObject([{ confirmed: true, body: { progContrId: 703 } }]);

  for (const [service, page] of [
    ['prog_acc', 'account'],
    ['credit_type', 'credit-details'],
  ]) {
    await bank.fault({ path: `public/json?service=${service}`, body: [] });
    await app.go(`product/new-product/${page}`);
    await expect(app.view.getByText('Нет доступных продуктов для открытия')).toBeVisible();
  }
});

test('the bank holds what was answered in the application for a credit', async ({ page, app, bank }) => {
  const form = new Payment(page, app);
  const choose = async (title: string, option: string) => {
    await tapTwice(form.field(title).getByRole('button').first());
    await tapTwice(form.editor.getByText(option, { exact: true }));
    // The editor goes on to the next question.
    await form.apply();
  };
  await app.signIn();
  await app.go('product/new-product/credit-details');
  await form.next('Заявка');
  await form.fill('Сумма кредита', '350000.5');
  await form.fill('Срок в месяцах', '36');
  await choose('Страхование жизни', 'НЕТ');
  await choose('Цель кредита', 'Ремонт');
  await form.fill('Место работы', 'Школа № 4');
  await choose('Удобное время звонка', '9:00');
  await app.view.locator('app-agree-rules .box').click();
  await form.next('Отправить заявку');
  await app.confirm();
  await expect(app.view.getByText('Заявка отправлена')).toBeVisible();
  const [{ body }] = await bank.documents('open_credit');
  expect(body).toMatchObject({
    progId: 'cash',
    pAMOUNT: '350000.5',
    pTERM: '36',
    pPURPOSE: 'REPAIR',
    pINSURANCE: '0',
    'pWORK.NAME': 'Школа № 4',
    pCALL: '9:00:00.000',
  });
  expect(Object.keys(body)).not.toEqual(expect.arrayContaining(['pWORK.SINCE']));
});

test('an early repayment is applied for once, though nothing can be read after the code', async ({
  app,
  bank,
  page,
}) => {
  const form = new Payment(page, app);
  const choose = async (option: string) => {
    await app.view.locator('app-form-select').getByRole('button').click();
    await page.getByRole('radio', { name: option }).click();
    await page.getByRole('button', { name: 'Выбрать' }).click();
  };
  await app.signIn();
  const { products } = await bank.customer();
  const credit = products.find(({ id }) => id === car)!;
  // The customer may choose the day.
  await page.route(/sync_credits/, async (route) => {
    const response = await route.fetch();
    await route.fulfill({
      response,
      body: (await response.text()).replace(/("editRepaymentDate":)"?\w+"?/g, '$1"true"'),
    });
  });
  const day = form.field('Дата погашения').getByRole('button').first();
  await bank.settings({ CALCULATE_FULL_AMOUNT: '0' });
  await app.go('product/repayment-credit', { credit });
  await choose('Полное');
  // The bank works out no sum: he enters it.
  await form.fill('Сумма погашения', '77.77');
  await expect(form.field('Сумма погашения')).toContainText('77,77');
  await choose('Полное');
  await form.fill('Сумма погашения', '88.88');
  await expect(form.field('Сумма погашения')).toContainText('88,88');

  await page.goBack();
  await app.expectPage('home');
  await bank.settings({ CALCULATE_FULL_AMOUNT: '1' });
  await app.go('product/repayment-credit', { credit });
  await bank.fault({ path: 'rest/personal/request/process/repayment_credit/repayment_date', status: 500 });
  await choose('Полное');
  await app.answer('Ошибка сервера', 'ОК');
  await choose('Полное');
  // The sum is what he owes now, whatever the day.
  await expect(form.field('Сумма погашения')).toContainText(/\d/);
  await expect(day).toBeEnabled();

  await page.goBack();
  await app.expectPage('home');
  await bank.settings({ CALCULATE_FULL_AMOUNT: '2' });
  await app.go('product/repayment-credit', { credit });
  const dayOf = /repayment_date$/;
  await page.route(dayOf, (route) => route.fulfill({ json: { repaymentAmountFull: '0.00' } }));
  await choose('Полное');
  // A debt of 0 isn't to be paid: he enters the sum, where no zeros are in his way.
  await expect(form.field('Сумма погашения')).not.toContainText(/\d/);
  await form.fill('Сумма погашения', '77.77');
  await page.unroute(dayOf);
  await choose('Частичное, с уменьшением срока');
  await choose('Полное');
  await expect(form.field('Сумма погашения')).toContainText(/\d/);
  await expect(form.field('Дата погашения')).toContainText(/\d{2}\.\d{2}\.\d{4}/);
  // The sum is the debt on that day.
  await expect(day).toBeDisabled();
  await bank.fault({ path: 'rest/personal/request/process/repayment_credit/repayment_date', status: 500 });
  await choose('Частичное, с уменьшением срока');
  await app.answer('Ошибка сервера', 'ОК');
  await expect(app.view.locator('app-form-select')).toContainText('Частичное, с уменьшением срока');
  await expect(day).toBeEnabled();
  await form.fill('Сумма погашения', '0');
  const [known] = /[\d.]{10}/.exec(await day.innerText())!;
  await form.fill('Дата погашения', '05.03.2024');
  await form.next('Сохранить в черновик');
  await app.answer('Черновик успешно создан', 'ОК');
  await form.fill('Дата погашения', known);

  await app.view.locator('app-agree-rules .box').click();
  await expect(app.view.getByRole('button', { name: 'Подать заявление' })).toBeDisabled();
  await form.fill('Сумма погашения', '20000');
  await page.route(/repayment_credit$/, async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, json: { ...(await response.json()), accNumber: '40817810000000004321' } });
  });
  await bank.fault({ path: 'rest/personal/document/byid', status: 500, times: 9 });
  await bank.fault({ path: 'rest/personal/payment_schedule', status: 500, times: 9 });
  await form.next('Подать заявление');
  await app.confirm();
  await expect(app.view.getByText('Заявление создано!')).toBeVisible();
  await expect(
    app.view.getByText(/спишется ежемесячный платёж [\d.]+\s₽ и сумма досрочного погашения — 20000\s₽/),
  ).toContainText('*4321');
  await app.view.getByRole('button', { name: 'Назад' }).click();
  await app.expectPage('home');
  const made = await bank.documents('request_repayment_credit');
  expect(made.map(({ confirmed }) => confirmed)).toEqual([false, true]);
  expect(made[0].body, 'a draft keeps a day that has passed').toMatchObject({ repaymentDate: '2024-03-05' });
  expect(made[1].body).toMatchObject({ corrAccId: car, repaymentType: 1, repaymentAmount: '20000' });
});

test('a cash loan is signed from its invitation, which then no longer shows', async ({ page, app, bank }) => {
  const sign = async () => {
    await app.view.locator('app-agree-rules .box').click();
    await app.view.getByRole('button', { name: 'Подписать' }).click();
  };
  await app.signIn('second');
  await app.expectPage('rfcl/notification');
  const outdated = { errorCode: '24510', errorText: 'Условия изменились' };
  await bank.fault({ path: 'rest/personal/document/confirmation/request', status: 400, body: outdated, times: 2 });
  await sign();
  await app.answer('Устаревшие условия договора', 'Закрыть');
  await bank.mend();
  await app.expectPage('home');

  await bank.settings({ confirmation: 'NOTIFY_GOST' });
  await app.go('rfcl/notification');
  await sign();
  await app.confirm();
  await expect(page.getByText('Индивидуальные условия подписаны')).toBeVisible();
  await app.view.getByRole('button', { name: 'Закрыть' }).click();
  await app.expectPage('home');
  const [{ id, confirmed }] = await bank.documents('request_for_cash_loan');
  expect(confirmed).toBe(true);
  const { products } = await bank.customer('second');
  expect(products.find(({ creditInformation }) => creditInformation?.idCashLoan === id)?.balance).toBe('300000.00');
  await app.go('rfcl/notification');
  await app.expectPage('home');
});
