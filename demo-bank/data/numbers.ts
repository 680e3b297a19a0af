/** Numbers that hold their own check digit, so that whoever checks them is content. */

const weighed = (digits: string, weights: readonly number[]) =>
  [...digits].reduce((sum, digit, index) => sum + Number(digit) * weights[index % weights.length], 0);

/** A twenty-digit account of a bank; the ninth digit is the check digit. */
export function accountNumber(kind: string, currencyCode: string, last: string, bik: string): string {
  // The central bank keeps the correspondent accounts: there its own number counts, not the bank's.
  const bank = kind === '30101' ? `0${bik.slice(4, 6)}` : bik.slice(-3);
  const [head, tail] = [kind + currencyCode, last.padStart(11, '0')];
  const sum = [...`${bank}${head}0${tail}`].reduce(
    (all, digit, at) => all + ((Number(digit) * [7, 1, 3][at % 3]) % 10),
    0,
  );
  return `${head}${(sum * 3) % 10}${tail}`;
}

/** The taxpayer number of a person (ten digits given) or of a firm (nine). */
export function taxNumber(digits: string): string {
  const control = (weights: readonly number[], text: string) => String((weighed(text, weights) % 11) % 10);
  if (digits.length === 9) return digits + control([2, 4, 10, 3, 5, 9, 4, 6, 8], digits);
  const eleven = digits + control([7, 2, 4, 10, 3, 5, 9, 4, 6, 8], digits);
  return eleven + control([3, 7, 2, 4, 10, 3, 5, 9, 4, 6, 8], eleven);
}

/** A sixteen-digit card that begins and ends as asked. */
export function cardNumber(first: string, last: string): string {
  for (let middle = 0; middle < 10; middle++) {
    const number = first.padEnd(11, '0') + middle + last;
    const sum = [...number].reduce((all, digit, at) => {
      const value = Number(digit) * (at % 2 ? 1 : 2);
      return all + (value > 9 ? value - 9 : value);
    }, 0);
    if (sum % 10 === 0) return number;
  }
  throw new Error(`No card ends in ${last}`);
}

/** "4081 7810 …" → as the app shows it: "40817 810 5 00000004471". */
export const spaced = (account: string): string => account.replace(/^(.{5})(.{3})(.)(.+)$/, '$1 $2 $3 $4');

/** "220012******4471", as the app gets it. */
export const masked = (card: string): string => `${card.slice(0, 6)}******${card.slice(-4)}`;

/** The whole number of a masked card. */
export const unmasked = (card: string): string => cardNumber(card.slice(0, 6), card.slice(-4));
