import type { Page } from '@playwright/test';
import type { App } from './support/app.ts';
import { finger, slideOpen } from './support/finger.ts';
import { expect, test } from './support/test.ts';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const rows = (page: Page) => page.locator('ion-router-outlet > .ion-page:visible app-templates-list-item');

async function choose(page: Page, field: string, option: string): Promise<void> {
  await page.getByRole('button', { name: field }).click();
  const dialog = page.getByRole('alertdialog');
  await dialog.getByRole('radio', { name: option, exact: true }).click();
  await dialog.getByRole('button', { name: 'Выбрать' }).click();
  await expect(dialog).toBeHidden();
}

/** Signs in and leaves home, so that none of its notices opens later. */
async function open(app: App, login = 'second'): Promise<void> {
  await app.signIn(login);
  if (login === 'second') await app.expectPage('rfcl/notification');
  await app.go('operations', undefined, 'root');
}

const plans = async (bank: { customer: (login: string) => Promise<{ templates: object[] }> }, login: string) =>
  (await bank.customer(login)).templates.filter((template) => (template as { plan?: object }).plan);

test('a payment of the history becomes a favourite that pays itself', async ({ app, bank, page }) => {
  await open(app);
  await page.locator('app-operations-item', { hasText: 'Перевод между своими счетами' }).click();
  await button(page, 'В избранное').click();
  await page.getByRole('alertdialog').getByRole('textbox').fill('Копилка');
  await button(page, 'ОК').click();
  await button(page, 'Сделать регулярным').click();
  await page.setViewportSize({ width: 320, height: 568 });
  await choose(page, 'Время повторения', '9:00');
  await choose(page, 'День месяца', '15');
  await expect(page.getByText('Выбранная дата окончания должна быть больше')).toBeInViewport({ ratio: 1 });
  await page.getByText('Повторять бессрочно').click();

  const prompt = page.locator('ion-alert', { hasText: 'Подтверждение' });
  await button(page, 'Сохранить').click();
  await expect(prompt.getByRole('textbox')).toHaveValue(/^\d{6}$/);
  await prompt.getByRole('textbox').fill('000000');
  await prompt.getByRole('button', { name: 'OK' }).click();
  await expect(prompt).toContainText('Осталось 2 попытки');
  await prompt.getByRole('button', { name: 'Отмена' }).click();
  await expect(prompt).toBeHidden();
  expect(await plans(bank, 'second')).toEqual([]);

  // The bank takes the code, and its answer is lost.
  await button(page, 'Сохранить').click();
  await bank.fault({ path: 'rest/personal/template/plan/confirm', drop: 'after' });
  await app.confirm();
  await expect(page.getByText(/Ближайшая дата: 15\.\d\d\.\d{4} 09:00/)).toBeVisible();
  await button(page, 'Продолжить').dblclick();
  await expect(rows(page).first()).toContainText(/Копилка.*Ближайший платёж: 15 /);
  // Home is where a step back leads, and isn't seen on the way here.
  await expect(page.locator('page-home')).toHaveCount(0);
  expect(await plans(bank, 'second')).toHaveLength(1);

  await slideOpen(rows(page).first());
  await app.view.locator('ion-item-sliding').first().getByRole('button', { name: 'Удалить' }).tap();
  await app.answer('По этому шаблону выполняется регулярный платёж', 'Удалить');
  await expect(rows(page).filter({ hasText: 'Копилка' })).toHaveCount(0);
  await page.goBack();
  await app.expectPage('home');
});

test('a plan whose payment failed is entered anew, or ended', async ({ app, bank, page }) => {
  await open(app, 'demo');
  await app.go('favourites');
  const garage = rows(page).filter({ hasText: 'Аренда гаража' });
  await expect(garage).toContainText('Автоплатёж приостановлен');
  await garage.click();
  await button(page, 'Возобновить').click();
  await expect(page.getByRole('button', { name: 'День месяца' })).toContainText('1');
  await expect(page.getByRole('button', { name: 'Время повторения' })).toContainText('10:00');

  await choose(page, 'Периодичность', 'Однократно');
  await choose(page, 'Время выполнения', '0:00');
  await button(page, 'Сохранить').click();
  await app.confirm();
  await app.answer('не может быть запланирован', 'Ок');
  await choose(page, 'Периодичность', 'Ежемесячно');
  await button(page, 'Сохранить').click();
  await app.confirm();
  await expect(page.getByText('Регулярный шаблон успешно возобновлён!')).toBeVisible();
  await expect(garage).toContainText('Ближайший платёж: 1 ');

  // By keys no row slides open.
  await app.view.getByRole('button', { name: /^Регулярный платёж Мой телефон/ }).focus();
  await page.keyboard.press('Tab');
  const edit = button(page, 'Изменить: Мой телефон');
  await expect(edit).toBeFocused();
  await expect(edit).toHaveCSS('width', '72px');
  await edit.press('Enter');
  // The answer to the cancellation is lost; the app learns from the list that the plan is gone.
  await button(page, 'Отменить регулярный платёж').click();
  await bank.fault({ path: 'rest/personal/template/plan/cancel', drop: 'after' });
  await button(page, 'Подтвердить').click();
  await expect(page.getByText('Регулярный платёж успешно отменён!')).toBeVisible();
  await expect(button(page, 'Сделать регулярным')).toBeVisible();
  expect((await plans(bank, 'demo')).map((template) => (template as { id: string }).id)).toEqual(['703', '704']);
});

test('a plan whose account is closed goes on from another one', async ({ app, page }) => {
  await open(app, 'demo');
  await app.go('product', { id: '1011' });
  await button(page, 'Закрыть').click();
  await button(page, 'Закрыть счет').click();
  await app.confirm();
  await button(page, 'Продолжить').click();
  await app.expectPage('home');

  await app.go('favourites');
  await rows(page).filter({ hasText: 'Аренда гаража' }).click();
  await button(page, 'Возобновить').click();
  await button(page, 'Сохранить').click();
  await app.answer('Выберите другой в реквизитах шаблона', 'Ок');
  await button(page, 'Назад').click();
  await app.answer('сам он больше не выполнится', 'Выйти');
  await button(page, 'Изменить: Аренда гаража').press('Enter');
  await button(page, 'Редактировать реквизиты').click();
  await expect(app.view.getByRole('group')).toContainText('Зарплатная');
  await button(page, 'Сохранить').click();
  await button(page, 'Сделать регулярным').click();
  await choose(page, 'День месяца', '1');
  await choose(page, 'Время повторения', '10:00');
  await page.getByText('Повторять бессрочно').click();
  await button(page, 'Сохранить').click();
  await app.confirm();
  await expect(page.getByText(/Ближайшая дата: 01/)).toBeVisible();
});

test('many favourites are searched, renamed, deleted and put in order', async ({ app, bank, page }) => {
  await bank.settings({ 'TEMPLATES/MORE': 40 });
  await open(app);
  await app.go('favourites');
  await expect(rows(page)).toHaveCount(15);

  // The question opens with its buttons close to the bin. A second tap meant for that must not answer it unread.
  await slideOpen(rows(page).nth(5));
  const bin = (await app.view
    .locator('ion-item-sliding')
    .nth(5)
    .getByRole('button', { name: 'Удалить' })
    .boundingBox())!;
  for (const wait of [100, 700]) {
    await page.touchscreen.tap(bin.x + 12, bin.y + 10);
    await page.waitForTimeout(wait);
  }
  await app.answer('Вы уверены', 'Отмена');

  await rows(page).last().scrollIntoViewIfNeeded();
  await expect(rows(page)).not.toHaveCount(15);
  await app.view.getByPlaceholder('Поиск').fill(' МАСТЕР');
  await expect(rows(page)).toHaveCount(1);

  // A new list closes the row.
  const edit = button(page, 'Изменить');
  await slideOpen(rows(page));
  await expect(edit).toBeVisible();
  await app.view.locator('ion-refresher').dispatchEvent('ionRefresh');
  await expect(edit).toBeHidden();

  await slideOpen(rows(page));
  await edit.tap();
  // The answer is lost, and the list tells that the bank has the name.
  await page.getByLabel('Название шаблона').fill('Гончарный круг');
  await bank.fault({ path: 'rest/personal/template/modify', drop: 'after' });
  await button(page, 'Сохранить').click();
  await app.answer('Ошибка сервера', 'Ок');
  await expect(button(page, 'Сохранить')).toBeDisabled();
  // Once more, and he types on before the list comes.
  await page.getByLabel('Название шаблона').fill('Круг');
  await bank.fault({ path: 'rest/personal/template/modify', drop: 'after' });
  const list = await app.hold('rest/personal/template/list');
  await button(page, 'Сохранить').click();
  await app.answer('Ошибка сервера', 'Ок');
  await page.getByLabel('Название шаблона').fill('Гончарная');
  await list.release();
  await bank.fault({ path: 'rest/personal/template/modify', drop: 'before', times: 99 });
  await button(page, 'Сохранить').click();
  await app.answer('Ошибка сервера', 'Ок');
  await bank.mend();
  await button(page, 'Сохранить').click();
  await expect(button(page, 'Сохранить')).toBeDisabled();
  await expect(app.view.getByRole('heading', { name: 'Избранное' })).toBeFocused();
  await page.getByRole('button', { name: 'Назад' }).last().click();
  await app.expectPage('favourites');

  await app.view.getByPlaceholder('Поиск').fill('интернет');
  await bank.fault({ path: 'rest/personal/template/delete', status: 400, body: { errorCode: 1, errorText: 'Нельзя' } });
  for (const refused of [true, false]) {
    await slideOpen(rows(page));
    await app.view.getByRole('button', { name: 'Удалить' }).tap();
    await app.answer('Вы уверены', 'Удалить');
    if (refused) await app.answer('Ошибка сервера', 'Ок');
  }
  await expect(rows(page)).toHaveCount(0);
  await app.view.getByPlaceholder('Поиск').fill('');

  const dragFirstDown = async () => {
    await button(page, 'Изменить порядок').click();
    await expect(rows(page)).toHaveCount(41);
    const handle = rows(page).first().locator('.handle');
    const hand = await finger(page);
    await hand.down(handle);
    const { y, height } = (await handle.boundingBox())!;
    await hand.move(0, 838 - y - height / 2);
    // The list scrolls on while the dragged row rests at its edge.
    await expect(rows(page).last()).toBeInViewport({ ratio: 1, timeout: 30_000 });
    await hand.up();
    await expect(rows(page).last()).toContainText('Гончарная');
    await expect(rows(page).last()).toBeInViewport({ ratio: 1 });
  };
  const first = async () => {
    const { templates } = await bank.customer('second');
    return (templates as unknown as { name: string; orderNum: number }[])
      .toSorted((one, other) => other.orderNum - one.orderNum)
      .map(({ name }) => name);
  };
  await dragFirstDown();
  await button(page, 'Назад').last().click();
  await app.expectPage('favourites');
  expect((await first())[0]).toBe('Гончарная');
  await dragFirstDown();
  await bank.fault({ path: 'rest/personal/update_order', status: 400, body: { errorCode: 1, errorText: 'Позже' } });
  await button(page, 'Готово').click();
  await app.answer('Позже', 'ОК');
  const upload = page.waitForRequest('**/update_order*');
  await button(page, 'Готово').click();
  const { orders } = (await upload).postDataJSON() as { orders: { order: number }[] };
  expect(orders.slice(0, 3).map(({ order }) => order)).toEqual([0, 40, 39]);
  await app.expectPage('favourites');
  expect((await first()).at(-1)).toBe('Гончарная');
  await expect(rows(page).first()).toContainText('Перевод 1');
});

test('a favourite is moved by keys, and the focus and the view follow it', async ({ app, bank, page }) => {
  await open(app, 'demo');
  await page.setViewportSize({ width: 320, height: 400 });
  await app.go('favourites/reorder');
  const [up, down] = ['Выше: Мама', 'Ниже: Мама'].map((name) => button(page, name));
  await expect(up).toHaveAttribute('aria-disabled');
  await up.focus();
  await page.keyboard.press('Enter');
  await page.keyboard.press('Tab');
  for (let place = 2; place < 9; place++) {
    await page.keyboard.press('Enter');
    await expect(app.view.getByRole('status')).toHaveText(`Мама: ${place} из 12`);
    await expect(down).toBeFocused();
    await expect(down).toBeInViewport({ ratio: 1 });
  }
  await up.press('Enter');
  await expect(up).toBeFocused();
  await button(page, 'Готово').press('Enter');
  await app.expectPage('operations');
  const { templates } = await bank.customer('demo');
  const mother = (templates as unknown as { name: string; orderNum: number }[]).find(({ name }) => name === 'Мама');
  expect(mother?.orderNum).toBe(5);
});
