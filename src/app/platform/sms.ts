import { WebPlugin, registerPlugin, type PluginListenerHandle } from '@capacitor/core';
import { Observable } from 'rxjs';
import { onPhone } from './native';

export interface SmsReceiverPlugin {
  start(): Promise<void>;
  stop(): Promise<void>;
  addListener(event: 'message', listener: (sms: { body: string }) => void): Promise<PluginListenerHandle>;
}

class SmsReceiverInBrowser extends WebPlugin implements SmsReceiverPlugin {
  #stop?: () => void;

  /** Where messages come from while they are watched; gives the way to stop. */
  source?: (receive: (body: string) => void) => () => void;

  async start(): Promise<void> {
    this.#stop ??= this.source?.((body) => this.receive(body));
  }

  async stop(): Promise<void> {
    this.#stop?.();
    this.#stop = undefined;
  }

  receive(body: string): void {
    this.notifyListeners('message', { body });
  }
}

export const smsInBrowser = new SmsReceiverInBrowser();

const SmsReceiver = registerPlugin<SmsReceiverPlugin>('SmsReceiver', {
  web: smsInBrowser,
  ...onPhone(() => import('./sms.phone').then((m) => m.smsReceiverOnPhone)),
});

/** Texts of the messages that arrive while somebody is subscribed. Fails where they cannot be read. */
export const incomingSms$ = new Observable<string>((subscriber) => {
  const listening = SmsReceiver.addListener('message', ({ body }) => subscriber.next(body));
  listening.then(() => SmsReceiver.start()).catch((error: unknown) => subscriber.error(error));
  return () =>
    void listening
      .then((handle) => handle.remove())
      .then(() => SmsReceiver.stop())
      .catch(() => undefined);
});
