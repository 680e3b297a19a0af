import type { App } from './support/app.ts';
import type { Bank } from './support/bank.ts';
import { Payment } from './support/payment.ts';
import { expect, test } from './support/test.ts';

const button = (app: App, name: string) => app.view.getByRole('button', { name, exact: true });
const link = 'https://sub.sbp.example/KNIGI';

/** The most that the shop may take, by the accounts it may debit. */
async function bound(bank: Bank, shop: string): Promise<Record<string, string | undefined>> {
  const { products } = await bank.customer();
  const found = products.flatMap(({ id, sbpLinkPayInfo }) =>
    [sbpLinkPayInfo ?? []]
      .flat()
      .filter(({ sbpQrcId }) => sbpQrcId === shop)
      .map(({ maxAmount }) => [id, maxAmount && `${maxAmount}`] as const),
  );
  return Object.fromEntries(found);
}

test('a shop is bound by its link; the same link again moves it to another account', async ({
  app,
  bank,
  page,
  phone,
}) => {
  await app.signIn();
  await phone.play('openLink', link);
  await app.expectPage('sbp-sub-create');
  await new Payment(page, app).fill('Максимальная сумма списания, ₽', '3000');
  await app.tick('Согласен с условиями');
  const state = await app.hold('rest/personal/document/byid');
  await button(app, 'Привязать счет').click();
  await app.confirm();
  await state.answered;
  await expect(app.view.locator('app-order-outcome')).toContainText('подождите');
  await expect(button(app, 'Привязать счет')).toBeHidden();
  await state.release();
  const result = page.locator('app-sbp-sub-result');
  await expect(result.getByText('Привязка счета оформлена')).toBeVisible();
  await app.expectPage('home');
  await result.getByRole('button', { name: 'OK' }).click();
  await expect(result).toBeHidden();
  expect(await bound(bank, 'KNIGI')).toEqual({ '1001': '3000' });

  await phone.play('openLink', link);
  await app.expectPage('sbp-sub-existed');
  await expect(app.view.getByText('Такая привязка счета уже существует')).toBeVisible();
  await app.view.getByRole('group').press('ArrowRight');
  await button(app, 'Сохранить изменения').click();
  await bank.fault({
    path: 'rest/personal/sbp/link_pay/update_link',
    status: 400,
    body: { errorText: 'Счёт недоступен' },
  });
  await button(app, 'Изменить счет').click();
  await app.answer('Счёт недоступен', 'ОК');
  await expect(app.view.getByText('Счет списания')).toBeVisible();
  await button(app, 'Сохранить изменения').click();
  await button(app, 'Изменить счет').click();
  await app.confirm();
  await app.answer('Привязка счета изменена', 'Настройки');
  await app.expectPage('other/sbp-sub-list');
  expect(await bound(bank, 'KNIGI')).toEqual({ '1003': '3000' });
});

test('a binding that nobody has answered is told neither as refused nor as under way', async ({
  app,
  bank,
  page,
  phone,
}) => {
  await bank.settings({ 'SBP/OUTCOME': 'wait' });
  // Nor has this shop a brand.
  await page.route('**/rest/personal/qr/base64', async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: (await response.text()).replace(/"sbpBrandName":"[^"]+",/, '') });
  });
  await app.signIn();
  await phone.play('openLink', link);
  await app.expectPage('sbp-sub-create');
  await app.tick('Согласен с условиями');
  await button(app, 'Привязать счет').click();
  await app.confirm();
  const result = page.locator('app-sbp-sub-result');
  await expect(result.getByRole('heading', { name: 'Привязка счета не оформлена' })).toBeVisible({ timeout: 20_000 });
  await expect(result).toContainText('возвращены на сайт (ООО «Страница»)');
  // He goes back to the shop by himself, and comes from there to pay.
  await phone.play('pause');
  await phone.play('openLink', 'https://qr.sbp.example/APTEKA');
  await phone.play('resume');
  await app.expectPage('sbp-qr-payment');
  await expect(result).toHaveCount(0);
});

test('a binding gets another maximum, and ends when the bank agrees', async ({ app, bank, page }) => {
  await app.signIn();
  await page.getByRole('button', { name: 'Ещё' }).click();
  await app.view.getByText('Настройки системы').click();
  await app.view.getByText('Настройки привязки счета').click();
  await app.view.getByText('Кинотеатр «Северный свет»').click();
  await app.expectPage('payment/sbp-sub-edit');
  await expect(button(app, 'Сохранить')).toBeDisabled();
  await expect(new Payment(page, app).field('Код страны ТСП')).toContainText('—');
  await new Payment(page, app).fill('Максимальная сумма списания, ₽', '750');
  const state = await app.hold('rest/personal/document/byid');
  await button(app, 'Сохранить').click();
  await app.confirm();
  await state.answered;
  await expect(app.view.locator('button', { hasText: 'Отключить привязку счета' })).toBeDisabled();
  await state.release();
  await app.answer('Привязка счета изменена', 'Настройки');
  await expect(page.locator('page-sbp-sub-edit')).toHaveCount(0);
  expect(await bound(bank, 'KINO')).toEqual({ '1001': '750' });

  await app.view.getByText('Кинотеатр «Северный свет»').click();
  await bank.settings({ 'SBP/OUTCOME': 'decline' });
  await button(app, 'Отключить привязку счета').click();
  await app.confirm();
  await app.answer('Возникла ошибка.', 'Настройки');
  await expect(page.locator('page-sbp-sub-edit')).toHaveCount(0);
  expect(await bound(bank, 'KINO')).toEqual({ '1001': '750' });

  await app.view.getByText('Кинотеатр «Северный свет»').click();
  await bank.settings({ 'SBP/OUTCOME': 'end' });
  await button(app, 'Отключить привязку счета').click();
  await app.confirm();
  await app.answer('Привязка счета отключена', 'На главную');
  await app.expectPage('home');
  expect(await bound(bank, 'KINO')).toEqual({});
});

test('a shop bound to two accounts has two rows that name them', async ({ app, page }) => {
  await page.route('**/rest/personal/card?*', async (route) => {
    const response = await route.fetch();
    const { card } = (await response.json()) as { card: { id: string; sbpLinkPayInfo?: object }[] };
    const binding = [card.find(({ id }) => id === '1001')!.sbpLinkPayInfo].flat()[0];
    const other = card.find(({ id }) => id === '1003')!;
    other.sbpLinkPayInfo = { ...binding, subscriptionToken: 'another' };
    await route.fulfill({ response, json: { card } });
  });
  await app.signIn();
  await app.go('other/sbp-sub-list');
  const rows = app.view.locator('ion-item-sliding');
  await expect(rows).toHaveText([/Кинотеатр «Северный свет».*4471/, /Кинотеатр «Северный свет».*7719/]);
});

test('a long list grows as it is read, and a row slides aside to be deleted', async ({ app, bank, page }) => {
  await app.signIn('second');
  // The second customer is first shown the notice of his loan.
  await app.expectPage('rfcl/notification');
  await app.go('other/sbp-sub-list');
  const rows = app.view.locator('ion-item-sliding');
  await expect(rows).toHaveCount(25);
  await rows.last().scrollIntoViewIfNeeded();
  await expect(rows).toHaveCount(30);

  // What a search finds begins at the top.
  await app.view.getByRole('searchbox').fill('а');
  await expect(rows.first()).toBeInViewport();
  await app.view.getByRole('searchbox').fill('чайная у моста');
  await expect(rows).toHaveCount(1);
  await rows.evaluate((row) => (row as unknown as { open(side: string): Promise<void> }).open('end'));
  await rows.getByRole('button', { name: 'Удалить' }).click();
  await app.confirm();
  await app.answer('Привязка счета удалена', 'OK');
  await expect(rows).toHaveCount(25);
  await expect(page.getByText('Чайная у моста')).toHaveCount(0);
  const ended = await bank.documents('request_sbp_unlink_pay');
  expect(ended.map(({ confirmed }) => confirmed)).toEqual([true]);
});
