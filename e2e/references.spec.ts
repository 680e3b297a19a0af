import type { Page } from '@playwright/test';
import { expect, test } from './support/references.ts';

const pages = 'rest/personal/pageable/document/visual/page';

async function choosePeriod(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name: 'Период' }).click();
  await page.getByRole('menuitemradio', { name, exact: true }).click();
}

test('the list: periods and pages, also when they fail', async ({ app, bank, page, refs }) => {
  const { list, rows } = refs;
  const today = list.getByRole('heading', { name: 'Сегодня' });
  await app.signIn();
  await bank.fault({ path: pages, status: 502 });
  await app.go('payment/references');
  await list.getByRole('button', { name: 'Повторить' }).click();
  await expect(today).toBeVisible();

  await bank.fault({ path: pages, status: 502 });
  await choosePeriod(page, 'За предыдущий квартал');
  await app.answer('Ошибка сервера', 'ОК');
  await expect(today).toBeVisible();
  await expect(list.getByRole('button', { name: 'Период' })).toHaveText('За месяц');

  await choosePeriod(page, 'За предыдущий квартал');
  await expect(today).toBeHidden();
  await expect(rows).toHaveCount(15);

  const asked: number[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith(pages)) asked.push((request.postDataJSON() as { page: { number: number } }).page.number);
  });
  const scrollToEnd = async () => {
    const answer = page.waitForResponse((response) => response.url().endsWith(pages));
    await list.locator('.inner-scroll').evaluate(async (area) => {
      area.scrollBy(0, -200);
      await new Promise(requestAnimationFrame);
      area.scrollTo(0, area.scrollHeight);
    });
    await answer;
    await expect(list.getByText('Загрузка справок и заявок')).toBeHidden();
  };
  await bank.fault({ path: pages, status: 502 });
  await scrollToEnd();
  await expect(rows).toHaveCount(15);
  await list.getByRole('button', { name: 'Повторить' }).click();
  await expect(rows).toHaveCount(30);
  await scrollToEnd();
  await expect(rows.last()).toContainText('№ 5162');
  expect(asked).toEqual([1, 1, 2]);
  // On the first day of a quarter yesterday's documents stand before these.
  const numbers = (await rows.allInnerTexts()).map((text) => /№ (\d+)/.exec(text)?.[1]).slice(-34);
  expect(numbers).toEqual(Array.from({ length: 34 }, (_, place) => String(5195 - place)));
  const days = await list.locator('h2').allInnerTexts();
  expect(days).toEqual([...new Set(days)]);

  await choosePeriod(page, 'За неделю');
  await expect(today).toBeVisible();
  await expect(rows.first()).toHaveText(/Справка об остатке на счёте\s*№ 5200\s*Исполнен/);
  await expect(rows.filter({ hasText: '№ 5162' })).toHaveCount(0);
});

test('a customer without documents, and the catalogue when it fails', async ({ app, bank, page, refs }) => {
  await app.signIn('second');
  // The second customer is first shown the notice of his loan.
  await app.expectPage('rfcl/notification');
  await app.go('payment/references', undefined, 'root');
  await expect(refs.list.getByText('Справок и заявок нет')).toBeVisible();

  // The app repeats a failed request by itself when that only reads.
  await bank.fault({ path: 'rest/personal/doc_maker/template/groups', status: 502, times: 2, unsigned: true });
  await refs.list.getByRole('button', { name: 'Добавить' }).click();
  await page.getByRole('button', { name: 'Повторить' }).click();
  await bank.fault({ path: 'rest/personal/doc_maker/template/group/applications', body: [], unsigned: true });
  await page.getByRole('button', { name: 'Заявления' }).click();
  const group = page.locator('app-ref-group');
  await expect(group.getByRole('heading')).toHaveText('Заявления');
  await expect(group.locator('action-list')).toBeAttached();
  await expect(group.locator('app-icon-list-item')).toHaveCount(0);

  await group.getByRole('button', { name: 'Назад' }).click();
  await page.getByRole('button', { name: 'Справки о счетах' }).click();
  await group.getByRole('button', { name: 'Справка для визы' }).click();
  await expect(refs.field('Страна назначения')).toBeVisible();
});

test('one document is saved, copied, changed and deleted', async ({ app, bank, page, phone, refs }) => {
  const actions = page.locator('app-ref-actions');
  const action = (name: string) => actions.getByRole('button', { name }).click();
  const unsigned = refs.rows.filter({ hasText: '№ 5199' });
  await app.signIn();
  await app.go('payment/references');
  await expect(unsigned).toContainText('Новый');
  const before = await refs.rows.count();

  await unsigned.click();
  await expect(actions).toContainText(/Документ 5199\s*Справка для визы\s*Новый\s*от \d\d\.\d\d\.\d{4}/);
  const download = page.waitForEvent('download');
  await action('Сохранить');
  expect((await download).suggestedFilename()).toMatch(/^operation_\d+\.pdf$/);
  expect(await bank.requests('rest/personal/print/pdf?doc_ids=5199')).toMatchObject([{ status: 200 }]);

  await action('Создать копию');
  await refs.choose('Страна назначения', 'Китай');
  await refs.sign();
  await expect(refs.rows).toHaveCount(before + 1);
  await expect(unsigned).toContainText('Новый');
  // Until he has read that, he would be asked whether to send another one.
  await expect(refs.toast('Документ создан!')).toHaveCount(0);

  await unsigned.click();
  await action('Редактировать');
  await expect(refs.field('Страна назначения')).toContainText('Япония');
  await refs.attach(['билет.pdf']);
  await refs.sign();
  await expect(unsigned).not.toContainText('Новый');
  await expect(refs.rows).toHaveCount(before + 1);
  expect(await refs.held()).toMatchObject([
    { id: '5199', confirmed: true, files: ['Паспорт.pdf', 'билет.pdf'], blocks: [{}, { country: 'JP' }] },
    { confirmed: true, files: ['Паспорт.pdf'], blocks: [{ phone: '+7 (012) 448-1032' }, { country: 'CN' }] },
  ]);

  await unsigned.click();
  await expect(actions.locator('app-icon-list-item')).toHaveText(['Создать копию']);
  await action('Назад');
  await choosePeriod(page, 'За предыдущий квартал');
  const draft = refs.rows.filter({ hasText: '№ 5194' });
  await expect(draft).toContainText('Ждёт подтверждения');
  await draft.click();
  await bank.fault({ path: 'rest/personal/delete/document', body: { errorText: 'Документ занят' } });
  await action('Удалить');
  await app.answer('Документ занят', 'OK');
  await bank.fault({ path: 'rest/personal/delete/document', delay: 1500 });
  await action('Удалить');
  await phone.play('back');
  await app.answer('Документ удален', 'OK');
  await expect(actions).toHaveCount(0);
  await expect(draft).toHaveCount(0);
  await expect(refs.rows).toHaveCount(15);
  expect((await bank.requests('rest/personal/delete/document')).at(-1)).toMatchObject({
    path: 'rest/personal/delete/document/5194',
    status: 200,
  });
});

test('marked references become a message to the bank', async ({ app, page, phone }) => {
  await app.signIn();
  await page.locator('page-home').getByRole('button', { name: 'Справки' }).click();
  const checklist = page.locator('page-references');
  const ask = checklist.getByRole('button', { name: 'Запросить' });
  await expect(ask).toBeDisabled();
  const box = checklist.locator('label').first();
  await box.click();
  await expect(ask).toBeEnabled();
  await box.click();
  await expect(ask).toBeDisabled();

  const chat = page.locator('#iqchannels-widget-container');
  await checklist.getByText('Справка о закрытии кредита').click();
  await ask.click();
  await expect(chat.getByRole('textbox')).toHaveValue('Прошу подготовить мне справку: Справка о закрытии кредита');

  // The chat's own close button leads back to the checklist, with its ticks kept.
  await chat.getByRole('button', { name: 'Закрыть' }).click();
  await checklist.getByText('Справка о наличии счетов').click();
  await ask.click();
  await expect(chat.getByRole('textbox')).toHaveValue(
    'Прошу подготовить мне справки: Справка о наличии счетов, Справка о закрытии кредита',
  );

  await phone.play('back');
  await expect(checklist).toHaveCount(0);
  await page.locator('page-home').getByRole('button', { name: 'Справки' }).click();
  await expect(ask).toBeDisabled();
});
