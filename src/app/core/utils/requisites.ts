import { removeAllButNumbers } from './text';

interface Requisite {
  readonly name: RegExp;
  readonly lengths: readonly number[];
}

/** What bills call their numbers, and forms the fields for them, and how many digits these have. */
const requisites: readonly Requisite[] = [
  { name: 'инн', lengths: [10, 12] },
  { name: 'кпп', lengths: [9] },
  { name: 'бик', lengths: [9] },
  { name: 'кбк', lengths: [20] },
  { name: 'уин', lengths: [20, 25] },
  { name: 'октмо|окато', lengths: [8, 11] },
  { name: 'окпо', lengths: [8, 10] },
  { name: 'огрн(?:ип)?', lengths: [13, 15] },
  // The account of the payee's bank, and his own.
  { name: 'екс|к[./]?сч?|кор\\p{L}*(?:[./]с|[\\s./-]*сч\\p{L}*)', lengths: [20] },
  { name: '[рл][./]?сч?|(?<!к[./]|кор\\p{L}*[\\s./-]*)сч\\p{L}*', lengths: [20] },
  { name: 'тел(?:ефон\\p{L}*)?', lengths: [10, 11] },
].map(({ name, lengths }) => ({ name: new RegExp(`(?<!\\p{L})(?:${name})(?!\\p{L})`, 'iu'), lengths }));

const anyName = `(?:${requisites.map(({ name }) => name.source).join('|')})`;
/** Written in one piece or in groups: "040 000 523", "+7 (912) 345-67-89". */
const anyNumber = '\\+?(?:\\d{8,}|\\d+(?:[ \\u00a0\\u202f.()\\p{Pd}\\p{Cf}]+\\d+)*)';
/** Names side by side, as in "ИНН/КПП 7804007320/780401001", stand before as many numbers. */
const namesOrNumber = new RegExp(`${anyName}(?:[\\s/|,]+${anyName})*|${anyNumber}`, 'giu');

interface NamedNumber {
  readonly number: string;
  readonly length: number;
  /** None: it stands there without a name. Several: nobody knows which is meant. */
  readonly names: readonly Requisite[];
  /** Off: it stands behind the name, but isn't as long as such a number. */
  readonly fits: boolean;
}

function numbersOf(message: string): NamedNumber[] {
  const numbers: NamedNumber[] = [];
  let names: readonly Requisite[] = [];
  let isNext = false;
  for (const [text] of message.matchAll(namesOrNumber)) {
    const { length } = removeAllButNumbers(text);
    if (length) {
      const fitting = names.filter(({ lengths }) => lengths.includes(length));
      const fits = !!fitting.length;
      numbers.push({ number: text, length, fits, names: fits || !isNext ? fitting : names });
      if (fitting.length === 1) names = names.filter((name) => name !== fitting[0]);
    } else {
      names = requisites.filter(({ name }) => name.test(text));
    }
    isNext = !length;
  }
  return numbers;
}

/**
 * What a pasted message holds for the field with this title. A КПП is as long as a БИК: where the message names its
 * numbers, none with another name is meant. Empty: there is nothing for this field.
 */
export function partFor(title: string, message: string): string {
  const own = requisites.find(({ name }) => name.test(title));
  const numbers = own ? numbersOf(message) : [];
  if (!own || !numbers.some(({ fits }) => fits)) return message;
  const named = numbers.filter(({ names }) => names.length === 1 && names[0] === own);
  const whole = named.filter(({ fits }) => fits);
  const unnamed = numbers.filter(({ names, length }) => !names.length && own.lengths.includes(length));
  const meant = [whole, named, unnamed].find((some) => some.length) ?? [];
  return [...new Set(meant.map(({ number }) => number))].join(', ');
}
