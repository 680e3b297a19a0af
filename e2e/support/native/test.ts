import { execSync } from 'node:child_process';
import { existsSync, mkdirSync } from 'node:fs';
import { DatabaseSync } from 'node:sqlite';
import { App } from '../app.ts';
import { expect, test as base } from '../test.ts';
import { NativePhone } from './phone.ts';
import type { System } from './scripts.ts';

const agents = {
  android:
    'Mozilla/5.0 (Linux; Android 16; Phone; wv) AppleWebKit/537.36 Version/4.0 Chrome/140.0.0.0 Mobile Safari/537.36',
  ios: 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_2 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Mobile/15E148',
};

/**
 * The shells need what the native projects put into the page. The first worker that misses them makes them, and the others
 * wait at the lock of an empty database, which ends with whoever holds it.
 */
function makeProjects(): void {
  mkdirSync('node_modules/.cache', { recursive: true });
  const lock = new DatabaseSync('node_modules/.cache/phone.lock', { timeout: 600_000 });
  lock.exec('BEGIN EXCLUSIVE');
  if (!existsSync('android') || !existsSync('ios')) execSync('npm run -s phone', { stdio: 'inherit' });
  lock.close();
}

/** The app inside a phone's shell instead of a browser. */
export const test = base.extend<{ system: System; native: NativePhone }, { projects: void }>({
  projects: [
    async ({}, use) => {
      makeProjects();
      await use();
    },
    { scope: 'worker', auto: true, timeout: 0 },
  ],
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
