type Text = string | null | undefined;

/** "от 10 до 84 320,17 рублей": each number stays on one line, together with its unit. */
export const unbrokenNumbers = (text: string): string => text.replace(/(?<=\d) /g, '\u00a0');

export const removeSpaces = (text: Text): string => (text ?? '').replace(/\s/g, '');
export const removeSpacesOrDots = (text: Text): string => (text ?? '').replace(/[\s.]/g, '');
export const removePhoneChars = (text: Text): string => (text ?? '').replace(/[-()+]/g, '');
export const removeAllButNumbers = (text: Text): string => (text ?? '').replace(/\D/g, '');
/** @spare */
export const changeQuotes = (text: Text): string => (text ?? '').replace(/[«»]+/g, '"');
/** @spare */
export const escapeRegExp = (text: Text): string => (text ?? '').replace(/[.*+?^${}()|[\]\\]/g, '\\$&');

/**
 * For a text that is put into markup.
 * @spare
 */
export const escapeHtml = (text: string): string => text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);

/**
 * As searches compare texts. Hardly anybody types "ё", and keyboards put a blank behind the words that they propose. The
 * bank's own blanks may be double or unbreakable, which nobody sees.
 */
export const folded = (text: unknown): string =>
  String(text ?? '')
    .trim()
    .replace(/\s{2,}|\u00a0/g, ' ')
    .toUpperCase()
    .replaceAll('Ё', 'Е');

export const titleCaseWord = (text: string): string =>
  text && text.charAt(0).toUpperCase() + text.slice(1).toLowerCase();

/** @spare */
export const unescapeUnicode = (text: string): string =>
  text && text.replace(/\\u([\da-f]{4})/gi, (_, code: string) => String.fromCharCode(parseInt(code, 16)));

export const emailValidator = (text: Text): boolean => /.+@.+\..+/.test(text ?? '');

/** Whether a text may be a card number: undefined for what is no text. */
export const isCard = (text: unknown): boolean | undefined =>
  typeof text === 'string' && text ? /^.{16,19}$/.test(text.replace(/[^\d.]/g, '')) : undefined;

/** "№" and the Russian letters, small ones first. */
export const russianChars = '№абвгдеёжзийклмнопрстуфхцчшщъыьэюяАБВГДЕЁЖЗИЙКЛМНОПРСТУФХЦЧШЩЪЫЬЭЮЯ';

export const decodeSymbols = (text: string, symbols: Iterable<string>): string =>
  Array.from(symbols).reduce((decoded, symbol) => decoded.replaceAll(encodeURIComponent(symbol), symbol), text);

/**
 * Percent-decoding for texts with percent signs of their own. The bank hashes what comes out of it: "%2F" is decoded,
 * "%D0" stays.
 */
export const decodeURIComponentSafe = (text: string): string =>
  text && decodeURIComponent(decodeSymbols(text, russianChars).replace(/%(?!\d[\da-f])/gi, '%25'));

const latin: Record<string, string> = {
  ...{ а: 'a', б: 'b', в: 'v', г: 'g', д: 'd', е: 'e', ё: 'yo', ж: 'zh', з: 'z', и: 'i', й: 'i', к: 'k', л: 'l' },
  ...{ м: 'm', н: 'n', о: 'o', п: 'p', р: 'r', с: 's', т: 't', у: 'u', ф: 'f', х: 'h', ц: 'ts', ч: 'ch', ш: 'sh' },
  ...{ щ: 'sch', ъ: '', ы: 'i', ь: '', э: 'e', ю: 'yu', я: 'ya' },
};

/** @spare */
export const transliterateString = (value: unknown): string =>
  String(value).replace(/[а-яё]/gi, (letter) => {
    const small = letter.toLowerCase();
    const written = latin[small] ?? letter;
    if (small === letter) return written;
    // Passports write "Ya" but "YU", "SCH", "ZH".
    return small === 'я' ? 'Ya' : written.toUpperCase();
  });
