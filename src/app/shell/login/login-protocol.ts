import type { HttpAnswer } from '@app/core/api/api.types';
import { decodeSymbols } from '@app/core/utils/text';

/** The bank expects these marks as typed and everything else percent-encoded. */
export const encodeLogin = (login: string): string => decodeSymbols(encodeURIComponent(login), '@#');

/** The order counts: "%" is turned back before "^", "&" and "+", and the bank hashes what comes out of it. */
export const encodePassword = (password: string): string =>
  decodeSymbols(encodeURIComponent(password), ['@', '#', '$', '%', '^', '&', '-', '_', '!', '+', '%']);

const challenge = (failure: HttpAnswer): string => failure.header('www-authenticate') ?? '';

/** Until when the customer is blocked, in the bank's words. */
export function unblockTime(failure: HttpAnswer): string | undefined {
  const parameter = challenge(failure)
    .replaceAll('"', '')
    .split(',')
    .find((piece) => piece.includes('unblockTime'));
  return parameter?.slice(parameter.indexOf('=') + 1);
}

/** Where the picture lies whose text the bank wants to read with the next attempt. */
export const captchaPath = (failure: HttpAnswer): string | undefined =>
  /(?:^|[\s,])captcha="([^"]+)"/.exec(challenge(failure))?.[1];
