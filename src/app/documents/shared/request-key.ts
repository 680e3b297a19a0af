const files = new WeakMap<Blob, number>();
let known = 0;

/** Files are told apart by themselves: one that was picked anew is another one. */
function fileNumber(file: Blob): number {
  if (!files.has(file)) files.set(file, ++known);
  return files.get(file)!;
}

/** The same for the same request, whatever the form has made of it meanwhile. */
export const requestKey = (request: unknown): string =>
  JSON.stringify(request, (_, value: unknown) => (value instanceof Blob ? { file: fileNumber(value) } : value)) ?? '';
