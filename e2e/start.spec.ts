import { expect, test } from './support/test.ts';

test('the app opens in Russian and draws its first page', async ({ page, bank }) => {
  await page.goto('/');
  await expect(page).toHaveTitle('Банк');
  await expect(page.locator('ion-app')).toBeVisible();
  expect(await bank.documents()).toEqual([]);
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
