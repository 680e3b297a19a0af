/** `npm run unit` runs every unit test; `npm run unit -- FILE` that file alone, with `--watch` again at each change. */
import { spawnSync } from 'node:child_process';

// What a page is opened with is declared beside the page, and one test doesn't load them all. `npm run types` does.
process.env['NG_BUILD_TYPE_CHECK'] = '0';

const chosen = process.argv.slice(2).map((word) => (word.startsWith('-') ? word : `--include=${word}`));
const commands = [`ng test ${chosen.join(' ')}`, ...(chosen.length ? [] : ['node --test "demo-bank/**/*.test.ts"'])];

process.exitCode = commands.every((command) => spawnSync(command, { shell: true, stdio: 'inherit' }).status === 0)
  ? 0
  : 1;
