import { WebPlugin } from '@capacitor/core';
import { cordovaPlugins } from './cordova';
import type { SmsReceiverPlugin } from './sms';

/** What is used of cordova-plugin-sms-retriever-manager. It exists on Android alone. */
interface SmsRetriever {
  startWatching(receive: (sms: { Message: string }) => void, fail: (reason: string) => void): void;
}

/** Gets the messages that end with the app's hash, which needs no permission. An iPhone suggests the code by itself. */
class SmsReceiverOnPhone extends WebPlugin implements SmsReceiverPlugin {
  #watch?: symbol;

  async start(): Promise<void> {
    const { plugins } = await cordovaPlugins<{ plugins?: { smsRetriever?: SmsRetriever } }>();
    const smsRetriever = plugins?.smsRetriever;
    if (!smsRetriever) throw this.unavailable('This phone shows its messages to nobody.');
    const watch = (this.#watch = Symbol());
    // The phone waits for one message, and five minutes at most.
    const next = (): void =>
      smsRetriever.startWatching(
        ({ Message }) => {
          if (this.#watch !== watch) return;
          this.notifyListeners('message', { body: Message });
          next();
        },
        (reason) => {
          if (this.#watch === watch && reason === 'TIMEOUT') next();
        },
      );
    next();
  }

  async stop(): Promise<void> {
    this.#watch = undefined;
  }
}

export const smsReceiverOnPhone = new SmsReceiverOnPhone();
