/** "Константинопольская Александра" is shown to others as "К. Александра". */
export function shortenName(name: string): string;
export function shortenName(name: string | undefined): string | undefined;
export function shortenName(name: string | undefined): string | undefined {
  const [first, ...others] = (name ?? '').trim().replaceAll('.', '').split(/\s+/);
  return first ? [`${first[0]}.`, ...others].join(' ') : name && '';
}
