import { russianChars } from './text';

/** Mends a text whose Windows-1251 bytes were read as single characters, as QR scanners do. */
export function decodeBytes(text: string): string {
  const decoder = new TextDecoder('windows-1251');
  return Array.from(text, (char) => {
    if (russianChars.includes(char)) return char;
    const code = char.charCodeAt(0);
    if (code > 255) return '';
    // 152 is the only byte without a character in Windows-1251.
    return code === 152 ? '\ufffd' : decoder.decode(Uint8Array.of(code));
  }).join('');
}

/**
 * The text of a scanned code, whichever way the scanner has read its bytes. A value that has lost a letter is left out:
 * half of a personal account would be somebody else's.
 */
export const readScanned = (text: string): string =>
  decodeBytes(
    undoJapanese(text)
      // Right before the next key it was the "|" that got lost with a letter.
      .replace(/\ufffd(?=[a-z]+=)/gi, '\ufffd|')
      .replace(/=[^|]*\ufffd[^|]*/g, '='),
  );

/**
 * Android's scanner guesses how a code is written, and takes the Windows-1251 of many bills for Japanese: one sign then
 * stands for a letter, or for two characters, such as the last letter of a name and the "|" behind it. This gives back
 * their bytes as single characters. Of pairs that Japanese doesn't have, only "\ufffd" is left.
 */
function undoJapanese(text: string): string {
  if (!/[\p{Script=Han}\p{Script=Katakana}]/u.test(text)) return text;
  const decoder = new TextDecoder('shift_jis');
  const bytes = new Map<string, string>();
  const add = (...code: number[]) => bytes.set(decoder.decode(Uint8Array.from(code)), String.fromCharCode(...code));
  for (let first = 0x82; first < 0xf0; first++) {
    if (first > 0xa0 && first < 0xe0) add(first);
    else for (let second = 0x40; second < 0xfd; second++) add(first, second);
  }
  bytes.delete('\ufffd');
  return Array.from(text, (char) => bytes.get(char) ?? char).join('');
}
