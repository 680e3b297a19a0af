/** The digest that proves the code of a "NOTIFY_GOST": of the signed texts and the code. */
export function gostDigest(_texts: readonly string[], _code: string): string {
  throw new Error('The digest of GOST R 34.11-2012 is not there yet');
}
