import { moved, Payment } from './support/payment.ts';
import { expect, test } from './support/test.ts';

const [salary, euros] = ['1001', '2011'];

test('dollars abroad with their papers, then money within the bank', async ({ page, app, bank }) => {
  const form = new Payment(page, app);
  const choose = async (field: string, option: string): Promise<void> => {
    await app.view.getByRole('button', { name: field }).click();
    await form.editor.getByRole('button', { name: option }).click();
    await form.apply();
  };
  const enter = async (field: string | RegExp, text: string): Promise<void> => {
    await app.view.getByRole('button', { name: field }).click();
    await form.editor.getByRole('textbox').fill(text);
    await form.apply();
  };
  const tick = (name: string | RegExp) => app.view.getByRole('checkbox', { name }).check({ force: true });

  await app.signIn();
  const before = await bank.balances();
  await app.go('payment/curr', { type: 'anotherBankAccount' });
  // The click waits until the page has come to rest and nothing lies over it.
  await app.view.getByText('Мультивалютный перевод').click();
  await enter('Курс:', '79,455 ₽');
  await expect(app.view.getByRole('button', { name: 'Курс: 79,45' })).toBeVisible();
  await tick('Курс банка');
  await enter('Сумма платежа:', '100');
  await choose('Валюта', '840');
  await expect(app.view.getByRole('button', { name: 'Сумма платежа (списания): 7 790,00' })).toBeVisible();
  await choose('Тип комиссии', 'BEN');
  await choose('IBAN бенефициара', 'LAKE HOUSE RENTALS LTD');
  await expect(form.field('NORTH HARBOUR BANK')).toBeVisible();
  // As a phone writes it.
  await enter(/^SWIFT: ?$/, 'olbrxxbb');
  await expect(form.field('OLD BRIDGE BANK')).toBeVisible();
  await enter('Корр. счет банка бенефициара в банке-посреднике:', 'DE89 3704 0044 0532 0130 00');
  await form.fill('Назначение платежа', 'Rent of a house');
  const chooser = page.waitForEvent('filechooser');
  await app.view.getByRole('button', { name: 'Прикрепить файл' }).click();
  const files = ['contract.pdf', 'invoice.pdf'].map((name) => ({
    name,
    mimeType: 'application/pdf',
    buffer: Buffer.from(name),
  }));
  await (await chooser).setFiles(files);
  await expect(app.view.getByText('invoice.pdf')).toBeVisible();
  await tick(/Согласен/);
  await form.next();

  await expect(form.row('Сумма платежа (списания)')).toHaveText('7 790,00 ₽');
  await bank.fault({ path: 'rest/personal/attachment', status: 500 });
  await form.next('Оплатить');
  await app.answer('.pdf', 'ОК');
  await form.pay();
  expect(await moved(bank, before)).toEqual({ [salary]: -7790 });
  const sent = await bank.requests('rest/personal/attachment');
  expect(sent.map(({ status }) => status).sort()).toEqual([200, 200, 500]);
  const [{ body }] = await bank.documents('doc_pay_transfer_curr');
  expect(body).toMatchObject({ corrIbanIntermediary: 'DE89370400440532013000' });

  await form.next('Продолжить');
  await app.expectPage('payments');

  const hisBefore = await bank.balances('second');
  const his = (await bank.customer('second')).products.find(({ id }) => id === euros)!;
  await app.go('payment/curr', { type: 'bankAccount' });
  await form.fill('Сумма платежа (списания)', '925');
  await choose('Тип комиссии', 'BEN');
  await enter('Счёт получателя:', his.number);
  await expect(app.view.getByRole('button', { name: /бенефициара: .\. / })).toBeVisible();
  await form.fill('Назначение платежа', 'За билеты');
  await tick(/Согласен/);
  await form.next();
  await form.pay();
  expect(await moved(bank, hisBefore, 'second')).toEqual({ [euros]: 10 });
  expect(await bank.documents('doc_pay_transfer_curr')).toHaveLength(2);

  // A favourite keeps the consent to the rules, a repeated payment needs a new one.
  const rules = app.view.getByRole('checkbox', { name: /Согласен/ });
  await form.next('В избранное');
  const prompt = page.locator('ion-alert', { hasText: 'Сохранить в избранное' });
  await prompt.getByRole('textbox').fill('Билеты');
  await prompt.getByRole('button', { name: 'ОК' }).click();
  await expect(app.view).toContainText('Шаблон "Билеты" сохранён!');
  await app.go('home', undefined, 'root');
  await app.view.getByRole('button', { name: 'Билеты' }).click();
  await expect(rules).toBeChecked();
  await app.go('operations', undefined, 'root');
  await app.view.locator('app-operations-item').first().click();
  await page.getByRole('button', { name: 'Повторить', exact: true }).click();
  await expect(form.field('Назначение платежа')).toContainText('За билеты');
  await expect(rules).not.toBeChecked();
});
