import { removeAllButNumbers } from './text';

interface Requisite {
  /** What bills call the number, and forms the field for it. */
  readonly name: RegExp;
  readonly digits: RegExp;
  /** So many other numbers look like it that only its name tells which it is. */
  readonly needsName?: boolean;
}

/** Of two that fit a name the first is meant: "корр. счёт" is no "счёт". */
const requisites: readonly Requisite[] = [
  { name: /инн/, digits: /^\d{10}(\d\d)?$/ },
  { name: /кпп/, digits: /^\d{9}$/ },
  { name: /бик/, digits: /^\d{9}$/ },
  { name: /кбк/, digits: /^\d{20}$/ },
  { name: /уин/, digits: /^\d{20}(\d{5})?$/ },
  { name: /октмо|окато/, digits: /^\d{8}(\d{3})?$/ },
  { name: /окпо/, digits: /^\d{8}(\d\d)?$/ },
  { name: /огрн(?:ип)?/, digits: /^\d{13}(\d\d)?$/ },
  // The account of the payee's bank. Many bills call it "Сч. №", just as his own.
  { name: /екс|к[./\\]?с(?:ч\p{L}*)?|кор\p{L}*(?:[./\\]с|[\s./\\-]*сч\p{L}*)/u, digits: /^(301\d\d|40102)\d{15}$/ },
  // At a provider, which gives it any length. Shorter numbers are those of a house.
  { name: /л[./\\]?с(?:ч\p{L}*)?|лиц\p{L}*[\s./-]*сч\p{L}*/u, digits: /^\d{5,}$/, needsName: true },
  { name: /р[./\\]?с(?:ч\p{L}*)?|сч(?:[её]т\p{L}{0,2})?/u, digits: /^(?!301|40102)\d{20}$/ },
  { name: /тел(?:ефон\p{L}*)?/u, digits: /^([78]\d|9)\d{9}$/ },
].map((one) => ({ ...one, name: new RegExp(`(?<!\\p{L})(?:${one.name.source})(?!\\p{L})`, 'iu') }));

const anyName = requisites.map(({ name }) => name.source).join('|');
/** Written in one piece or in groups: "040 000 523", "+7 (912) 345-67-89". "20196X12340" holds none. */
const anyNumber =
  '(?<!\\d\\p{L}{0,2})\\+?(?:\\d{8,}|\\d+(?:[ \\u00a0\\u202f.()\\p{Pd}\\p{Cf}]+\\d+)*)(?!\\p{L}{0,2}\\d)';
const nameOrNumber = new RegExp(`${anyName}|${anyNumber}`, 'giu');

/** Names, and the numbers that follow before the next name. */
interface Group {
  readonly names: Requisite[];
  readonly numbers: string[];
}

function groupsOf(text: string): [Group, ...Group[]] {
  const groups: [Group, ...Group[]] = [{ names: [], numbers: [] }];
  for (const [part] of text.matchAll(nameOrNumber)) {
    const name = requisites.find((one) => one.name.test(part));
    if (name && groups.at(-1)!.numbers.length) groups.push({ names: [], numbers: [] });
    const { names, numbers } = groups.at(-1)!;
    if (name) names.push(name);
    else numbers.push(part);
  }
  return groups;
}

interface NamedNumber {
  readonly number: string;
  readonly name?: Requisite;
  /** Off: it stands behind the name, but doesn't look like such a number. */
  readonly fits: boolean;
}

const looksLike = ({ digits }: Requisite, number: string): boolean => digits.test(removeAllButNumbers(number));

/**
 * Numbers stand in the order of their names: "ИНН/КПП 7804007320/780401001". A name may have none, and then the last one
 * counts: "КПП –, БИК 040000523".
 */
function nameNumbers({ names, numbers }: Group): NamedNumber[] {
  const found = new Map<string, Requisite>();
  const fitting = numbers.filter((number) => names.some((name) => looksLike(name, number)));
  let left = names;
  for (const number of fitting.slice(0, names.length).reverse()) {
    const at = left.findLastIndex((name) => looksLike(name, number));
    if (at < 0) continue;
    found.set(number, left[at]!);
    left = left.slice(0, at);
  }
  return numbers.map((number, index) => ({
    number,
    name: found.get(number) ?? (index ? undefined : names.at(-1)),
    fits: found.has(number),
  }));
}

/**
 * What a pasted message holds for the field with this title. A КПП is as long as a БИК: where the message names its
 * numbers, none with another name is meant. Empty: there is nothing for this field.
 */
export function partFor(title: string, message: string): string {
  const [own, ...others] = groupsOf(title)[0].names;
  if (!own || others.length) return message;
  const numbers = groupsOf(message).flatMap(nameNumbers);
  const named = numbers.filter(({ name }) => name === own);
  const whole = named.filter(({ fits }) => fits);
  const unnamed = numbers.filter(({ name, number }) => !name && !own.needsName && looksLike(own, number));
  const meant = new Set([whole, unnamed, named].find((some) => some.length)?.map(({ number }) => number));
  return meant.size === 1 || numbers.some(({ fits }) => fits) ? [...meant].join(', ') : message;
}
