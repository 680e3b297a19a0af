import { mkdir, readFile, writeFile } from 'node:fs/promises';

/**
 * Joins the icons of `src/icons/icons.json` into one file with a symbol for each id: `node scripts/sprite.ts`.
 * An entry names an icon of the icon package, or is drawn in a file of its own beside the list.
 */
interface Entry {
  icon?: string;
}

const root = new URL('../', import.meta.url);
const icons = JSON.parse(await readFile(new URL('src/icons/icons.json', root), 'utf8')) as Record<string, Entry>;

const symbols = await Promise.all(
  Object.entries(icons).map(async ([id, { icon }]) => {
    const weight = icon?.match(/-(fill|bold)$/)?.[1] ?? 'regular';
    const path = icon ? `node_modules/@phosphor-icons/core/assets/${weight}/${icon}.svg` : `src/icons/${id}.svg`;
    const [, attributes, shapes] = (await readFile(new URL(path, root), 'utf8')).match(
      /<svg([^>]*)>([\s\S]*)<\/svg>/,
    ) ?? [undefined, '', ''];
    const own = attributes.replace(/ xmlns="[^"]*"| fill="currentColor"/g, '');
    return `<symbol id="icon-${id}"${own}>${shapes.replace(/\s+/g, ' ').replaceAll('> <', '><').trim()}</symbol>`;
  }),
);

const file = new URL('src/generated/icons.svg', root);
const sprite = `<svg xmlns="http://www.w3.org/2000/svg">${symbols.join('\n')}</svg>\n`;
await mkdir(new URL('.', file), { recursive: true });
// Only when it has changed: another build may be reading it.
if (sprite !== (await readFile(file, 'utf8').catch(() => ''))) await writeFile(file, sprite);
