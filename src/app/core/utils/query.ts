type QueryValue = string | number | boolean | null | undefined;

/**
 * The query of a request, keys in the order given, absent values left out. A list is joined by ";", which the bank
 * expects as it is.
 */
export function query(params: Readonly<Record<string, QueryValue | readonly (string | number)[]>>): string {
  return Object.entries(params)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([key, value]) => `${encode(key)}=${Array.isArray(value) ? value.map(encode).join(';') : encode(value)}`)
    .join('&');
}

const encode = (value: unknown): string => encodeURIComponent(String(value));
