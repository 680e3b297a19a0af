import { execFileSync } from 'node:child_process';
import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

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

/** Path of the installed browser. On Debian, as root, a missing one is installed. */
export function chromium(): string {
  const found = find();
  if (found) return found;
  if (process.getuid?.() === 0) {
    console.log('Chromium is missing: installing it with apt-get.');
    try {
      execFileSync('apt-get', ['update'], { stdio: 'ignore' });
      execFileSync('apt-get', ['install', '-y', names[0]], { stdio: 'ignore' });
    } catch {
      // Told below, like every other machine without a browser.
    }
  }
  const installed = find();
  if (installed) return installed;
  console.error('The browser journeys need Chromium: install it, or name its path in the variable CHROMIUM.');
  process.exit(1);
}
