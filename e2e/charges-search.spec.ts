import { spent } from './support/charges.ts';
import { expect, test } from './support/test.ts';

test('a charge found by its number is paid through fast payments, which the customer joins', async ({
  app,
  bank,
  charges,
  page,
}) => {
  const before = await bank.balances('second');
  await app.signIn('second');
  // The second customer is first shown the notice of his loan.
  await app.expectPage('rfcl/notification');
  await app.go('payment/gis', undefined, 'root');
  await app.view.getByText('Поиск начислений').click();
  const editor = page.locator('app-modal-payment-form');
  const enter = async (number: string) => {
    await app.view.getByText('Поиск по УИН').click();
    await editor.getByRole('textbox').fill(number);
    await editor.getByRole('button', { name: 'Применить' }).click();
    await expect(editor).toHaveCount(0);
  };
  await enter('1820 7804 2500 0204 5102 121226');
  await expect(charges.button('Найти')).toBeDisabled();
  await enter('1820 7804 2500 0204 0000 00000');
  await charges.button('Найти').click();
  await app.answer('По этому УИН начислений нет. Проверьте номер', 'ОК');
  await expect(app.view.getByRole('button', { name: 'Поиск по УИН: 1820780425000204000000000' })).toBeVisible();
  await enter('УИН 18207804250002045102 от 12.12.26');
  await charges.button('Найти').click();
  const requisites = app.view.getByRole('button', { name: /^Реквизиты: Налог на имущество/ });
  await requisites.click();
  await expect(charges.row('Сумма начисления, ₽')).toHaveText('2 140,00');
  await charges.button('Закрыть').click();
  await app.expectPage('payment/gis-document');
  await expect(requisites).toBeFocused();

  await charges.choose('Налог на имущество', 'Оплатить через СБП', '2 148,56 ₽');
  await expect(charges.button('Оплатить')).toBeDisabled();
  await app.view.getByText('Включить переводы через СБП').locator('..').locator('.box').click();
  await app.confirm();
  await expect(charges.button('Оплатить')).toBeEnabled({ timeout: 20_000 });
  await charges.button('Оплатить').click();
  await app.confirm();
  await app.expectPage('payment/gis-document-payment-result');
  await charges.button('Еще один платеж').click();
  await app.expectPage('payment/gis');
  await app.view.getByText('Оплата начислений').click();
  await expect(app.view.getByText('Нет новых начислений')).toBeVisible();
  expect(Object.values(await spent(bank, before, 'second'))).toEqual([2148.56]);
  expect((await bank.documents('doc_invoice_sbp')).map(({ confirmed }) => confirmed)).toEqual([true]);
});

test('by QR codes: a plain charge, a ticket with its price, a gift of any sum', async ({
  app,
  bank,
  charges,
  page,
  phone,
}) => {
  await app.signIn();
  const scan = async (name: string) => {
    await app.go('payment/gis-search', undefined, 'root');
    await charges.button('Сканировать QR-код').click();
    await phone.play('scan', `https://qr.gov.example/${name}`);
  };
  await scan('POSHLINA');
  await expect(charges.card('Госпошлина')).toBeVisible();

  await scan('BILET');
  await expect(app.view.locator('.total')).toContainText('451,80 ₽');
  await expect(app.view.getByText('Сумма платежа')).toHaveCount(0);

  await page.setViewportSize({ width: 320, height: 568 });
  await scan('POMOSCH');
  const wrongAmount = app.view.locator('app-payment-form .invalid');
  await expect(wrongAmount).toBeInViewport({ ratio: 1 });
  await expect(charges.row('Комиссия, ₽')).toHaveText('—');
  await expect(app.view.locator('.total')).toHaveText('Итого к оплате —');
  const editor = page.locator('app-modal-payment-form');
  const enter = async (amount: string) => {
    await app.view.getByText('Сумма платежа').click();
    await editor.getByRole('textbox').fill(amount);
    await editor.getByRole('button', { name: 'Применить' }).click();
    await expect(editor).toHaveCount(0);
  };
  for (const [amount, total] of [
    ['0,5', '0,50 ₽'],
    ['100001', '100 401,00 ₽'],
  ]) {
    await enter(amount);
    await expect(app.view.locator('.total')).toContainText(total);
    await expect(charges.button('Оплатить')).toBeDisabled();
    await expect(app.view.getByText('Сумма операции должна быть больше')).toBeInViewport();
  }
  await enter('');
  await expect(charges.row('Комиссия, ₽')).toHaveText('0,00');
  await enter('1500');
  await expect(wrongAmount).toHaveCount(0);
  await expect(app.view.locator('.total')).toContainText('1 506,00 ₽');
  await charges.button('Оплатить').click();
  await app.confirm();
  await app.expectPage('payment/gis-document-payment-result');
  await expect(charges.row('Сумма платежа, ₽')).toHaveText('1 500,00');
  await charges.button('Вернуться на сайт ТСП').dblclick();
  expect((await phone.opened()).map(decodeURI)).toEqual([expect.stringMatching(/\/Музей Заречья$/)]);
  const paid = (await bank.documents('doc_invoice_qr_sbp')).filter(({ confirmed }) => confirmed);
  expect(paid.map(({ body }) => Number(body.amount))).toEqual([1500]);
});

test('a document is saved for the payer, also when the first request for him has failed', async ({
  app,
  bank,
  charges,
}) => {
  await bank.fault({ path: 'rest/personal/gis_gmp/payer', drop: 'before', times: 99 });
  await app.signIn();
  await app.go('invoices/new-document');
  await app.view.getByRole('button', { name: 'Водительское удостоверение' }).click();
  await app.view.getByLabel('Номер документа').fill('7811123456');
  await charges.button('Сохранить').click();
  await app.answer('Ошибка сервера', 'ОК');
  expect(await bank.requests('rest/personal/gis_gmp/change_payer_details')).toEqual([]);
  await bank.mend();
  await charges.button('Сохранить').click();
  await expect(app.view.getByRole('button', { name: 'Водительское удостоверение № 78 11 123456' })).toBeVisible();
});

test('documents are added, changed and deleted, and decide what is found', async ({ app, bank, charges, page }) => {
  await app.signIn();
  await charges.open();
  await charges.button('Документы').click();
  const numbers = async () => (await bank.customer()).payerDocuments.map(({ docNumber }) => docNumber);
  const number = app.view.getByLabel('Номер документа');
  const [saved] = [await numbers()];

  await charges.button('Добавить').click();
  await app.view.getByRole('button', { name: 'Водительское удостоверение' }).click();
  await number.fill('7811аб123456');
  await expect(number).toHaveValue('78 11 123456');
  await bank.fault({
    path: 'rest/personal/gis_gmp/change_payer_details',
    body: { errorCode: 7, errorText: 'Нет связи' },
  });
  await charges.button('Сохранить').click();
  await app.answer('Нет связи', 'ОК');
  await expect(number).toHaveValue('78 11 123456');
  await charges.button('Сохранить').dblclick();
  await app.expectPage('invoices/documents');
  await app.view.getByRole('button', { name: 'Водительское удостоверение № 78 11 123456' }).click();
  await number.fill('7811654321');
  await charges.button('Сохранить').click();
  await app.expectPage('invoices/documents');
  expect(await numbers()).toEqual([...saved, '78 11 654321']);

  await charges.button('Проверить').click();
  await app.expectPage('payment/invoices');
  await expect(charges.card('Стоянка')).toBeVisible();
  await expect(charges.card('Непристёгнутый ремень')).toBeVisible();
  await charges.button('Документы').click();
  const remove = async () => {
    await charges.button('Удалить').click();
    await app.answer('Вы уверены, что хотите удалить документ?', 'Удалить');
    await app.expectPage('invoices/documents');
  };
  await app.view.getByRole('button', { name: /^СТС/ }).click();
  await remove();
  await charges.button('Проверить').click();
  await expect(charges.card('Непристёгнутый ремень')).toBeVisible();
  await expect(charges.card('Стоянка')).toHaveCount(0);
  await charges.button('Документы').click();
  const listed = app.view.locator('app-invoices-docs-group button');
  // The bank deletes the document, and its answer is lost.
  await bank.fault({ path: 'rest/personal/delete/document', drop: 'after' });
  await listed.first().click();
  await charges.button('Удалить').click();
  await app.answer('Вы уверены, что хотите удалить документ?', 'Удалить');
  await app.answer('Ошибка сервера', 'ОК');
  await charges.button('Назад').click();
  await expect(listed).toHaveCount(3);
  for (let left = 3; left; left--) {
    await listed.first().click();
    await remove();
    await expect.poll(numbers).toHaveLength(left - 1);
    await expect(listed).toHaveCount(left - 1);
  }
  await page.getByRole('button', { name: 'Назад' }).last().click();
  await expect(app.view.getByText('Нет документов для поиска')).toBeVisible();
  await charges.button('Добавить документ').click();
  await app.expectPage('invoices/new-document');
});
