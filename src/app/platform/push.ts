import { registerPlugin, type PluginListenerHandle } from '@capacitor/core';
import { pluginEvents } from './plugin-events';

/** An entry of the history that the plug-in keeps. */
export interface PushEntry {
  readonly id: number | string;
  /** These two may be the text "(null)". */
  readonly event_id?: string;
  readonly cloud_id?: string;
  /** Milliseconds, as a number or as text. */
  readonly date: number | string;
  /** 1: read. */
  readonly readed: number;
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
  getToken(): Promise<{ token: string }>;
  hasPermission(): Promise<{ isEnabled: boolean }>;
  getAllPushHistory(): Promise<{ entries: PushEntry[] }>;
  getPushNotReaded(): Promise<{ entries: PushEntry[] }>;
  getPushById(options: { id: PushEntry['id'] }): Promise<{ entry: PushEntry }>;
  updatePushHistory(options: { entries: readonly PushEntry[] }): Promise<void>;
  deletePushHistoryById(options: { ids: readonly PushEntry['id'][] }): Promise<void>;
  deletePushByDate(options: { date: PushEntry['date'] }): Promise<void>;
  deleteAllPushHistory(): Promise<void>;
  clearAllNotifications(): Promise<void>;
  serverChanged(options: { address: string }): Promise<void>;
  createNotification(options: { text: string }): Promise<void>;
  addListener(event: 'opened' | 'delivered', listener: (push: PushPayload) => void): Promise<PluginListenerHandle>;
}

const Push = registerPlugin<PushPlugin>('Push', {
  web: () => import('./push.browser').then((m) => m.pushInBrowser),
});

/** Push notifications and their history. */
export const push = {
  opened$: pluginEvents<PushPayload>((listener) => Push.addListener('opened', listener)),
  delivered$: pluginEvents<PushPayload>((listener) => Push.addListener('delivered', listener)),

  getToken: async (): Promise<string> => (await Push.getToken()).token,
  hasPermission: async (): Promise<boolean> => (await Push.hasPermission()).isEnabled,
  getAllPushHistory: async (): Promise<PushEntry[]> => (await Push.getAllPushHistory()).entries,
  /** Android alone. */
  getPushNotReaded: async (): Promise<PushEntry[]> => (await Push.getPushNotReaded()).entries,
  getPushById: async (id: PushEntry['id']): Promise<PushEntry> => (await Push.getPushById({ id })).entry,
  updatePushHistory: (entries: readonly PushEntry[]): Promise<void> => Push.updatePushHistory({ entries }),
  deletePushHistoryById: (ids: readonly PushEntry['id'][]): Promise<void> => Push.deletePushHistoryById({ ids }),
  deletePushByDate: (date: PushEntry['date']): Promise<void> => Push.deletePushByDate({ date }),
  deleteAllPushHistory: (): Promise<void> => Push.deleteAllPushHistory(),
  /** Removes the app's notifications from the phone's notification list. */
  clearAllNotifications: (): Promise<void> => Push.clearAllNotifications(),
  serverChanged: (address: string): Promise<void> => Push.serverChanged({ address }),
  createNotification: (text: string): Promise<void> => Push.createNotification({ text }),
};
