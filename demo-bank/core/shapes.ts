/** Back ends write the same answer in different ways. Each of these rewrites one value, its members first. */
const shapes = {
  /** Sums, ids, codes and switches without quotes; the values of settings are always texts. */
  numbers: (value, name) =>
    name !== 'value' && typeof value === 'string' && /^(true|false|(0|[1-9]\d{0,14})(\.\d*[1-9])?)$/.test(value)
      ? (JSON.parse(value) as unknown)
      : value,
  /** Numbers and switches in quotes, but for the one switch that only a number turns on. */
  texts: (value, name) =>
    ['number', 'boolean'].includes(typeof value) && name !== 'PFM/ENABLED' ? String(value) : value,
  /** Every record of a list has the same members, with null where it has nothing to say. */
  nulls: (value) => {
    if (value === '') return null;
    if (!isListOfRecords(value)) return value;
    const none = Object.fromEntries(value.flatMap(Object.keys).map((name) => [name, null]));
    return value.map((record) => ({ ...none, ...record }));
  },
  /** A single record without its list, and `{}` in place of an empty list. */
  records: (value) => (isListOfRecords(value) && value.length < 2 ? (value[0] ?? {}) : value),
  /** "05.03.2027 10:15:00"; a time that names its zone stays as it is. */
  dates: (value) =>
    typeof value === 'string'
      ? value.replace(/^(\d{4})-(\d\d)-(\d\d)(?:T([\d:]{8})[.\d]*)?$/, (_, year, month, day, time) =>
          [`${day}.${month}.${year}`, time].filter(Boolean).join(' '),
        )
      : value,
  /** States: "DECLINE". */
  capitals: (value, name) =>
    typeof value === 'string' && /status$/i.test(name) && /^[a-z_]+$/.test(value) ? value.toUpperCase() : value,
} satisfies Record<string, (value: unknown, name: string) => unknown>;

export type Shape = keyof typeof shapes;

const isListOfRecords = (value: unknown): value is object[] =>
  Array.isArray(value) && value.every((one) => one && typeof one === 'object' && !Array.isArray(one));

/** "texts,records" writes both ways at once. */
export function readShapes(names = ''): Shape[] {
  const wanted = names.split(',').filter(Boolean);
  const unknown = wanted.find((name) => !(name in shapes));
  if (unknown) throw new Error(`No shape "${unknown}", only ${Object.keys(shapes).join(', ')}`);
  return wanted as Shape[];
}

/** The bank's answer in those shapes; a file or a plain text stays as it is. */
export async function inShapes(answer: Response, wanted: readonly Shape[]): Promise<Response> {
  if (!answer.headers.get('Content-Type')?.includes('json')) return answer;
  const { status, headers } = answer;
  const text = await answer.text();
  const write = (name: string, value: unknown) => wanted.reduce((result, shape) => shapes[shape](result, name), value);
  return Response.json(text && JSON.parse(text, write), { status, headers });
}
