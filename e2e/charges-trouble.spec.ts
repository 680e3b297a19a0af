import { expect, test } from './support/test.ts';

const refused = { body: { errorCode: 1, errorText: 'Сервис отдыхает' } };

test('every failure is shown, can be retried, and pays nothing', { tag: '@shapes' }, async ({ app, bank, charges }) => {
  await app.signIn();
  await charges.open();
  await expect(charges.card('Стоянка')).toBeVisible();
  await bank.fault({ path: 'rest/personal/gis_gmp/invoices', ...refused });
  await charges.button('Обновить').click();
  await charges.button('Повторить').click();

  const sbp = 'rest/personal/gis_gmp/document/create/doc_invoice_sbp';
  await bank.fault({ path: `${sbp}/info/products`, ...refused });
  await bank.fault({ path: `${sbp}/commission`, ...refused });
  await charges.choose('Стоянка', 'Оплатить через СБП', 'без учёта комиссии');
  await app.answer('Сервис отдыхает', 'ОК');
  await expect(charges.button('Оплатить')).toBeDisabled();
  await charges.button('Повторить').click();
  await app.answer('Сервис отдыхает', 'ОК');
  await expect(charges.row('Комиссия, ₽')).toHaveText('—');
  const total = app.view.locator('.total');
  await expect(total).toContainText(/без учёта комиссии\s*2\s000,00\s₽/);
  // The fee comes with the next tap, which orders nothing: that total hasn't been seen.
  await charges.button('Оплатить').click();
  await expect(total).toContainText(/с комиссией 8,00\s₽\s*2\s008,00\s₽/);

  await bank.fault({ path: `${sbp}/gis_accept`, ...refused });
  const byDefault = app.view.getByLabel('Установить оплату начислений через СБП по умолчанию');
  await byDefault.locator('..').click();
  await app.answer('Сервис отдыхает', 'ОК');
  await expect(byDefault).not.toBeChecked();
  expect(await bank.documents()).toEqual([]);
});

test('charges are paid without a fee that the bank can’t tell; their terms are ticked while it is asked', async ({
  app,
  bank,
  charges,
  page,
}) => {
  const asked = Promise.withResolvers<void>();
  await page.route(/mode=commission|sbp\/commission/, async (route) => {
    await asked.promise;
    await route.fulfill({ status: 400, json: { errorCode: 1, errorText: 'Нет тарифа' } });
  });
  await app.signIn();
  await charges.open();
  await charges.choose('Превышение скорости', 'Оплатить', 'без учёта комиссии');
  await charges.agree();
  await expect(charges.button('Оплатить')).toBeDisabled();
  asked.resolve();
  await app.answer('Нет тарифа', 'ОК');
  await charges.button('Оплатить').click();
  await app.confirm();
  await expect(app.view.getByRole('status')).toContainText(/375,00\s₽.*без учёта комиссии/s);
  await app.expectPage('payment/gis-document-payment-result');

  await charges.open();
  await charges.mark('Исполнительский сбор', 'Стоянка');
  await charges.button('Далее').click();
  await app.answer('Нет тарифа', 'Ок');
  await expect(app.view.getByText('без учёта комиссии')).toBeVisible();
  await charges.button('Оплатить').click();
  const question = page.locator('ion-alert', { hasText: 'Итоговая сумма 2 000,00 ₽ без учёта комиссии' });
  await question.getByRole('button', { name: 'Оплатить' }).click();
  await app.confirm();
  await expect(app.view.getByRole('status')).toContainText(/2\s000,00\s₽.*без учёта комиссии/s);
  const documents = [...(await bank.documents('doc_invoice')), ...(await bank.documents('doc_invoice_sbp'))];
  expect(documents.map(({ confirmed }) => confirmed)).toEqual([true, true]);
});

test('a declined payment moves no money, and its charge comes back', async ({ app, bank, charges }) => {
  await bank.settings({ OUTCOME: 'decline' });
  await app.signIn();
  const before = await bank.balances();
  await charges.open();
  await charges.choose('Стоянка', 'Оплатить', '2 020,00 ₽');
  await charges.agree();
  await charges.button('Оплатить').click();
  await app.confirm();
  await app.expectPage('payment/gis-document-payment-result');
  await expect(app.view.getByText('Отказано')).toBeInViewport({ ratio: 1 });
  await charges.button('Назад').click();
  await app.expectPage('payments');
  await charges.open();
  await expect(charges.card('Стоянка')).toBeVisible();
  expect(await bank.balances()).toEqual(before);
});

test('when a payment cannot be followed, the customer is told where to look', async ({ app, bank, charges }) => {
  await app.signIn();
  await charges.open();
  await charges.choose('Стоянка', 'Оплатить', '2 020,00 ₽');
  await charges.agree();
  await bank.fault({ path: 'rest/personal/document/visual/byid', drop: 'before', times: 99 });
  await charges.button('Оплатить').click();
  await app.confirm();
  await app.answer('Актуальный статус платежей будет доступен в Истории', 'ОК');
  await app.expectPage('payments');
  await charges.open();
  await expect(charges.card('Превышение скорости')).toBeVisible();
  await expect(charges.card('Стоянка')).toHaveCount(0);
});

test('the lock falls while a payment is followed: nothing opens over the PIN page', async ({
  app,
  bank,
  charges,
  page,
}) => {
  await page.clock.install();
  await bank.settings({ OUTCOME: 'wait' });
  await app.signIn();
  await charges.open();
  await charges.choose('Стоянка', 'Оплатить', '2 020,00 ₽');
  await charges.agree();
  await charges.button('Оплатить').click();
  await app.confirm();
  await expect
    .poll(async () => (await bank.documents('doc_invoice')).map(({ confirmed }) => confirmed))
    .toEqual([true]);
  await bank.fault({ path: 'rest/personal/document/visual/byid', delay: 3000 });
  await page.clock.runFor(301_000);
  await app.expectPage('pin');
  await page.clock.runFor(30_000);
  await app.expectPage('pin');
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await app.enterPin();
  await app.expectPage('home');
  await charges.open();
  await expect(charges.card('Превышение скорости')).toBeVisible();
  await expect(charges.card('Стоянка')).toHaveCount(0);
});
