import { existsSync } from 'node:fs';
import { test as base, expect } from '@playwright/test';
import { startBank, type RunningBank } from '../../demo-bank/core/server.ts';
import { readShapes } from '../../demo-bank/core/shapes.ts';
import { Bank } from './bank.ts';
import { App } from './app.ts';
import { Charges } from './charges.ts';
import { Phone } from './phone.ts';

interface Fixtures {
  /**
   * Whether pages and windows slide as on a phone. That takes time, so they do only where a journey is about what
   * happens meanwhile, `test.use({ motion: true })`, and in all journeys with `MOTION=1`.
   */
  motion: boolean;
  /** Fresh for every test. */
  bank: Bank;
  /** What a customer does again and again. */
  app: App;
  phone: Phone;
  charges: Charges;
}

/** Every worker has a bank of its own, which also serves the built app. An error on the page's console fails the test. */
export const test = base.extend<Fixtures, { server: RunningBank; shape?: string; folder: string }>({
  /** The build that is played. */
  folder: ['dist/demo', { option: true, scope: 'worker' }],
  shape: [process.env['SHAPE'], { option: true, scope: 'worker' }],
  server: [
    async ({ shape, folder }, use) => {
      if (!existsSync(`${folder}/index.html`)) {
        throw new Error('The journeys need the built app: npx ng build --configuration demo');
      }
      const server = await startBank({ app: folder, shapes: readShapes(shape) });
      await use(server);
      await server.close();
    },
    { scope: 'worker' },
  ],
  motion: [!!process.env['MOTION'], { option: true }],
  baseURL: ({ server }, use) => use(server.url),
  bank: [
    async ({ server }, use) => {
      const bank = new Bank(server.url);
      await bank.reset();
      await use(bank);
    },
    { auto: true },
  ],
  page: async ({ page, motion }, use) => {
    if (!motion) {
      await page.emulateMedia({ reducedMotion: 'reduce' });
      await page.addInitScript(() => Object.assign(window, { Ionic: { config: { animated: false } } }));
    }
    const errors: string[] = [];
    page.on('pageerror', (error) => errors.push(error.stack ?? error.message));
    page.on('console', (message) => {
      // The browser itself reports every refused request, and each sign-in begins with one.
      if (message.type() === 'error' && !message.text().startsWith('Failed to load resource'))
        errors.push(message.text());
    });
    await use(page);
    expect(errors, 'errors on the console').toEqual([]);
  },
  app: ({ page, bank }, use) => use(new App(page, bank)),
  phone: ({ page }, use) => use(new Phone(page)),
  charges: ({ page, app }, use) => use(new Charges(page, app)),
});

export { expect };
