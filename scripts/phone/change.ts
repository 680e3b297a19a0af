import { readFileSync, writeFileSync } from 'node:fs';

type Change = readonly [from: string | RegExp, to: string | ((found: string) => string)];

/** Changes a made file at places that must be there: an update of the runtime that moves one stops here, not on a phone. */
export function change(file: string, ...changes: Change[]): void {
  let text = readFileSync(file, 'utf8');
  for (const [from, to] of changes) {
    const changed = text.replaceAll(from, typeof to === 'string' ? () => to : to);
    if (changed === text) throw new Error(`${file} no longer holds ${String(from)}: mend scripts/phone.`);
    text = changed;
  }
  writeFileSync(file, text);
}
