/** Three buttons that look alike and differ by their letters. */
export const okCyrillic = 'ОК';
export const okCyrillicSmall = 'Ок';
export const okLatin = 'OK';
