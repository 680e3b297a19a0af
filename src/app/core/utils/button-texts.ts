/** Three "OK" captions that look alike but differ in alphabet or case. */
export const okCyrillic = 'ОК';
export const okCyrillicSmall = 'Ок';
export const okLatin = 'OK';
