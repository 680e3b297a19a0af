// The first download and every lazy part have a budget, counted as they travel: compressed, fonts and icons aside.
import { readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';

interface Output {
  imports: { path: string; kind: string }[];
  entryPoint?: string;
}

// On a slow phone network 10 kB of the first download are a tenth of a second more before anything shows.
const budgets = { first: 160_000, part: 60_000 };
const folder = 'dist/production';
const stats = join(folder, 'browser-stats.json');
const { outputs } = JSON.parse(readFileSync(stats, 'utf8')) as { outputs: Record<string, Output> };
// The phone gets the whole folder.
rmSync(stats);

/** Adds a file and all that it needs before it can run. */
function collect(file: string, into: Set<string>): Set<string> {
  if (into.has(file) || !outputs[file]) return into;
  into.add(file);
  for (const { path, kind } of outputs[file].imports) if (kind === 'import-statement') collect(path, into);
  return into;
}

const sum = (files: Iterable<string>): number =>
  [...files].reduce((total, file) => total + gzipSync(readFileSync(join(folder, file))).length, 0);
const kilobytes = (bytes: number): string => `${(bytes / 1000).toFixed(1)} kB`;

const html = readFileSync(join(folder, 'index.html'), 'utf8');
const first = new Set<string>();
for (const [, file] of html.matchAll(/(?:src|href)="([^"]+\.(?:js|css))"/g)) collect(file!, first);

// Whoever opens an area has come through sign-in and home, and brings what they needed.
const way = new Set<string>();
const onTheWay = (name: string): boolean => /\/(login|pin|home)\.page\.ts$/.test(name);
for (const [file, { entryPoint }] of Object.entries(outputs)) if (onTheWay(entryPoint ?? '')) collect(file, way);

const parts = Object.entries(outputs)
  .filter(([file, { entryPoint }]) => entryPoint && file.endsWith('.js') && !first.has(file))
  .map(([file, { entryPoint }]) => {
    const held = onTheWay(entryPoint!) ? first : new Set([...first, ...way]);
    return { name: entryPoint!, bytes: sum([...collect(file, new Set())].filter((needed) => !held.has(needed))) };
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
