import { setTimeout as wait } from 'node:timers/promises';
import type { Page } from '@playwright/test';
import type { Bank } from '../bank.ts';
import { PinnedClient } from './http.ts';
import { made } from './made.ts';
import { Refusal, Silence, refuse } from './refusal.ts';
import { shellScripts, type System } from './scripts.ts';
import { SecureStore, type Item } from './store.ts';

type Options = Record<string, unknown>;
type Plugin = Record<string, (options: never) => unknown>;
/** What the page posts: a call of a plug-in, or of one of the older ones. */
type Call = { callbackId: string } & (
  | { pluginId: string; methodName: string; options: Options; service?: undefined }
  | { service: string; action: string; actionArgs: unknown[] }
);
interface Push {
  title?: string;
  body?: string;
  event_id: string;
  cloud_id: string;
}

/** What opens the app: a link, or a push that he taps. */
type Intent = { url: string } | { push: Push };

/** In ms: the app is in view and not active yet, while an iPhone's lock screen slides away. */
const slidingAway = 1000;

/** How Firebase tells that a phone lacks Google's services. */
const noGoogle = 'java.util.concurrent.ExecutionException: java.io.IOException: MISSING_INSTANCEID_SERVICE';

/** On Android these have a window of their own, for which the app leaves the view. */
const windows = /getSecureData|verifyIdentity|scanBarcode|openDocument/;
/** Nobody waits for what these say. */
const quiet = new Set(['Console', 'Keyboard', 'StatusBar', 'SystemBars']);

/**
 * A phone with the app's shell on it: what lies behind the bridge answers as the native sources of the installed packages
 * do. What it doesn't know, and what would go wrong on a phone, ends up in `faults`.
 */
export class NativePhone {
  readonly system: System;
  readonly faults: string[] = [];
  readonly http: PinnedClient;
  readonly store: SecureStore;
  /** Whose fingers or face the phone knows. */
  enrolled = 'customer';
  /** Whether he is recognised. */
  passes = true;
  /** He locks the phone instead of looking at it, this once. */
  locksAtPrompt = false;
  /** Touches that aren't recognised before the one that is, as with a wet finger. */
  failedTouches = 0;
  /** The key that only the present fingers open can't be made ("refuses"), or can't be used this once ("busy", Android). */
  strictKey: 'ready' | 'refuses' | 'busy' = 'ready';
  /** An iPhone has started the app before its first unlock, and shows it nothing of the plain store. */
  hidesFlags = false;
  /** Whether Android reaches its maker's servers, by which it tells that a phone is connected. The bank is in reach. */
  isValidated = true;
  /** What makes room for the keyboard on an iPhone: the web view, or the page ("ionic"). It outlives the page. */
  keyboardMode = 'native';
  /** Whether an Android phone has Google's services, by which pushes come. */
  hasGoogle = true;
  /** Whether he lets the app use the camera. */
  mayUseCamera = true;
  /** Whether VoiceOver or TalkBack is on. */
  readsAloud = false;
  /** What the scanner sees; nothing: he closes it. */
  qrCode = '';
  /** What he would paste, for how many ms the phone keeps it, and whether Android shows it in a preview. */
  copied?: { text: string; lifetime: number; isShown: boolean };
  /** It covers every page until one of them takes it away. */
  hasSplashScreen = true;
  /** The apps beside this one, by the schemes of their links. */
  apps = ['maps'];
  /** What he was asked to confirm with his finger or face. */
  readonly prompts: string[] = [];
  /** Addresses that left the app. */
  readonly opened: string[] = [];
  /** By which pushes find the app. */
  pushToken?: string;
  /** The plain store. */
  readonly preferences = new Map<string, string>();
  /** Files that were shown, by their names. */
  readonly shown: { name: string; content: Buffer }[] = [];

  readonly #bank: Bank;
  readonly #page: Page;
  readonly #underFinger = new Map<string, { value: string; enrolled: string }>();
  readonly #files = new Map<string, Buffer>();
  readonly #listeners = new Map<string, string[]>();
  /** Events that wait for their first listener. */
  readonly #retained = new Map<string, unknown>();
  /** The pushes in the phone's own list, by their `event_id`. */
  readonly #list = new Map<string, Push>();
  /** What has opened the app, and what its next start hands over. */
  #intent?: Intent;
  #handsOver?: Intent;
  #hasScreenLock = true;
  #isActive = true;
  #mayNotify = false;
  #mayLocate: boolean | 'asks' = false;
  #isRegistered = false;
  #watchesSms?: string;
  #smsArrived = 0;
  /** The phone runs the calls of plug-ins one after the other, and one of them doesn't end. */
  #hangs = false;
  /** How high an iPhone's keyboard stands, and what it has taken of the web view's height. */
  #keyboard = 0;
  #taken = 0;

  constructor(system: System, page: Page, bank: Bank) {
    this.system = system;
    this.#page = page;
    this.#bank = bank;
    this.http = new PinnedClient(system);
    this.store = new SecureStore(system);
  }

  /** Until an iPhone's app is active its keychain may be shut, and holds nothing then. */
  get #isShut(): boolean {
    return this.system === 'ios' && !this.#isActive;
  }

  get hasScreenLock(): boolean {
    return this.#hasScreenLock;
  }

  /** Without it an iPhone drops all that the app keeps. An older Android keeps the names of keys that went with it. */
  set hasScreenLock(has: boolean) {
    this.#hasScreenLock = has;
    if (has) return;
    if (this.system === 'android') {
      for (const kept of this.#underFinger.values()) kept.enrolled = '';
    } else {
      this.store.clear();
      this.#underFinger.clear();
    }
  }

  /** Before the app is opened. */
  async install(): Promise<void> {
    const { system } = this;
    await this.#page.exposeFunction('callPhone', (text: string) =>
      this.#answer(JSON.parse(text) as Call).catch((error: Error) => void this.faults.push(error.message)),
    );
    await this.#page.addInitScript(`if (window === top) { callPhone('{"started":true}'); ${shellScripts(system)} }`);
    if (system === 'android') return;
    await this.#page.exposeFunction('showKeyboard', (height: number) => this.#showKeyboard(height));
    await this.#page.addInitScript(() => {
      const { showKeyboard } = window as unknown as { showKeyboard(height: number): void };
      const takesText = (target: EventTarget | null) => target instanceof Element && target.matches(':read-write');
      document.addEventListener('focusin', ({ target }) => takesText(target) && showKeyboard(336));
      document.addEventListener('focusout', ({ relatedTarget }) => takesText(relatedTarget) || showKeyboard(0));
    });
  }

  /** The plug-in takes the room for an iPhone's keyboard, and gives it back, in the mode of that moment. */
  async #showKeyboard(height: number): Promise<void> {
    if (height === this.#keyboard) return;
    this.#keyboard = height;
    await this.#trigger(height ? 'keyboardWillShow' : 'keyboardWillHide', 'window', { keyboardHeight: height });
    await wait(height ? 450 : 10);
    if (height !== this.#keyboard) return;
    const size = this.#page.viewportSize()!;
    const whole = size.height + this.#taken;
    if (this.keyboardMode === 'native') {
      this.#taken = height;
      await this.#page.setViewportSize({ ...size, height: whole - height });
    } else {
      const room = height ? `${whole - height}px` : '';
      await this.#page.locator('ion-app').evaluate((app, room) => void (app.style.height = room), room);
    }
    await wait(250);
    if (!this.#keyboard) await this.#trigger('keyboardDidHide', 'window');
  }

  /** From the next start the app is one that was built without the bank's keys for pushes, and so without their plug-in. */
  async leaveOutPushes(): Promise<void> {
    await this.#page.addInitScript(() => {
      const { Capacitor } = window as unknown as { Capacitor: { PluginHeaders: { name: string }[] } };
      Capacitor.PluginHeaders = Capacitor.PluginHeaders.filter(({ name }) => name !== 'PushNotifications');
    });
  }

  /** What lies open to whoever gets at the phone's files. */
  async unprotected(): Promise<string> {
    return JSON.stringify([await this.#page.evaluate(() => ({ ...localStorage })), ...this.preferences]);
  }

  /** The app leaves the view and comes back. */
  async leave(meanwhile?: () => unknown): Promise<void> {
    if (this.system === 'ios') await this.#setActive(false);
    await this.tell('App', 'pause');
    if (this.system === 'android') await this.#setActive(false);
    await meanwhile?.();
    if (this.system === 'android') await this.#setActive(true);
    await this.tell('App', 'resume');
    await this.#unlock();
  }

  async #unlock(): Promise<void> {
    if (this.system === 'android') return;
    await wait(slidingAway);
    await this.#setActive(true);
  }

  async #setActive(isActive: boolean): Promise<void> {
    this.#isActive = isActive;
    await this.tell('App', 'appStateChange', { isActive });
  }

  /** The app was closed, and is opened by a link or a push, on an iPhone from its lock screen. */
  async open(intent: Intent): Promise<void> {
    this.#intent = this.#handsOver = intent;
    this.#isActive = this.system === 'android';
    await this.#page.goto('/');
    await this.#unlock();
  }

  /** The system ends the app out of view, and he comes back to it: Android starts it with what once opened it. */
  async endApp(): Promise<void> {
    this.#handsOver = this.system === 'ios' || made.dropsOldIntent() ? undefined : this.#intent;
    await this.#page.goto('/');
  }

  /** The back key of an Android phone. Unless the page listens to it, the web view itself steps back, past every guard. */
  async back(): Promise<void> {
    if (!this.#listeners.get('App.backButton')?.length)
      throw new Error('The page leaves the back key to the web view.');
    await this.tell('App', 'backButton', { canGoBack: true });
    await this.#trigger('backbutton', 'document');
  }

  /** The system has ended the app while it wrote its files. */
  cutFiles(): void {
    for (const [uri, content] of this.#files) this.#files.set(uri, content.subarray(0, content.length / 2));
  }

  /** A push arrives while the app is closed. */
  deliver(push: Push): void {
    this.#list.set(push.event_id, push);
  }

  /** A push arrives while the app is open; with `tap` he opens it. */
  async push(push: Push, tap = false): Promise<void> {
    this.deliver(push);
    await this.tell('PushNotifications', 'pushNotificationReceived', this.#notification(push));
    if (tap) await this.#tap(push);
  }

  async #tap(push: Push): Promise<void> {
    this.#list.delete(push.event_id);
    const { id, data, ...texts } = this.#notification(push);
    // A notification that was tapped has no texts on Android.
    const notification = { id, data, ...(this.system === 'ios' && texts) };
    await this.tell('PushNotifications', 'pushNotificationActionPerformed', { actionId: 'tap', notification });
  }

  #notification({ title, body, ...data }: Push) {
    if (this.system === 'android') return { id: '0:1', title, body, data };
    return { id: 'F0E1', title, subtitle: '', badge: 1, body, data: { ...data, aps: { alert: { title, body } } } };
  }

  async tell(plugin: string, event: string, data: unknown = {}): Promise<void> {
    const heard = this.#listeners.get(`${plugin}.${event}`);
    if (!heard?.length && (plugin !== 'App' || event === 'appUrlOpen')) this.#retained.set(`${plugin}.${event}`, data);
    for (const callbackId of heard ?? []) await this.#say({ callbackId, success: true, save: true, data });
  }

  async #trigger(...event: [name: string, target: 'document' | 'window', data?: object]): Promise<void> {
    await this.#page.evaluate(
      (event) =>
        (window as unknown as { Capacitor: { triggerEvent(...event: unknown[]): void } }).Capacitor.triggerEvent(
          ...event,
        ),
      event,
    );
  }

  async #say(answer: object): Promise<void> {
    await this.#page
      .evaluate(
        (answer) =>
          (window as unknown as { Capacitor: { fromNative(answer: object): void } }).Capacitor.fromNative(answer),
        answer,
      )
      .catch(() => undefined); // The app has been closed meanwhile.
  }

  async #sayToOlder(callbackId: string, success: boolean, data: unknown): Promise<void> {
    await this.#page
      .evaluate(
        ([callbackId, success, data]) =>
          (
            window as unknown as { cordova: { callbackFromNative(...answer: unknown[]): void } }
          ).cordova.callbackFromNative(callbackId, success, success ? 1 : 9, [data], false),
        [callbackId, success, data] as const,
      )
      .catch(() => undefined);
  }

  async #answer(call: Call): Promise<void> {
    if ('started' in call) {
      this.#listeners.clear();
      this.#retained.clear();
      this.http.forget();
      this.hasSplashScreen = true;
      this.#isRegistered = false;
      this.#watchesSms = undefined;
      this.#hangs = false;
      await this.#handOver();
      await this.#showKeyboard(0);
    } else if (call.service !== undefined)
      await this.#answerOlder(call.service, call.action, call.actionArgs, call.callbackId);
    else if ('pluginId' in call)
      await this.#answerPlugin(call.pluginId, call.methodName, call.options, call.callbackId);
  }

  async #handOver(): Promise<void> {
    const intent = this.#handsOver;
    this.#handsOver = undefined;
    if (!intent) return;
    if ('url' in intent) await this.tell('App', 'appUrlOpen', intent);
    else await this.#tap(intent.push);
  }

  async #answerOlder(service: string, action: string, args: unknown[], callbackId: string): Promise<void> {
    if (service === 'CordovaHttpPlugin') {
      const { success, data } = await this.http.call(action, args);
      await this.#sayToOlder(callbackId, success, data);
    } else if (service === 'AndroidSmsRetriever') void this.#readSms(callbackId);
    // The files of this plug-in serve the client above alone.
    else if (service === 'File') await this.#sayToOlder(callbackId, true, action === 'requestAllPaths' ? {} : []);
    else throw new Error(`Nobody answers for ${service}.${action}.`);
  }

  /** Android hands one message that ends with the app's hash to whoever waits when it arrives, soon after it was sent. */
  async #readSms(callbackId: string): Promise<void> {
    this.#watchesSms = callbackId;
    while (this.#watchesSms === callbackId) {
      const sent = await this.#bank.sms().catch(() => []);
      if (sent.length > this.#smsArrived) {
        this.#smsArrived = sent.length;
        await wait(500);
        await this.#sayToOlder(this.#watchesSms, true, { Message: `${sent.at(-1)!.text}\nA1b2C3d4E5f` });
        return;
      }
      await wait(100);
    }
  }

  async #answerPlugin(plugin: string, method: string, options: Options, callbackId: string): Promise<void> {
    if (this.#hangs) return;
    const event = `${plugin}.${String(options['eventName'])}`;
    const heard = this.#listeners.get(event) ?? [];
    if (method === 'addListener') {
      this.#listeners.set(event, [...heard, callbackId]);
      const data = this.#retained.get(event);
      if (this.#retained.delete(event)) await this.#say({ callbackId, success: true, save: true, data });
      return;
    }
    if (method === 'removeListener') {
      this.#listeners.set(
        event,
        heard.filter((one) => one !== options['callbackId']),
      );
      return;
    }
    const answer = this.#plugins[plugin]?.[method] as ((options: Options) => unknown) | undefined;
    if (!answer && !quiet.has(plugin)) throw new Error(`Nobody answers for ${plugin}.${method}.`);
    const hasWindow = this.system === 'android' && windows.test(`${plugin}.${method}`);
    if (hasWindow) await this.tell('App', 'pause');
    try {
      await this.#say({ callbackId, success: true, data: (await answer?.(options)) ?? {} });
    } catch (error) {
      if (error instanceof Silence) this.#hangs = true;
      if (this.#hangs) return;
      if (!(error instanceof Refusal)) throw error;
      await this.#say({ callbackId, success: false, error: { message: error.message, code: error.code } });
    }
    if (hasWindow) await this.tell('App', 'resume');
  }

  readonly #plugins: Record<string, Plugin> = {
    App: {
      getState: () => ({ isActive: this.#isActive }),
      getLaunchUrl: () => undefined,
    },
    AppLauncher: {
      canOpenUrl: ({ url }: { url: string }) => {
        const [scheme = ''] = url.split(':');
        return { value: this.apps.includes(scheme) && made.mayAskFor(scheme) };
      },
      openUrl: ({ url }: { url: string }) => {
        this.opened.push(url);
        return { completed: true };
      },
    },
    Camera: { requestPermissions: () => ({ camera: this.mayUseCamera ? 'granted' : 'denied' }) },
    Clipboard: {
      write: ({ string: text, label }: { string: string; label?: string }) => {
        this.copied =
          this.system === 'ios'
            ? { text, lifetime: made.lifetimeOfCopied(label), isShown: false }
            : { text, lifetime: Infinity, isShown: !made.hidesCopied(label) };
      },
    },
    Device: {
      getId: () => ({ identifier: 'a1b2c3d4e5f60718' }),
      getInfo: () => ({ model: 'Phone', osVersion: '18', platform: this.system, operatingSystem: this.system }),
    },
    Keyboard: { setResizeMode: ({ mode }: { mode: string }) => void (this.keyboardMode = mode) },
    Network: {
      getStatus: () => ({ connected: this.isValidated || this.system === 'ios', connectionType: 'wifi' }),
    },
    Preferences: {
      configure: () => undefined,
      get: ({ key }: { key: string }) => {
        const isHidden = this.hidesFlags && this.system === 'ios';
        return { value: (!isHidden && this.preferences.get(key)) || null };
      },
      set: ({ key, value }: { key: string; value: string }) => void this.preferences.set(key, value),
      remove: ({ key }: { key: string }) => void this.preferences.delete(key),
      keys: () => ({ keys: [...this.preferences.keys()] }),
    },
    SecureStorage: {
      internalGetItem: (item: Item) => (this.#isShut ? { data: null } : this.store.read(item)),
      internalSetItem: (item: Item) => {
        // 4: never in a backup, and gone with the screen lock.
        if (this.system === 'ios' && item.access !== 4)
          this.faults.push(`"${item.prefixedKey}" may leave this iPhone in a backup.`);
        if (this.#isShut) refuse('An OS error occurred (-25308)', 'osError');
        if (this.system === 'ios' && !this.hasScreenLock) refuse('An OS error occurred (-25293)', 'osError');
        this.store.write(item);
      },
      internalRemoveItem: (item: Item) => this.store.remove(item),
      internalGetPrefixedKeys: ({ prefix }: { prefix: string }) => ({ keys: this.#keysOf(prefix) }),
      internalClearItemsWithPrefix: ({ prefix }: { prefix: string }) =>
        this.#keysOf(prefix).forEach((prefixedKey) => this.store.remove({ prefixedKey })),
    },
    NativeBiometric: {
      isAvailable: () => ({
        isAvailable: this.hasScreenLock,
        strongBiometryIsAvailable: this.hasScreenLock,
        biometryType: this.system === 'ios' ? 2 : 3,
        deviceIsSecure: this.hasScreenLock,
      }),
      verifyIdentity: (prompt: object) => this.#recognise(prompt),
      setData: ({ key, value, accessControl }: { key: string; value: string; accessControl?: number }) => {
        if (this.#underFinger.get(key)?.enrolled === '') refuse('Failed to save data');
        const isRefused = this.strictKey === 'refuses';
        if (isRefused && (this.system === 'ios' || !made.makesLaxKey())) refuse('Failed to save data');
        if (isRefused || accessControl !== 1)
          this.faults.push(`Any finger opens "${key}", also one that was enrolled later.`);
        this.#underFinger.set(key, { value, enrolled: this.enrolled });
      },
      getSecureData: ({ key, ...prompt }: { key: string }) => {
        if (this.#isShut) refuse('Failed to retrieve data: -25308', '0');
        const kept = this.#underFinger.get(key) ?? refuse('No protected data found', '21');
        if (kept.enrolled !== this.enrolled) {
          if (this.system === 'ios') refuse('No protected data found for key', '21');
          this.#underFinger.delete(key);
          refuse('Biometric enrollment changed', '0');
        }
        if (this.system === 'android' && this.strictKey === 'busy') {
          this.strictKey = 'ready';
          refuse('Biometric crypto object unavailable', '0');
        }
        this.#recognise(made.allowsAttempts() ? prompt : { ...prompt, maxAttempts: 1 });
        return { value: kept.value };
      },
      isDataSaved: ({ key }: { key: string }) => ({ isSaved: !this.#isShut && this.#underFinger.has(key) }),
      deleteData: ({ key }: { key: string }) => void this.#underFinger.delete(key),
    },
    CapacitorBarcodeScanner: {
      scanBarcode: () =>
        this.qrCode
          ? { ScanResult: this.qrCode, format: 0 }
          : refuse('The process was cancelled.', 'OS-PLUG-BARC-0006'),
    },
    Contacts: {
      checkPermissions: () => ({ contacts: 'granted' }),
      requestPermissions: () => ({ contacts: 'granted' }),
      // What the customer hasn't filled in is null.
      getContacts: () => ({
        contacts: [
          {
            contactId: '1',
            name: { display: 'Павел Тихонов', given: 'Павел', middle: null, family: 'Тихонов' },
            phones: [{ type: 'mobile', label: null, isPrimary: false, number: '9155550567' }],
          },
          { contactId: '2', name: { display: null, given: null, middle: null, family: null } },
        ],
      }),
    },
    Filesystem: {
      writeFile: (file: { path: string; data: string; directory?: string; encoding?: 'utf8' }) => {
        if (this.system === 'ios' && !/^(CACHE|LIBRARY_NO_CLOUD)$/.test(file.directory ?? ''))
          this.faults.push(`"${file.path}" may leave this iPhone in a backup.`);
        const uri = this.#address(file);
        this.#files.set(uri, Buffer.from(file.data, file.encoding ?? 'base64'));
        return { uri };
      },
      readFile: (file: { path: string; directory?: string; encoding?: 'utf8' }) => {
        const content = this.#files.get(this.#address(file)) ?? refuse('No such file', 'OS-PLUG-FILE-0008');
        return { data: content.toString(file.encoding ?? 'base64') };
      },
      getUri: (file: { path: string; directory?: string }) => ({ uri: this.#address(file) }),
    },
    FileViewer: {
      // A path has the letters of a name as they are, an address has them encoded.
      openDocumentFromLocalPath: ({ path }: { path: string }) => {
        const name = path.slice(path.lastIndexOf('/') + 1);
        const content =
          this.#files.get(path.slice(0, -name.length) + encodeURIComponent(name)) ??
          refuse('The file you are trying to open does not exist.', 'OS-PLUG-FLVW-0004');
        this.shown.push({ name, content });
      },
    },
    Geolocation: {
      getCurrentPosition: async () => {
        const place = await this.#locate();
        // As indoors. Who goes on watching for more than a minute is told.
        if (this.system === 'android') refuse('Could not obtain location in time. Try with a higher timeout.');
        return place;
      },
      watchPosition: ({ timeout }: { timeout: number }) =>
        timeout > 60_000 ? this.#locate() : refuse('Could not obtain location in time. Try with a higher timeout.'),
      checkPermissions: () => {
        const state = this.#mayLocate === true ? 'granted' : 'prompt';
        return { location: state, coarseLocation: state };
      },
      clearWatch: () => undefined,
    },
    ScreenReader: { isEnabled: () => ({ value: this.readsAloud }) },
    SplashScreen: { hide: () => void (this.hasSplashScreen = false) },
    LocalNotifications: { schedule: () => ({ notifications: [] }) },
    PrivacyScreen: {
      enable: () => {
        if (this.system === 'android') this.faults.push('The customer can take no picture of a receipt.');
      },
    },
    PushNotifications: {
      checkPermissions: () => ({ receive: this.#mayNotify ? 'granted' : 'prompt' }),
      requestPermissions: () => ({ receive: (this.#mayNotify = true) && 'granted' }),
      register: () => {
        this.#isRegistered = true;
        if (!this.hasGoogle) return void this.tell('PushNotifications', 'registrationError', { error: noGoogle });
        this.pushToken ??= crypto.randomUUID();
        void this.tell('PushNotifications', 'registration', { value: this.pushToken });
      },
      unregister: () => void (this.pushToken = undefined),
      getDeliveredNotifications: () => {
        this.#needRegistration();
        return { notifications: [...this.#list.values()].map((push) => this.#listed(push)) };
      },
      removeAllDeliveredNotifications: () => {
        this.#needRegistration();
        this.#list.clear();
      },
    },
  };

  /** The first call asks him whether the app may know where he is, and he needs a moment to answer. */
  async #locate(): Promise<object> {
    if (this.#mayLocate === 'asks' && this.system === 'android')
      this.faults.push('Android confuses the answers to two calls that want to know where he is.');
    if (!this.#mayLocate) {
      this.#mayLocate = 'asks';
      await wait(500);
      this.#mayLocate = true;
    }
    return { timestamp: 0, coords: { latitude: 55.7571, longitude: 37.631, accuracy: 5 } };
  }

  #needRegistration(): void {
    if (this.system === 'ios' && !this.#isRegistered)
      refuse('event capacitorDidRegisterForRemoteNotifications not called.');
  }

  /** In its list Android has the texts, and the tag that the bank has given the push: its `event_id`. */
  #listed(push: Push): object {
    const { title, body, event_id: tag } = push;
    if (this.system === 'ios') return this.#notification(push);
    return { id: 0, tag, title, body, groupSummary: false, data: { 'android.title': title, 'android.text': body } };
  }

  #keysOf(prefix: string): string[] {
    // It reads the values, too, and not only those below the prefix.
    if (this.system === 'ios' && this.#underFinger.size)
      this.faults.push('This iPhone asks for a finger, only to list the keys.');
    return this.store.keys().filter((key) => key.startsWith(prefix));
  }

  /** He lays his finger on the sensor, or looks at the phone. */
  #recognise({ reason, title, maxAttempts = 1 }: { reason?: string; title?: string; maxAttempts?: number }): void {
    const text = (this.system === 'ios' ? reason : title) ?? '';
    if (!/[а-я]/i.test(text)) this.faults.push(`The biometric prompt says "${text}".`);
    this.prompts.push(text);
    const touches = this.failedTouches;
    this.failedTouches = 0;
    if (this.system === 'android' && touches >= maxAttempts) refuse('Too many failed attempts', '4');
    if (this.locksAtPrompt) {
      this.locksAtPrompt = this.#isActive = false;
      refuse('User canceled biometric authentication', '16');
    }
    if (!this.passes) refuse('Authentication failed.', '10');
  }

  #address({ path, directory }: { path: string; directory?: string }): string {
    return path.startsWith('file:') ? path : `file:///data/${directory ?? 'files'}/${encodeURIComponent(path)}`;
  }
}
