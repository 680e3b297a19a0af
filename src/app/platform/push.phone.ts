import { WebPlugin } from '@capacitor/core';
import { LocalNotifications } from '@capacitor/local-notifications';
import { PushNotifications, type PushNotificationSchema } from '@capacitor/push-notifications';
import { Subject, firstValueFrom, map, timeout } from 'rxjs';
import type { PushPlugin } from './push';
import { asPayload, pushStore } from './push-store';

/** In ms. Without a network an iPhone gets its token later, and says nothing until then. */
const patience = 30_000;

class PushOnPhone extends WebPlugin implements PushPlugin {
  readonly #registered$ = new Subject<{ value?: string; error?: string }>();

  constructor() {
    super();
    void pushStore.all();
    void PushNotifications.addListener('registration', (token) => this.#registered$.next(token));
    void PushNotifications.addListener('registrationError', (failure) => this.#registered$.next(failure));
    void PushNotifications.addListener('pushNotificationReceived', (push) => this.#tell('delivered', push));
    void PushNotifications.addListener('pushNotificationActionPerformed', ({ actionId, notification }) => {
      if (actionId === 'tap') void this.#tell('opened', notification);
    });
  }

  async getToken(): Promise<{ token: string }> {
    const token$ = this.#registered$.pipe(
      timeout(patience),
      map(({ value, error }) => {
        if (!value) throw new Error(error);
        return value;
      }),
    );
    const [token] = await Promise.all([firstValueFrom(token$), PushNotifications.register()]);
    return { token };
  }

  async hasPermission(): Promise<{ isEnabled: boolean }> {
    return { isEnabled: (await PushNotifications.requestPermissions()).receive === 'granted' };
  }

  clearAllNotifications(): Promise<void> {
    return PushNotifications.removeAllDeliveredNotifications();
  }

  async createNotification({ text }: { text: string }): Promise<void> {
    const id = Date.now() % 2 ** 31;
    await LocalNotifications.schedule({ notifications: [{ id, title: text, body: '' }] });
  }

  /** On Android a tapped push comes without its texts. If the app was open when it arrived, the history has them. */
  async #tell(event: 'delivered' | 'opened', { id, title, body, data }: PushNotificationSchema): Promise<void> {
    const sent = (data ?? {}) as Partial<Record<'event_id' | 'cloud_id' | 'title' | 'body', string>>;
    const event_id = String(sent.event_id ?? id);
    const known = (await pushStore.all()).find((entry) => entry.id === event_id);
    const push = {
      event_id,
      cloud_id: sent.cloud_id,
      title: title ?? sent.title ?? known?.caption,
      body: body ?? sent.body ?? known?.description,
    };
    await pushStore.add(push).catch((error: unknown) => console.debug('push', error));
    this.notifyListeners(event, asPayload(push), true);
  }
}

export const pushOnPhone = new PushOnPhone();
