/** 4 to 8 digits in the word after "код"; undefined when the message has no such word. */
export function findCode(message: string): string | undefined {
  const words = message.split(/\s+/);
  return words
    .filter((_, index) => words[index - 1]?.toLowerCase().includes('код'))
    .map(digitsOf)
    .find((digits) => digits.length >= 4 && digits.length <= 8);
}

/**
 * The digits of what was typed, or the code in a whole message that was pasted, which may name the sum first. A single
 * letter is a slip, and no message.
 */
export const readCode = (text: string): string =>
  (/\p{L}{2}/u.test(text) && (findCode(text) ?? (/(?<=код\D*)\d{4,}/i.exec(text) ?? /\d{4,}/.exec(text))?.[0])) ||
  digitsOf(text);

const digitsOf = (text: string): string => text.replace(/\D/g, '');
