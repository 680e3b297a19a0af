import { isIos } from './native';
import { nativeStore } from './native-store';
import type { PushEntry, PushPayload } from './push';

type Entries = readonly PushEntry[];

const storedAs = 'pushHistory';
const limit = 500;

/** Read once, so that a push can be written down the moment it comes: the phone may end the app right after it. */
let kept: Promise<Entries> | undefined;

async function read(): Promise<Entries> {
  return ((await nativeStore.get(storedAs)) as PushEntry[] | undefined) ?? pushStore.samples;
}

function keep(entries: Promise<Entries>): Promise<Entries> {
  kept = entries;
  entries.catch(() => (kept = undefined));
  return entries;
}

/** The pushes that have arrived, newest last. */
export const pushStore = {
  /** What it holds before anything has arrived. */
  samples: [] as Entries,

  all: (): Promise<Entries> => kept ?? keep(read()),

  async change(change: (entries: Entries) => Entries): Promise<void> {
    const before = pushStore.all();
    await nativeStore.set(storedAs, await keep(before.then((entries) => change(entries).slice(-limit))));
  },

  /** Keeps a push that isn't there yet. */
  add({ event_id, cloud_id, title, body }: PushPayload & { readonly event_id: string }): Promise<void> {
    const texts = isIos() ? { title, text: body } : { caption: title, description: body };
    const entry: PushEntry = { ...texts, id: event_id, event_id, cloud_id, date: Date.now(), readed: 0 };
    return pushStore.change((entries) => (entries.some(({ id }) => id === event_id) ? entries : [...entries, entry]));
  },
};

/** A push as the app is told of it. */
export const asPayload = (push: PushPayload): PushPayload =>
  isIos() ? { aps: { alert: { title: push.title, body: push.body } }, ...push } : push;
