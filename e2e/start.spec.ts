import { policy } from '../scripts/policy.ts';
import { expect, test } from './support/test.ts';

test('the app opens in Russian and draws its first page', async ({ page }) => {
  await page.goto('/');
  await expect(page).toHaveTitle('Банк');
  await expect(page.locator('html')).toHaveAttribute('lang', 'ru');
  await page.getByRole('button', { name: 'Принять' }).click();
  await expect(page.getByRole('textbox', { name: 'Логин' })).toBeEditable();
});

test('the first pages of the tabs are fetched before the customer taps one', async ({ page, app }) => {
  // The demo build names its sources in the scripts that are made of them.
  const sources: string[] = [];
  page.on('response', async (response) => {
    if (response.request().resourceType() !== 'script') return;
    sources.push(...((await response.text().catch(() => '')).match(/(?<=^\/\/ src\/.*\/)[\w-]+\.page\.ts$/gm) ?? []));
  });
  await app.signIn();
  const tabs = ['operations', 'payments', 'chat', 'correspondence-list', 'other'].map((name) => `${name}.page.ts`);
  await expect.poll(() => sources).toEqual(expect.arrayContaining(tabs));
});

test('nothing runs in the page but the app itself', async ({ context }) => {
  // A page of its own: the browser tells each refusal on the console.
  const page = await context.newPage();
  await page.route('https://elsewhere.example/**', (route) => route.fulfill({ body: 'window.stolen = true' }));
  await page.goto('/');
  const refused = await page.evaluate(async () => {
    const seen: string[] = [];
    document.addEventListener('securitypolicyviolation', ({ effectiveDirective }) => seen.push(effectiveDirective));
    const add = (tag: string, properties: object) =>
      document.body.append(Object.assign(document.createElement(tag), properties));
    add('script', { textContent: 'window.stolen = true' });
    add('script', { src: 'https://elsewhere.example/script.js' });
    add('iframe', { src: 'https://elsewhere.example/' });
    while (seen.length < 3) await new Promise((resolve) => setTimeout(resolve, 50));
    return { seen, stolen: 'stolen' in window };
  });
  expect(refused).toEqual({ seen: ['script-src-elem', 'script-src-elem', 'frame-src'], stolen: false });
});

test('a release lets in everything of the chat: its script, its messages and its frame', () => {
  const addresses = { API_URL: 'https://bank.example/api', CMS_URL: 'https://bank.example/cms' };
  const release = { ...addresses, production: true, prodMode: true } as Parameters<typeof policy>[0];
  const directives = policy(release, { content: [], chat: ['https://chat.example'], map: {} }).split('; ');
  const open = directives.filter((one) => one.includes(' https://chat.example')).map((one) => one.split(' ')[0]);
  expect(open).toEqual(expect.arrayContaining(['script-src', 'style-src', 'connect-src', 'frame-src']));
});
