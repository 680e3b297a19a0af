// The first download and every lazy part have a budget, counted as they travel: compressed, fonts and icons aside.
import { readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { Stats } from './stats.ts';

// On a slow phone network 10 kB of the first download are a tenth of a second more before anything shows.
const budgets = { first: 160_000, part: 80_000 };
const folder = 'dist/production';
const statsFile = join(folder, 'browser-stats.json');
const stats = new Stats(statsFile);
// The phone gets the whole folder.
rmSync(statsFile);

const sum = (files: Iterable<string>): number =>
  [...files].reduce((total, file) => total + gzipSync(readFileSync(join(folder, file))).length, 0);
const kilobytes = (bytes: number): string => `${(bytes / 1000).toFixed(1)} kB`;

const html = readFileSync(join(folder, 'index.html'), 'utf8');
const first = new Set<string>();
for (const [, file] of html.matchAll(/<(?:script src|link rel="stylesheet" href)="([^"]+)"/g))
  stats.collect(file!, first);

// Whoever opens an area has come through login, PIN and home, and has what these brought with them.
const pages = /\/(login|pin|home)\.page\.ts$/;
const withThem = /\/(start-of-work|push-notifications|tab-bar|digest-signature|(alert|loading|modal)-controller)\b/;
const way = stats.collectParts(withThem, stats.collectParts(pages, new Set(first)));
/** No screen uses them yet, so nobody waits for them. */
const unused = /^src\/spare\//;

const parts = Object.entries(stats.outputs)
  .filter(([file, { entryPoint }]) => entryPoint && !unused.test(entryPoint) && !first.has(file))
  .map(([file, { entryPoint }]) => {
    const held = pages.test(entryPoint!) ? first : way;
    return { name: entryPoint!, bytes: sum([...stats.collect(file, new Set())].filter((one) => !held.has(one))) };
  })
  .sort((a, b) => b.bytes - a.bytes);

console.log(`First download: ${kilobytes(sum(first))} of ${kilobytes(budgets.first)}. The largest lazy parts:`);
for (const { name, bytes } of parts.slice(0, 8)) console.log(`${kilobytes(bytes).padStart(10)}  ${name}`);

const over = parts.filter(({ bytes }) => bytes > budgets.part).map(({ name }) => name);
if (sum(first) > budgets.first) over.unshift('the first download');
if (over.length) {
  console.error(`Over budget: ${over.join(', ')}`);
  process.exit(1);
}
