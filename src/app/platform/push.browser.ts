import { WebPlugin } from '@capacitor/core';
import { isIos } from './native';
import type { PushEntry, PushPayload, PushPlugin } from './push';

const storedAs = 'pushHistory';

/** The push plug-in simulated in a browser, with its history in the browser's store. */
class PushInBrowser extends WebPlugin implements PushPlugin {
  /** What the history holds before anything has arrived. */
  samples: readonly PushEntry[] = [];

  /** A push arrives; with `tap` the customer opens it. */
  receive(payload: PushPayload, tap: boolean): void {
    const event_id = payload.event_id ?? crypto.randomUUID();
    const { title, body } = payload;
    const push: PushPayload = isIos()
      ? { aps: { alert: { title, body } }, ...payload, event_id }
      : { ...payload, event_id };
    this.#write([
      ...this.#read(),
      {
        ...(isIos() ? { title, text: body } : { caption: title, description: body }),
        id: event_id,
        event_id,
        cloud_id: payload.cloud_id,
        date: Date.now(),
        readed: 0,
      },
    ]);
    this.notifyListeners('delivered', push, true);
    if (tap) this.notifyListeners('opened', push, true);
  }

  getToken(): Promise<{ token: string }> {
    return Promise.resolve({ token: 'browser' });
  }

  hasPermission(): Promise<{ isEnabled: boolean }> {
    return Promise.resolve({ isEnabled: true });
  }

  getAllPushHistory(): Promise<{ entries: PushEntry[] }> {
    return Promise.resolve({ entries: this.#read() });
  }

  getPushNotReaded(): Promise<{ entries: PushEntry[] }> {
    return Promise.resolve({ entries: this.#read().filter(({ readed }) => !readed) });
  }

  async getPushById({ id }: { id: PushEntry['id'] }): Promise<{ entry: PushEntry }> {
    const entry = this.#read().find((it) => it.id === id);
    if (!entry) throw new Error('no such push');
    return { entry };
  }

  async updatePushHistory({ entries }: { entries: readonly PushEntry[] }): Promise<void> {
    this.#write(this.#read().map((old) => entries.find(({ id }) => id === old.id) ?? old));
  }

  async deletePushHistoryById({ ids }: { ids: readonly PushEntry['id'][] }): Promise<void> {
    this.#write(this.#read().filter(({ id }) => !ids.includes(id)));
  }

  async deletePushByDate({ date }: { date: PushEntry['date'] }): Promise<void> {
    this.#write(this.#read().filter((entry) => +entry.date !== +date));
  }

  async deleteAllPushHistory(): Promise<void> {
    this.#write([]);
  }

  clearAllNotifications(): Promise<void> {
    return Promise.resolve();
  }

  serverChanged(): Promise<void> {
    return Promise.resolve();
  }

  async createNotification({ text }: { text: string }): Promise<void> {
    if ('Notification' in window && Notification.permission === 'granted') new Notification(text);
  }

  #read(): PushEntry[] {
    const stored = localStorage.getItem(storedAs);
    return stored ? (JSON.parse(stored) as PushEntry[]) : [...this.samples];
  }

  #write(entries: readonly PushEntry[]): void {
    localStorage.setItem(storedAs, JSON.stringify(entries));
  }
}

export const pushInBrowser = new PushInBrowser();
