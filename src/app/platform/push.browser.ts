import { WebPlugin } from '@capacitor/core';
import type { PushPayload, PushPlugin } from './push';
import { asPayload, pushStore } from './push-store';

/** The phone's pushes simulated in a browser. */
class PushInBrowser extends WebPlugin implements PushPlugin {
  /** A push arrives; with `tap` the customer opens it. */
  async receive(payload: PushPayload, tap: boolean): Promise<void> {
    const push = { ...payload, event_id: payload.event_id ?? crypto.randomUUID() };
    await pushStore.add(push);
    this.notifyListeners('delivered', asPayload(push), true);
    if (tap) this.notifyListeners('opened', asPayload(push), true);
  }

  getToken(): Promise<{ token: string }> {
    return Promise.resolve({ token: 'browser' });
  }

  forgetToken(): Promise<void> {
    return Promise.resolve();
  }

  hasPermission(): Promise<{ isEnabled: boolean }> {
    return Promise.resolve({ isEnabled: true });
  }

  keepDelivered(): Promise<void> {
    return Promise.resolve();
  }

  clearAllNotifications(): Promise<void> {
    return Promise.resolve();
  }

  async createNotification({ text }: { text: string }): Promise<void> {
    if ('Notification' in window && Notification.permission === 'granted') new Notification(text);
  }
}

export const pushInBrowser = new PushInBrowser();
