/** 15000 ₽, 15 000,00 руб., 1500.00р. */
const sums =
  /(?<!\d)(?:\d{1,3}(?:\s\d{3})+|\d+)(?:[.,-]\d+)?\s*(?:\p{Sc}|р(?:уб(?:ль|ля|лей)?)?(?!\p{L})|RU[BR]|USD|EUR|CNY)/giu;

/** 4 to 8 digits in the word after "код"; undefined when the message has no such word. */
export function findCode(message: string): string | undefined {
  const words = message.replace(sums, '').split(/\s+/);
  return words
    .filter((_, index) => words[index - 1]?.toLowerCase().includes('код'))
    .map(digitsOf)
    .find((digits) => digits.length >= 4 && digits.length <= 8);
}

/** The digits of what was typed, or the code in a whole message that was pasted. A single letter is a slip, and no message. */
export function readCode(text: string): string {
  if (!/\p{L}{2}/u.test(text)) return digitsOf(text);
  const message = text.replace(sums, '');
  return findCode(message) ?? places.flatMap((place) => place.exec(message) ?? [])[0] ?? digitsOf(message);
}

/** 4 to 8 digits that are no date, and not the end of a card's number. */
const number = String.raw`(?<![\d*•]|\d[.,:/-])\d{4,8}(?!\d|[.,:/-]\d)`;
/** The message begins with the code, names it after the word, or has it somewhere. */
const places = ['(?<=^[^\\d\\p{L}]*)', '(?<=код\\D*)', ''].map((place) => new RegExp(place + number, 'iu'));

const digitsOf = (text: string): string => text.replace(/\D/g, '');
