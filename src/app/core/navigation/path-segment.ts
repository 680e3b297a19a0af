/** A text of the customer's or the bank's as part of a page's address. Round brackets have a meaning of their own there. */
export const pathSegment = (text: string): string =>
  encodeURIComponent(text).replace(/[()]/g, (bracket) => `%${bracket.charCodeAt(0).toString(16)}`);
