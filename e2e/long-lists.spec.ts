import type { Locator, Page } from '@playwright/test';
import type { App } from './support/app.ts';
import { expect, test } from './support/test.ts';

const dayAgo = (days: number): string => new Date(Date.now() - days * 86_400_000).toISOString().slice(0, 10);

/** The list of that name in the bank's answer becomes so many copies of its first entry, three for each day. */
async function lengthen(
  page: Page,
  path: string,
  name: string,
  length: number,
  own: (text: string, day: string) => object,
): Promise<void> {
  await page.route(`**/rest/personal/${path}*`, async (route) => {
    const response = await route.fetch();
    if (!response.ok()) return route.fulfill({ response });
    const json = (await response.json()) as Record<string, object>;
    const [first] = [json[name]].flat();
    json[name] = Array.from({ length }, (_, at) => ({
      ...first,
      id: String(50_000 + at),
      ...own(`Запись ${at + 1}`, dayAgo(Math.floor(at / 3))),
    }));
    await route.fulfill({ response, json });
  });
}

/** Expects only a few rows at first, the last row at the end of the list, and not many of those on the way there. */
async function expectDrawnWhenNear(list: Locator, row: string, last: number): Promise<void> {
  await expect(list.locator(row).first()).toBeVisible();
  expect(await list.locator(row).count()).toBeLessThan(50);
  await list.locator('.to-come').evaluateAll(async (rows) => {
    for (const at of rows.keys()) {
      if (at % 20 && at < rows.length - 1) continue;
      rows[at].scrollIntoView();
      for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
    }
  });
  await expect(list.locator(row, { hasText: `Запись ${last}` })).toBeVisible();
  expect(await list.locator(row).count()).toBeLessThan(150);
}

async function openAsSecond(app: App, path: string): Promise<void> {
  await app.signIn('second');
  await app.expectPage('rfcl/notification');
  await app.go(path, undefined, 'root');
}

test('of hundreds of products and favourites, home draws only those near the view', async ({ app, page }) => {
  await lengthen(page, 'product?', 'accounts', 300, (alias) => ({ alias }));
  await lengthen(page, 'template/list/with_images', 'templateWithImage', 300, (name) => ({ name }));
  await app.signIn();
  await expectDrawnWhenNear(app.view.locator('app-templates-slider'), 'button', 300);
  const accounts = app.view.locator('app-accordion.account');
  await accounts.getByRole('button', { expanded: false }).click();
  await expectDrawnWhenNear(accounts, 'app-products-list-item', 300);

  // What a search finds begins at the top.
  await app.go('favourites');
  const first = app.view.getByText('Запись 1', { exact: true });
  await expect(first).toBeInViewport();
  await app.view.getByText('Запись 15', { exact: true }).scrollIntoViewIfNeeded();
  await expect(first).not.toBeInViewport();
  await app.view.getByRole('searchbox').fill('запись');
  await expect(first).toBeInViewport();

  // A tablet that is turned has room for more than the first page.
  await page.goBack();
  await app.expectPage('home');
  await page.setViewportSize({ width: 1280, height: 800 });
  await app.go('favourites');
  await expect(app.view.locator('app-templates-list-item')).toHaveCount(15);
  await page.setViewportSize({ width: 800, height: 1280 });
  await expect(app.view.getByText('Запись 17', { exact: true })).toBeInViewport();
  await page.route('**/rest/personal/pageable/document/visual/page', async (route) => {
    const { number, size } = (route.request().postDataJSON() as { page: Record<'number' | 'size', number> }).page;
    const numbers = Array.from({ length: size }, (_, at) => number * size + at + 1);
    await route.fulfill({ json: { list: numbers.map((id) => ({ id, title: `Справка ${id}` })) } });
  });
  await app.go('payment/references');
  await expect(app.view.getByText('Справка 17', { exact: true })).toBeInViewport();
});

test('of many operations and letters, only those near the view are drawn', async ({ app, page }) => {
  await lengthen(page, 'last_documents/doc_types', 'lastDocument', 1000, (additionalInfo, day) => ({
    additionalInfo,
    docDate: day.split('-').reverse().join('.'),
  }));
  await lengthen(page, 'document/fordates', 'mail2ClientFl', 300, (caption) => ({ caption }));
  await lengthen(page, 'document/fordates*mail2bank', 'mail2BankFl', 300, (caption) => ({ caption }));
  await openAsSecond(app, 'operations');
  await expectDrawnWhenNear(app.view, 'app-operations-item', 1000);
  // The bank tells no more at once.
  await expect(app.view.getByText('Загружены последние 1000 операций')).toBeVisible();
  await app.go('other/correspondence-list');
  await expectDrawnWhenNear(app.view, '.letter', 300);
  // No row lies over it.
  await app.view.getByRole('button', { name: 'Новое письмо' }).click({ trial: true });

  // Who has read a letter goes on where he was. The other list begins at its first letter.
  const letter = (number: number): Locator => app.view.getByText(`Запись ${number}`, { exact: true });
  await letter(300).click();
  await app.expectPage('other/correspondence-view');
  await page.goBack();
  await expect(letter(300)).toBeInViewport();
  await app.view.getByRole('tab', { name: 'Исходящие' }).click();
  await expect(letter(1)).toBeInViewport();
});

test('of a long statement, only the rows near the view are drawn', async ({ app, page }) => {
  await lengthen(page, 'account/statement/', 'transactions', 1000, (details, docDate) => ({ details, docDate }));
  await app.signIn();
  await app.go('product', { id: '1001' });
  await page.getByRole('tab', { name: 'Операции' }).click();
  await page.getByRole('button', { name: 'По счету' }).click();
  await expectDrawnWhenNear(app.view, '.entry', 1000);
});
