/** Forms of a word after 1, after 2 and after 5. */
export type WordForms = readonly [one: string, few: string, many: string];

export function plural(count: unknown, [one, few, many]: WordForms): string {
  const number = Number(String(count).slice(-2));
  if (number > 10 && number < 20) return many;
  const last = number % 10;
  if (last === 1) return one;
  return last > 1 && last < 5 ? few : many;
}

/** After "до", "от", "более": 21 дня, 22 дней. */
const genitive = ([, few, many]: WordForms): WordForms => [few, many, many];

const words = {
  day: ['день', 'дня', 'дней'],
  month: ['месяц', 'месяца', 'месяцев'],
  year: ['год', 'года', 'лет'],
  tries: ['попытка', 'попытки', 'попыток'],
  Left: ['Осталась', 'Осталось', 'Осталось'],
} as const satisfies Record<string, WordForms>;

export type CountedWord = keyof typeof words;

export function numberToCase(count: unknown, key: CountedWord = 'tries', alternative = false): string {
  const forms: WordForms | undefined = words[key];
  return forms ? plural(count, alternative ? genitive(forms) : forms) : '';
}

/** " (Осталось 3 попытки)", to follow a question; nothing when the bank does not count. */
export function attemptsNote(left?: number | string): string {
  return left === undefined || left === '' ? '' : ` (${numberToCase(left, 'Left')} ${left} ${numberToCase(left)})`;
}

const units = { day: words.day, mounth: words.month, year: words.year };

/** The word for a number of days, months or years; nothing for none. */
export const dateTimeNaming = (count: unknown, unit: keyof typeof units, afterPreposition = false): string =>
  count && unit ? plural(count, afterPreposition ? genitive(units[unit]) : units[unit]) : '';

const [vowel, consonant] = ['[аеёиоуыэюя]', '[бвгджзклмнпрстфхцчшщ]'];
const syllable = new RegExp(`(?<=${vowel}[а-яё]+|[а-яё]${vowel}[а-яё]*)(?=${consonant}${vowel}[а-яё])`, 'gi');

/** A long Russian word with soft hyphens: an Android phone doesn't know by itself where to break it. */
export const hyphenated = (word = ''): string => word.replace(syllable, '\u00ad');

/** Never broken across lines: the hyphen stands between two word joiners. Endings follow it: `${pinCode}а`. */
export const pinCode = 'ПИН\u2060-\u2060код';
