import type { Page } from '@playwright/test';

interface Actions {
  /** The app goes out of view; `resume` brings it back. */
  pause: [];
  resume: [];
  offline: [];
  online: [];
  /** The back key. */
  back: [];
  openLink: [url: string];
  /** Arrives and is opened by the customer, unless `tap` is false. */
  push: [payload: { title?: string; body?: string; event_id?: string; cloud_id?: string }, tap?: boolean];
  sms: [text: string];
  biometrics: [settings: { available?: boolean; type?: 'touch' | 'face'; passes?: boolean; changed?: boolean }];
  /** A QR code or a card before the camera. */
  scan: [text: string];
  /** Without a place the phone can't tell where it is. */
  move: [place?: { latitude: number; longitude: number }];
}

/** The phone around the app. */
export class Phone {
  readonly #page: Page;

  constructor(page: Page) {
    this.#page = page;
  }

  async play<Name extends keyof Actions>(action: Name, ...values: Actions[Name]): Promise<void> {
    await this.#page.evaluate(
      ([name, given]) => {
        const { phone } = window as unknown as { phone: Record<string, (...values: unknown[]) => void> };
        phone[name](...given);
      },
      [action, values] as [string, unknown[]],
    );
  }

  /**
   * Presses the back key at every chance until the customer has the result before him, and a little longer. Not over a
   * prompt: over that for a code the key means "Отмена".
   */
  async pressBackUntil(result: string): Promise<void> {
    await this.#page.evaluate(async (result) => {
      const { phone } = window as unknown as { phone: { back(): void } };
      for (let since = Infinity; performance.now() < since + 200;) {
        if (document.querySelector(result)) since = Math.min(since, performance.now());
        if (!document.querySelector('ion-alert')) phone.back();
        await new Promise((resolve) => setTimeout(resolve, 0));
      }
    }, result);
  }

  /** From now on the phone's own bars lie over the app, as on newer Androids. Heights in px. */
  async layBars(top: number, bottom: number): Promise<void> {
    const session = await this.#page.context().newCDPSession(this.#page);
    await session.send('Emulation.setSafeAreaInsetsOverride', { insets: { top, bottom } });
  }

  /** Addresses that left the app, oldest first. */
  opened(): Promise<string[]> {
    return this.#page.evaluate(() => (window as unknown as { phone: { opened: string[] } }).phone.opened);
  }
}
