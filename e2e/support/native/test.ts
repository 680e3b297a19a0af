import { App } from '../app.ts';
import { expect, test as base } from '../test.ts';
import { NativePhone } from './phone.ts';
import type { System } from './scripts.ts';

const agents = {
  android:
    'Mozilla/5.0 (Linux; Android 16; Phone; wv) AppleWebKit/537.36 Version/4.0 Chrome/140.0.0.0 Mobile Safari/537.36',
  ios: 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_2 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Mobile/15E148',
};

/** The app inside a phone's shell instead of a browser. */
export const test = base.extend<{ system: System; native: NativePhone }>({
  system: ['android', { option: true }],
  userAgent: ({ system }, use) => use(agents[system]),
  native: async ({ system, page, bank }, use) => {
    const native = new NativePhone(system, page, bank);
    await native.install();
    await use(native);
    expect(native.faults, 'what would go wrong on a phone').toEqual([]);
  },
  app: ({ native, page, bank }, use) => use(new App(page, bank, native.system === 'ios')),
});

export { expect };
