import { Capacitor, registerPlugin, type PluginListenerHandle } from '@capacitor/core';
import { isNativeBridgeAvailable, onPhone } from './native';
import { pluginEvents } from './plugin-events';
import { pushStore } from './push-store';

/** An entry of the history. */
export interface PushEntry {
  readonly id: number | string;
  /** These two may be the text "(null)". */
  readonly event_id?: string;
  readonly cloud_id?: string;
  /** Milliseconds, as a number or as text. */
  readonly date: number | string;
  /** 1: read. */
  readonly readed: number;
  /** The bank knows that it has been read. */
  readonly reported?: boolean;
  /** Android. */
  readonly caption?: string;
  readonly description?: string;
  /** iOS. */
  readonly title?: string;
  readonly text?: string;
  readonly appUrl?: string;
  readonly externalUrl?: string;
  readonly imageUrl?: string;
}

export type PushChange = Pick<PushEntry, 'id'> & Partial<PushEntry>;

export interface PushPayload {
  readonly event_id?: string;
  readonly cloud_id?: string;
  /** Android. */
  readonly title?: string;
  readonly body?: string;
  /** iOS. */
  readonly aps?: { readonly alert?: { readonly title?: string; readonly body?: string } };
}

export interface PushPlugin {
  /** Without a token: an Android phone without Google's services never gets a push. Any other failure may pass. */
  getToken(): Promise<{ token?: string }>;
  /** An Android phone gets no more of what is sent to the token it has, and another one next time. */
  forgetToken(): Promise<void>;
  hasPermission(options: { asksAgain: boolean }): Promise<{ isEnabled: boolean }>;
  /** Takes what stands in the phone's own list into the history: pushes that came while the app was closed. */
  keepDelivered(): Promise<void>;
  clearAllNotifications(): Promise<void>;
  createNotification(options: { text: string }): Promise<void>;
  /** The push is in the history by then. */
  addListener(event: 'opened' | 'delivered', listener: (push: PushPayload) => void): Promise<PluginListenerHandle>;
}

const Push = registerPlugin<PushPlugin>('Push', {
  web: () => import('./push.browser').then((m) => m.pushInBrowser),
  ...onPhone(() => import('./push.phone').then((m) => m.pushOnPhone)),
});

/** Push notifications and their history. */
export const push = {
  /** False in an Android app that was built without the keys of the push service. */
  isAvailable: (): boolean => !isNativeBridgeAvailable() || Capacitor.isPluginAvailable('PushNotifications'),

  opened$: pluginEvents<PushPayload>((listener) => Push.addListener('opened', listener)),
  delivered$: pluginEvents<PushPayload>((listener) => Push.addListener('delivered', listener)),

  getToken: async (): Promise<string | undefined> => (await Push.getToken()).token,
  forgetToken: (): Promise<void> => Push.forgetToken(),
  /** Asks the customer when he has never been asked; with `asksAgain` also when Android lets him refuse a second time. */
  hasPermission: async (asksAgain = true): Promise<boolean> => (await Push.hasPermission({ asksAgain })).isEnabled,
  keepDelivered: (): Promise<void> => Push.keepDelivered(),
  /** Removes the app's notifications from the phone's own list. */
  clearAllNotifications: (): Promise<void> => Push.clearAllNotifications(),
  /** The plug-in speaks to the phone's push service alone, which doesn't know the bank's address. */
  serverChanged: (_address: string): Promise<void> => Promise.resolve(),
  createNotification: (text: string): Promise<void> => Push.createNotification({ text }),

  getAllPushHistory: async (): Promise<PushEntry[]> => [...(await pushStore.all())],
  getPushNotReaded: async (): Promise<PushEntry[]> => (await pushStore.all()).filter(({ readed }) => !readed),
  async getPushById(id: PushEntry['id']): Promise<PushEntry> {
    const entry = (await pushStore.all()).find((it) => it.id === id);
    if (!entry) throw new Error('no such push');
    return entry;
  },
  updatePushHistory: (changes: readonly PushChange[]): Promise<void> => pushStore.update(changes),
  deletePushHistoryById: (ids: readonly PushEntry['id'][]): Promise<void> =>
    pushStore.remove(({ id }) => ids.includes(id)),
  deletePushByDate: (date: PushEntry['date']): Promise<void> => pushStore.remove((entry) => +entry.date === +date),
  deleteAllPushHistory: (): Promise<void> => pushStore.remove(() => true),
};
