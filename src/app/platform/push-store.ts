import { files } from './files';
import { isIos, isNativeBridgeAvailable } from './native';
import { nativeStore } from './native-store';
import type { PushChange, PushEntry, PushPayload } from './push';

type Entries = readonly PushEntry[];

interface Kept {
  readonly entries: Entries;
  /** Gone from here, but perhaps still in the phone's own list, from where they must not come back. */
  readonly deleted: readonly PushEntry['id'][];
}

const storedAs = 'pushes';
/** An iPhone's backups hold its plain store, but not this file. */
const file = 'pushes.json';
const isInFile = (): boolean => isNativeBridgeAvailable() && isIos();
const maxPushes = 500;

/** Read once, so that a push can be written down the moment it comes: the phone may end the app right after it. */
let kept: Promise<Kept> | undefined;
/** What the phone's store holds. */
let written: Kept | undefined;

async function read(): Promise<Kept> {
  const found = await (isInFile() ? readFile() : nativeStore.get(storedAs));
  return (found as Kept | undefined) ?? { entries: pushStore.samples, deleted: [] };
}

async function readFile(): Promise<unknown> {
  // Earlier versions of the app kept them there.
  await nativeStore.remove(storedAs);
  try {
    return JSON.parse(await files.readText(file));
  } catch {
    // There is none yet, or the phone has ended the app in the middle of writing it.
    return undefined;
  }
}

function keep(next: Promise<Kept>): Promise<Kept> {
  kept = next;
  next.catch(() => (kept = undefined));
  return next;
}

async function change(change: (kept: Kept) => Kept): Promise<void> {
  const next = await keep((kept ?? keep(read())).then(change));
  // Most pushes in the phone's own list are here already.
  if (next === written) return;
  await (isInFile() ? files.writeText(file, JSON.stringify(next)) : nativeStore.set(storedAs, next));
  written = next;
}

const without = ({ entries, deleted }: Kept, gone: Entries): Kept => ({
  entries: entries.filter((entry) => !gone.includes(entry)),
  deleted: [...deleted, ...gone.map(({ id }) => id)].slice(-maxPushes),
});

/** The pushes that have arrived, newest last. */
export const pushStore = {
  /** What it holds before anything has arrived. */
  samples: [] as Entries,

  all: async (): Promise<Entries> => (await (kept ?? keep(read()))).entries,

  update: (changes: readonly PushChange[]): Promise<void> =>
    change(({ entries, deleted }) => ({
      entries: entries.map((old) => ({ ...old, ...changes.find(({ id }) => id === old.id) })),
      deleted,
    })),

  remove: (isChosen: (entry: PushEntry) => boolean): Promise<void> =>
    change((kept) => without(kept, kept.entries.filter(isChosen))),

  /** Keeps a push that has not been there yet. */
  add({ event_id, cloud_id, title, body }: PushPayload & { readonly event_id: string }): Promise<void> {
    const texts = isIos() ? { title, text: body } : { caption: title, description: body };
    return change((kept) => {
      const { entries, deleted } = kept;
      if (deleted.includes(event_id) || entries.some(({ id }) => id === event_id)) return kept;
      // An iPhone's are deleted by their dates: no two are the same.
      const taken = new Set(entries.map(({ date }) => Number(date)));
      let date = Date.now();
      while (taken.has(date)) date++;
      const entry: PushEntry = { ...texts, id: event_id, event_id, cloud_id, date, readed: 0 };
      const all = [...entries, entry];
      return without({ entries: all, deleted }, all.slice(0, -maxPushes));
    });
  },
};

/** A push as the app is told of it. */
export const asPayload = (push: PushPayload): PushPayload =>
  isIos() ? { aps: { alert: { title: push.title, body: push.body } }, ...push } : push;
