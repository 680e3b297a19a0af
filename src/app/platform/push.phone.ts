import { Capacitor, WebPlugin } from '@capacitor/core';
import { LocalNotifications } from '@capacitor/local-notifications';
import { PushNotifications, type PushNotificationSchema } from '@capacitor/push-notifications';
import { Subject, firstValueFrom, map, timeout } from 'rxjs';
import { isIos } from './native';
import type { PushPlugin } from './push';
import { asPayload, pushStore } from './push-store';

/** Without a network an iPhone gets its token later, and says nothing until then. */
const tokenTimeoutMs = 30_000;

/** What Android's registration fails with where Google's services are not installed. */
const noServices = 'MISSING_INSTANCEID_SERVICE';

class PushOnPhone extends WebPlugin implements PushPlugin {
  readonly #registered$ = new Subject<{ value?: string; error?: string }>();

  constructor() {
    super();
    // The chat shows notifications of its own also where there is no such plug-in.
    if (!Capacitor.isPluginAvailable('PushNotifications')) return;
    void pushStore.all();
    void PushNotifications.addListener('registration', (token) => this.#registered$.next(token));
    void PushNotifications.addListener('registrationError', (failure) => this.#registered$.next(failure));
    void PushNotifications.addListener('pushNotificationReceived', (push) => this.#tell('delivered', push));
    void PushNotifications.addListener('pushNotificationActionPerformed', ({ actionId, notification }) => {
      if (actionId === 'tap') void this.#tell('opened', notification);
    });
  }

  async getToken(): Promise<{ token?: string }> {
    const token$ = this.#registered$.pipe(
      timeout(tokenTimeoutMs),
      map(({ value, error }) => {
        if (!value && !error?.includes(noServices)) throw new Error(error);
        return value;
      }),
    );
    const [token] = await Promise.all([firstValueFrom(token$), PushNotifications.register()]);
    return { token };
  }

  async forgetToken(): Promise<void> {
    // An iPhone would keep it, and get pushes again from the next start on.
    if (!isIos()) await PushNotifications.unregister();
  }

  async hasPermission({ asksAgain }: { asksAgain: boolean }): Promise<{ isEnabled: boolean }> {
    const { receive } = await PushNotifications.checkPermissions();
    const asks = receive === 'prompt' || (asksAgain && receive !== 'granted');
    return { isEnabled: (asks ? (await PushNotifications.requestPermissions()).receive : receive) === 'granted' };
  }

  async keepDelivered(): Promise<void> {
    const { notifications } = await PushNotifications.getDeliveredNotifications();
    for (const push of notifications) if (isFromBank(push)) await pushStore.add(read(push));
  }

  clearAllNotifications(): Promise<void> {
    return PushNotifications.removeAllDeliveredNotifications();
  }

  async createNotification({ text }: { text: string }): Promise<void> {
    const id = Date.now() % 2 ** 31;
    await LocalNotifications.schedule({ notifications: [{ id, title: text, body: '' }] });
  }

  /** On Android a tapped push comes without its texts. If the app was open when it arrived, the history has them. */
  async #tell(event: 'delivered' | 'opened', notification: PushNotificationSchema): Promise<void> {
    const push = read(notification);
    const known = (await pushStore.all()).find(({ id }) => id === push.event_id);
    push.title ??= known?.caption;
    push.body ??= known?.description;
    await pushStore.add(push).catch((error: unknown) => console.debug('push', error));
    this.notifyListeners(event, asPayload(push), true);
  }
}

/** The phone's own list also holds what the app itself has put there, and what Android sums up. */
const isFromBank = ({ data, groupSummary, tag }: PushNotificationSchema): boolean =>
  isIos() ? 'aps' in (data as object) : !!tag && !groupSummary && !tag.startsWith('FCM-Notification:');

/** In its own list Android keeps none of the data that were sent, but the tag, which the bank makes the event's id. */
function read({ data, id, tag, title, body }: PushNotificationSchema) {
  const sent = (data ?? {}) as Partial<Record<'cloud_id' | 'title' | 'body', string>> & { event_id?: unknown };
  return {
    event_id: String(sent.event_id ?? tag ?? id),
    cloud_id: sent.cloud_id,
    title: title ?? sent.title,
    body: body ?? sent.body,
  };
}

export const pushOnPhone = new PushOnPhone();
