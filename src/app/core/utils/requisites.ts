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
const eachName = new RegExp(anyName, 'giu');
/** Written in one piece or in groups: "040 000 523", "+7 (912) 345-67-89". "20196X12340" holds none. */
const anyNumber =
  '(?<!\\d\\p{L}{0,2})\\+?(?:\\d{8,}|\\d+(?:[ \\u00a0\\u202f.()\\p{Pd}\\p{Cf}]+\\d+)*)(?!\\p{L}{0,2}\\d)';
/** Names side by side, as in "ИНН/КПП 7804007320/780401001", stand before as many numbers. */
const namesOrNumber = new RegExp(`(?:${anyName})(?:[\\s/\\\\|,()]+(?:${anyName}))*|${anyNumber}`, 'giu');

function namedIn(text: string): Requisite[] {
  const firstOf = (name: string): Requisite[] => requisites.filter((one) => one.name.test(name)).slice(0, 1);
  return [...new Set((text.match(eachName) ?? []).flatMap(firstOf))];
}

interface NamedNumber {
  readonly number: string;
  readonly digits: string;
  /** None: it stands there without a name. Several: nobody knows which is meant. */
  readonly names: readonly Requisite[];
  /** Off: it stands behind the name, but doesn't look like such a number. */
  readonly fits: boolean;
}

function numbersOf(message: string): NamedNumber[] {
  const numbers: NamedNumber[] = [];
  let names: readonly Requisite[] = [];
  let isNext = false;
  for (const [text] of message.matchAll(namesOrNumber)) {
    const digits = removeAllButNumbers(text);
    if (digits) {
      const fitting = names.filter((name) => name.digits.test(digits));
      const fits = !!fitting.length;
      numbers.push({ number: text, digits, fits, names: fits || !isNext ? fitting : names });
      if (fitting.length === 1) names = names.filter((name) => name !== fitting[0]);
    } else {
      names = namedIn(text);
    }
    isNext = !digits;
  }
  return numbers;
}

/**
 * What a pasted message holds for the field with this title. A КПП is as long as a БИК: where the message names its
 * numbers, none with another name is meant. Empty: there is nothing for this field.
 */
export function partFor(title: string, message: string): string {
  const [own, ...others] = namedIn(title);
  if (!own || others.length) return message;
  const numbers = numbersOf(message);
  const named = numbers.filter(({ names }) => names.length === 1 && names[0] === own);
  const whole = named.filter(({ fits }) => fits);
  const unnamed = numbers.filter(({ names, digits }) => !names.length && !own.needsName && own.digits.test(digits));
  const meant = new Set([whole, unnamed, named].find((some) => some.length)?.map(({ number }) => number));
  return meant.size === 1 || numbers.some(({ fits }) => fits) ? [...meant].join(', ') : message;
}
