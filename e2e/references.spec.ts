import { expect, test } from './support/test.ts';

test('references of before: by period, page by page, one deleted', async ({ app, bank, page }) => {
  await app.signIn();
  await app.go('payment/references');
  const list = page.locator('app-ref-list');
  await expect(list.getByRole('heading', { name: 'Сегодня' })).toBeVisible();

  await bank.fault({ path: 'rest/personal/pageable/document/visual/page', status: 502 });
  const period = async (name: string) => {
    await list.getByRole('button', { name: 'Период' }).click();
    await page.getByRole('radio', { name, exact: true }).click();
    await page.getByRole('button', { name: 'Выбрать' }).click();
  };
  await period('За предыдущий квартал');
  await app.answer('Ошибка сервера', 'ОК');
  await expect(list.getByRole('heading', { name: 'Сегодня' })).toBeVisible();
  await period('За предыдущий квартал');
  await expect(list.getByRole('heading', { name: 'Сегодня' })).toBeHidden();
  const rows = list.getByRole('button', { name: /№/ });
  await expect(rows).toHaveCount(15);
  await rows.last().scrollIntoViewIfNeeded();
  await expect.poll(() => rows.count()).toBeGreaterThan(15);

  const unsigned = rows.filter({ hasText: 'Не подписан' });
  const before = await unsigned.count();
  const number = (await unsigned.first().locator('.second span').first().innerText()).replace('№ ', '');
  await unsigned.first().click();
  await expect(page.locator('app-ref-actions')).toContainText(`Документ ${number}`);
  await page.locator('app-ref-actions').getByText('Удалить').click();
  await page.getByRole('alertdialog', { name: 'Документ удален' }).getByRole('button', { name: 'OK' }).click();
  await expect(list.getByText(`№ ${number}`)).toHaveCount(0);
  expect(before).toBeGreaterThan(0);
});

test('marked references become a message to the bank', async ({ app, page }) => {
  await app.signIn();
  await page.locator('page-home').getByRole('button', { name: 'Справки' }).click();
  const checklist = page.locator('page-references');
  const ask = checklist.getByRole('button', { name: 'Запросить' });
  await expect(ask).toBeDisabled();
  await checklist.getByText('Справка о закрытии кредита').click();
  await checklist.getByText('Справка о наличии счетов').click();
  await ask.click();
  await expect(page.locator('#iqchannels-widget-container').getByRole('textbox')).toHaveValue(
    'Прошу подготовить мне справки: Справка о наличии счетов, Справка о закрытии кредита',
  );
});

test('an application with a switch and a scan: the bank holds what the page showed', async ({ app, bank, page }) => {
  await app.signIn();
  await app.go('references/document', { kind: 'balance' });
  const form = page.locator('app-ref-document');
  const create = form.getByRole('button', { name: 'Создать заявку' });
  await create.click();
  await app.answer('Проверьте правильность заполнения полей', 'ОК');

  await form.getByRole('button', { name: /^Счёт/ }).click();
  const editor = page.locator('app-mobile-modal-payment');
  await editor.getByRole('listitem').first().getByRole('button').click();
  await editor.getByRole('button', { name: 'Применить' }).click();
  await expect(editor).toBeHidden();
  await form.getByRole('radio', { name: 'Английский' }).click();
  await form.locator('ion-toggle').click();
  await form.getByRole('button', { name: /^Дата остатка/ }).click();
  await editor.getByRole('button', { name: /^Дата остатка/ }).click();
  await page.getByRole('button', { name: 'Готово' }).click();
  await editor.getByRole('button', { name: 'Применить' }).click();
  await expect(editor).toBeHidden();
  const chooser = page.waitForEvent('filechooser');
  await form.getByRole('button', { name: 'Прикрепить файлы' }).click();
  await (await chooser).setFiles({ name: 'скан.pdf', mimeType: 'application/pdf', buffer: Buffer.from('скан') });

  await create.click();
  await app.confirm();
  await app.expectPage('payment/references');
  const [document, ...others] = await bank.documents('veltrane_document');
  expect(others).toEqual([]);
  expect(document).toMatchObject({ confirmed: true, files: ['скан.pdf'] });
  const { fieldGroups } = document.body as { fieldGroups: { fields: { name: string; value: string }[] }[] };
  const sent = Object.fromEntries(fieldGroups[0].fields.map(({ name, value }) => [name, value]));
  expect(sent).toMatchObject({
    language: 'en',
    withBalance: 'true',
    balanceDay: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
  });
});
