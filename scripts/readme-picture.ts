/** Photographs four screens of the demo build for the README: `npm run picture`. */
import { mkdirSync } from 'node:fs';
import { chromium as launcher, devices, expect } from '@playwright/test';
import { startBank } from '../demo-bank/core/server.ts';
import { App } from '../e2e/support/app.ts';
import { Bank } from '../e2e/support/bank.ts';
import { Phone } from '../e2e/support/phone.ts';
import { chromium } from './chromium.ts';

const server = await startBank({ app: 'dist/demo' });
// Without hinting, texts are as wide as on a phone.
const browser = await launcher.launch({ executablePath: chromium(), args: ['--font-render-hinting=none'] });
try {
  const page = await browser.newPage({
    ...devices['iPhone 14'],
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    locale: 'ru-RU',
    baseURL: server.url,
  });
  const app = new App(page, new Bank(server.url));
  const screens: string[] = [];
  const photograph = async (text: string): Promise<void> => {
    await expect(app.view.getByText(text).first()).toBeVisible({ timeout: 30_000 });
    await expect(page.locator('ion-loading, ion-modal, app-placeholder-loading:visible')).toHaveCount(0);
    screens.push(
      (await page.screenshot({ animations: 'disabled', style: '.version-badge { display: none }' })).toString('base64'),
    );
  };

  await app.signIn();
  await app.view.getByRole('button', { name: 'Карты' }).click();
  await photograph('Зарплатная');
  await app.go('operations', undefined, 'root');
  await photograph('Сегодня');
  await app.go('payments', undefined, 'root');
  await photograph('Оплата по QR-коду');
  await new Phone(page).play('openLink', 'https://qr.sbp.example/APTEKA');
  // The fee comes last.
  await photograph('9,60');

  const sheet = await browser.newPage({ viewport: { width: 1680, height: 892 } });
  await sheet.setContent(`<style>
    body { display: flex; gap: 24px; margin: 24px; background: #e8f3e5 }
    img { width: 390px; border-radius: 28px; box-shadow: 0 4px 16px #143c2640 }
  </style>${screens.map((screen) => `<img src="data:image/png;base64,${screen}" />`).join('')}`);
  mkdirSync('docs', { recursive: true });
  await sheet.screenshot({ path: 'docs/screens.jpg', quality: 88 });
} finally {
  await browser.close();
  await server.close();
}
