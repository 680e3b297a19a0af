import { availableParallelism } from 'node:os';
import { defineConfig, devices } from '@playwright/test';
import { chromium } from './scripts/chromium.ts';

// The bank and the browser live in one time zone, and in the evening farther east: no midnight passes in a journey.
const timezoneId = new Date().getUTCHours() < 18 ? 'Europe/Moscow' : 'Asia/Vladivostok';
process.env['TZ'] = timezoneId;

/** `npm test` also plays a few journeys with a bank that writes its answers in other ways. */
const shapes = process.env['SHAPES']?.split(' ') ?? [];

export default defineConfig<object, { shape: string }>({
  testDir: 'e2e',
  globalSetup: './scripts/finish.ts',
  fullyParallel: true,
  forbidOnly: !!process.env['CI'],
  // A journey keeps a little more than one core busy.
  workers: Number(process.env['WORKERS']) || Math.ceil(availableParallelism() * 0.75),
  reporter: [['list']],
  timeout: 90_000,
  expect: { timeout: 10_000 },
  projects: [
    { name: 'journeys' },
    ...shapes.map((shape) => ({ name: `written as ${shape}`, grep: /@shapes/, use: { shape } })),
  ],
  use: {
    ...devices['iPhone 14'],
    defaultBrowserType: 'chromium',
    viewport: { width: 390, height: 844 },
    // Fine pictures cost time: SCALE=3 draws as the phone does.
    deviceScaleFactor: Number(process.env['SCALE'] ?? 1),
    // A phone lets the app copy without asking.
    permissions: ['clipboard-write'],
    locale: 'ru-RU',
    timezoneId,
    trace: process.env['TRACE'] ? 'retain-on-failure' : 'off',
    screenshot: 'only-on-failure',
    launchOptions: {
      executablePath: chromium(),
      args: [
        '--disable-background-networking',
        '--disable-component-update',
        '--disable-sync',
        '--disable-gpu',
        '--disable-gpu-rasterization',
      ],
    },
  },
});
