import { decodeSymbols } from '@app/core/utils/text';

/** The bank expects these marks as typed and everything else percent-encoded. */
export const encodeLogin = (login: string): string => decodeSymbols(encodeURIComponent(login), '@#');

/** The order counts: "%" is turned back before "^", "&" and "+", and the bank hashes what comes out of it. */
export const encodePassword = (password: string): string =>
  decodeSymbols(encodeURIComponent(password), ['@', '#', '$', '%', '^', '&', '-', '_', '!', '+', '%']);
