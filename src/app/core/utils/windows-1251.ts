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
