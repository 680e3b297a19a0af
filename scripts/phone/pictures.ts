/** Draws the app's icon and splash screen for both systems out of the bank's emblem: `npm run picture:phone`. */
import { readFileSync } from 'node:fs';
import { chromium as browser } from '@playwright/test';
import { chromium } from '../chromium.ts';

const canopy = 'linear-gradient(90deg, #17563b 0%, #1f5f3a 30%, #2a6c37 68%, #357831 100%)';
const emblem = readFileSync('src/icons/logo.svg', 'utf8');
const android = 'scripts/phone/files/android/res/drawable-xxxhdpi';
const ios = 'scripts/phone/files/ios/Assets.xcassets';

/** Each with its side in pixels and the emblem's part of it: Android cuts a circle out of an icon. */
const pictures = [
  { path: `${android}/ic_launcher_foreground.png`, side: 1152, part: 0.5, background: 'none' },
  { path: `${android}/ic_notification.png`, side: 96, part: 1, background: 'none' },
  { path: `${ios}/AppIcon.appiconset/AppIcon-512@2x.png`, side: 1024, part: 0.62, background: canopy },
  { path: `${ios}/Splash.imageset/splash.png`, side: 2732, part: 0.12, background: '#1f5f3a' },
];

const running = await browser.launch({ executablePath: chromium() });
const page = await running.newPage();
for (const { path, side, part, background } of pictures) {
  await page.setViewportSize({ width: side, height: side });
  await page.setContent(`<style>
    body { display: grid; place-items: center; height: 100vh; margin: 0; background: ${background} }
    svg { width: ${part * 100}%; fill: #fff }
  </style>${emblem}`);
  await page.screenshot({ path, omitBackground: background === 'none' });
}
await running.close();
