import { decodeSymbols, decodeURIComponentSafe } from '@app/core/utils/text';

/** The bank expects these marks as typed and everything else percent-encoded. */
export const encodeLogin = (login: string): string => decodeSymbols(encodeURIComponent(login), '@#');

/** Whether a login survives the signature of a request. "Әминә" or "müller" doesn't: such a customer would never get in. */
export function canSignIn(login: string): boolean {
  try {
    return decodeURIComponentSafe(encodeLogin(login)) === login;
  } catch {
    return false;
  }
}
