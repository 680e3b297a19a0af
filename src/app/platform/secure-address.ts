import { environment } from '@env';

/** Whether nobody on the way can read or change what goes to this address. Test builds also take plain HTTP. */
export const isSecureAddress = (url: string): boolean =>
  /^https:\/\//i.test(url) || (!environment.production && /^http:\/\//i.test(url));
