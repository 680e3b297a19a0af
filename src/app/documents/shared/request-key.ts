const files = new WeakMap<Blob, number>();
let known = 0;

/** Files are compared by identity: one that was picked anew counts as another. */
function fileNumber(file: Blob): number {
  if (!files.has(file)) files.set(file, ++known);
  return files.get(file)!;
}

/** A text that is equal for equal requests, and doesn't change when the form changes the request later. */
export const requestKey = (request: unknown): string =>
  JSON.stringify(request, (_, value: unknown) => (value instanceof Blob ? { file: fileNumber(value) } : value)) ?? '';
