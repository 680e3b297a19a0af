/** Back ends write the same answer in different ways. Each of these rewrites one value, its members first. */
const shapes = {
  /** Sums, ids and codes without quotes. */
  numbers: (value) => (typeof value === 'string' && /^(0|[1-9]\d{0,14})(\.\d*[1-9])?$/.test(value) ? +value : value),
  /** Numbers and switches in quotes. */
  texts: (value) => (['number', 'boolean'].includes(typeof value) ? String(value) : value),
  /** Every record of a list has the same members, with null where it has nothing to say. */
  nulls: (value) => {
    if (value === '') return null;
    if (!isListOfRecords(value)) return value;
    const none = Object.fromEntries(value.flatMap(Object.keys).map((name) => [name, null]));
    return value.map((record) => ({ ...none, ...record }));
  },
  /** A single record without its list, and `{}` in place of an empty list. */
  records: (value) => (isListOfRecords(value) && value.length < 2 ? (value[0] ?? {}) : value),
} satisfies Record<string, (value: unknown) => unknown>;

export type Shape = keyof typeof shapes;

const isListOfRecords = (value: unknown): value is object[] =>
  Array.isArray(value) && value.every((one) => one && typeof one === 'object' && !Array.isArray(one));

export function readShape(name: string | undefined): Shape | undefined {
  if (!name || name in shapes) return name as Shape | undefined;
  throw new Error(`No shape "${name}", only ${Object.keys(shapes).join(', ')}`);
}

/** The bank's answer in that shape; a file or a plain text stays as it is. */
export async function inShape(answer: Response, shape: Shape): Promise<Response> {
  if (!answer.headers.get('Content-Type')?.includes('json')) return answer;
  const { status, headers } = answer;
  const text = await answer.text();
  return Response.json(text && JSON.parse(text, (_, value: unknown) => shapes[shape](value)), { status, headers });
}
