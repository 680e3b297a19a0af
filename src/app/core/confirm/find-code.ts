/** 4 to 8 digits in the word after "код"; undefined when the message has no such word. */
export function findCode(message: string): string | undefined {
  const words = message.split(/\s+/);
  return words
    .filter((_, index) => words[index - 1]?.toLowerCase().includes('код'))
    .map(digitsOf)
    .find((digits) => digits.length >= 4 && digits.length <= 8);
}

/** The digits of what was typed, or the code in a whole message that was pasted. A single letter is a slip, and no message. */
export const readCode = (text: string): string =>
  (/\p{L}{2}/u.test(text) && (findCode(text) ?? codeWithin(text))) || digitsOf(text);

/** 4 to 8 digits that are no sum, no date, and not the end of a card's number. */
const number = String.raw`(?<![\d*•]|\d[.,:/-])\d{4,8}(?!\d|[.,:/-]\d|\s*(?:[₽$€]|руб|р(?!\p{L})|RUB|RUR|USD|EUR))`;
/** The message begins with the code, names it after the word, or has it somewhere. */
const places = ['^[^\\d\\p{L}]*', '(?<=код\\D*)', ''].map((place) => new RegExp(place + number, 'iu'));

function codeWithin(message: string): string | undefined {
  const [found] = places.flatMap((place) => place.exec(message) ?? []);
  return found && digitsOf(found);
}

const digitsOf = (text: string): string => text.replace(/\D/g, '');
