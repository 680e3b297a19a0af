import { biometricsStoredAs, changeBiometrics } from './biometrics';
import { opened$ } from './browser';
import { contactsInBrowser } from './contacts';
import { linksInBrowser$ } from './deep-links';
import type { GeoPosition } from './geolocation';
import { geolocationInBrowser, place$ } from './geolocation.browser';
import type { PushPayload } from './push';
import { pushInBrowser } from './push.browser';
import { pushStore } from './push-store';
import { samplePushes } from './sample-pushes';
import { sight } from './scanners.browser';
import { smsInBrowser } from './sms';

/** Simulates the phone in a browser: for the journeys, and for anyone at the console. */
const phone = {
  /** Addresses that left the app, oldest first. */
  opened: [] as string[],

  /** The app goes out of view. */
  pause(): void {
    see({ hidden: true, visibilityState: 'hidden' });
  },

  resume(): void {
    see({ hidden: false, visibilityState: 'visible' });
  },

  /** The network is gone, for requests too. */
  offline(): void {
    connect(false);
  },

  online(): void {
    connect(true);
  },

  /** The back key. */
  back(): void {
    document.dispatchEvent(new Event('backbutton'));
  },

  /** Another app or a web page opens this app by a link. */
  openLink(url: string): void {
    linksInBrowser$.next(url);
  },

  /** A push arrives, and the customer opens it unless `tap` is false. */
  push(payload: PushPayload, tap = true): void {
    void pushInBrowser.receive(payload, tap);
  },

  /** A message arrives; the app reads it only while it waits for a code. */
  sms(text: string): void {
    smsInBrowser.receive(text);
  },

  /** {available, type: "touch" or "face", passes, changed}; lasts until the tab is closed. */
  biometrics: changeBiometrics,

  /** Holds a QR code, or a card such as "2200 7001 2345 6789 12/29", before the camera. */
  scan(text: string): void {
    sight.hold(text);
  },

  /** To {latitude, longitude}; without a place the phone can't tell where it is. */
  move(place?: GeoPosition): void {
    place$.next(place);
  },

  /** Opens a page by its address, also one to which no tap leads. False when the app refuses. */
  go(path: string, state?: object, how: 'forward' | 'root' = 'forward'): Promise<boolean> {
    const { ng } = window as unknown as AngularDoor;
    return ng.getComponent(document.querySelector('app-root')).navigation[how](path, state);
  },

  /**
   * Changes the demo bank's switches and settings until it starts anew, and tells all of them. The app reads its
   * switches as the customer signs in.
   */
  async bank(changes: Readonly<Record<string, string | number | boolean>> = {}): Promise<unknown> {
    const answer = await fetch('/demo/settings', { method: 'POST', body: JSON.stringify(changes) });
    return answer.json();
  },
};

/** Angular's debugging functions, which only the demo build has. */
interface AngularDoor {
  readonly ng: {
    getComponent(element: Element | null): {
      readonly navigation: Record<'forward' | 'root', (path: string, state?: object) => Promise<boolean>>;
    };
  };
}

declare global {
  interface Window {
    phone?: typeof phone;
  }
}

export async function playPhone(): Promise<void> {
  window.phone = phone;
  opened$.subscribe((url) => phone.opened.push(url));
  phone.biometrics({ available: true, ...(JSON.parse(sessionStorage.getItem(biometricsStoredAs) ?? '{}') as object) });
  Object.defineProperty(navigator, 'geolocation', { value: geolocationInBrowser, configurable: true });
  // For browsers without a share sheet.
  navigator.share ??= async ({ title, text } = {}) => alert(`${title}\n\n${text}`);
  sight.camera = true;
  contactsInBrowser.list = addressBook;
  pushStore.samples = samplePushes;
  smsInBrowser.source = await messagesOfTheBank();

  const { fetch } = window;
  window.fetch = (...request) => (navigator.onLine ? fetch(...request) : Promise.reject(new TypeError('offline')));
}

function see(state: Pick<Document, 'hidden' | 'visibilityState'>): void {
  for (const [name, value] of Object.entries(state))
    Object.defineProperty(document, name, { value, configurable: true });
  document.dispatchEvent(new Event('visibilitychange'));
}

function connect(onLine: boolean): void {
  Object.defineProperty(navigator, 'onLine', { value: onLine, configurable: true });
  window.dispatchEvent(new Event(onLine ? 'online' : 'offline'));
}

/** Delivers the demo bank's SMS with a short delay, as on a phone. Only the newest counts. */
async function messagesOfTheBank(): Promise<typeof smsInBrowser.source> {
  const sent = async (): Promise<readonly { text: string }[]> => {
    const answer = await fetch('/demo/sms');
    return answer.ok ? ((await answer.json()) as { text: string }[]) : [];
  };
  // The count alone won't do, as a restarted bank counts anew; nor the text alone, as a code may be sent twice.
  const mark = (messages: readonly { text: string }[]): string => `${messages.length} ${messages.at(-1)?.text}`;
  let seen = mark(await sent().catch(() => []));
  return (receive) => {
    const timer = setInterval(async () => {
      const messages = await sent().catch(() => []);
      const newest = messages.at(-1);
      if (!newest || mark(messages) === seen) return;
      seen = mark(messages);
      receive(newest.text);
    }, 1000);
    return () => clearInterval(timer);
  };
}

const addressBook: typeof contactsInBrowser.list = [
  ['Анна', 'Ковалёва', '+7 916 555-01-34'],
  ['Игорь', 'Мельников', '8 (903) 555-02-71'],
  ['Мама', null, '+7 905 555-03-18'],
  ['Ольга', 'Седова', '+7 926 555-04-92'],
  ['Павел', 'Тихонов', '9155550567'],
].map(([given, family, number]) => ({
  name: { display: [given, family].filter(Boolean).join(' '), given, family },
  phones: [{ number }],
}));
