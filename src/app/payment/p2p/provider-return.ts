import { environment } from '@env';
import type { P2pReturn } from '@app/documents/p2p.types';

const place = ({ origin, pathname }: URL): string => origin + pathname;

/** The result in the provider's return address. Undefined for any other address, also one that merely contains it. */
export function readReturn(address: string): P2pReturn | undefined {
  let url: URL;
  try {
    url = new URL(address);
  } catch {
    return undefined;
  }
  if (place(url) !== place(new URL(environment.cardToCardReturnUrl))) return undefined;
  const read = (name: string): string => url.searchParams.get(name) ?? '';
  return { id: read('id'), reference: read('reference'), operation: read('operation') };
}
