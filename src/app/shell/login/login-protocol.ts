import { decodeSymbols } from '@app/core/utils/text';

/** The bank expects these marks as typed and everything else percent-encoded. */
export const encodeLogin = (login: string): string => decodeSymbols(encodeURIComponent(login), '@#');
