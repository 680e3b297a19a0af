import { execFileSync, spawnSync } from 'node:child_process';
import { accessSync, constants, existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium as playwright } from '@playwright/test';

/** The first has no window of its own to build for every journey, which saves a third of their time. */
const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

function find(): string | undefined {
  const places = (process.env['PATH'] ?? '').split(delimiter);
  return [process.env['CHROMIUM'] ?? '', ...names.flatMap((name) => places.map((place) => join(place, name)))].find(
    (file) => {
      try {
        accessSync(file, constants.X_OK);
        return file !== '';
      } catch {
        return false;
      }
    },
  );
}

/** Whether Playwright has brought the browser that it was made for. It lies beside the one with a window. */
function isDownloaded(): boolean {
  return existsSync(playwright.executablePath().replace(/chromium(-\d+).*/, 'chromium_headless_shell$1'));
}

function download(): void {
  console.log('Chromium is missing: downloading it, which is needed only once.');
  const command = ['node_modules/@playwright/test/cli.js', 'install', '--only-shell', 'chromium'];
  const { status, stdout, stderr } = spawnSync(process.execPath, command, { encoding: 'utf8' });
  if (status === 0) return;
  const [reason] = /(?<=Error: ).+/.exec(stderr + stdout) ?? ['the download broke off'];
  console.error(`Chromium could not be downloaded: ${reason}
Try again when this machine is online. Or install Chrome, and name its path in the variable CHROMIUM.`);
  process.exit(1);
}

/** Path of the system's browser, or none: Playwright then takes its own. If both are missing, one is installed. */
export function chromium(): string | undefined {
  const found = find();
  if (found || isDownloaded()) return found;
  if (process.getuid?.() === 0) {
    console.log('Chromium is missing: installing it with apt-get.');
    try {
      execFileSync('apt-get', ['update'], { stdio: 'ignore' });
      execFileSync('apt-get', ['install', '-y', names[0]], { stdio: 'ignore' });
    } catch {
      // Only Debian has it.
    }
    const installed = find();
    if (installed) return installed;
  }
  download();
  return undefined;
}
