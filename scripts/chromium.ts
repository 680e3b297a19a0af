import { execFileSync, spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

/** The first has no window of its own to build for every journey, which saves a third of their time. */
const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

function find(): string | undefined {
  const places = (process.env['PATH'] ?? '').split(delimiter);
  return names.flatMap((name) => places.map((place) => join(place, name))).find((file) => existsSync(file));
}

/** Brings the browser that this Playwright was made for. Where it is there, nothing happens, also without a network. */
function download(): void {
  const command = ['node_modules/@playwright/test/cli.js', 'install', '--only-shell', 'chromium'];
  // At the project's own level it would download without a word.
  const env = { ...process.env, npm_config_loglevel: 'notice' };
  if (spawnSync(process.execPath, command, { env, stdio: 'inherit' }).status === 0) return;
  console.error(`
The browser journeys need Chromium, which could not be downloaded. Try again when this machine is online.
Or install Chrome, and name its path in the variable CHROMIUM.`);
  process.exit(1);
}

/** Path of the system's browser, or none: Playwright then takes its own. If both are missing, one is installed. */
export function chromium(): string | undefined {
  const found = process.env['CHROMIUM'] || find();
  // Playwright's workers start when the browser is there.
  if (found || process.env['TEST_WORKER_INDEX']) return found;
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
