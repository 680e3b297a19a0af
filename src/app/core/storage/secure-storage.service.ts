import { Injectable, inject } from '@angular/core';
import { AlertController } from '../navigation/overlay-controllers';
import { BehaviorSubject, Subject, filter, firstValueFrom } from 'rxjs';
import { isIos, isNativeBridgeAvailable } from '@app/platform/native';
import { nativeStore } from '@app/platform/native-store';
import { deviceNotSecure, secureStore } from '@app/platform/secure-store';
import { environment } from '@env';
import { AppHelper } from '../app/app-helper.service';
import { insist } from '../navigation/overlays';
import { LocalStore } from './local-store.service';
import { NativeStorageFlags, type FoundPin, type PlainStore } from './storage.types';

const storeName = 'veltrane-kelvard-storage';

/** Nothing writes "pass" any more; earlier versions may have left one. */
const sensitiveKeys = ['login', 'pass', 'sysuser', 'usePin', 'clientInfo', 'sessionid', 'p', 'userPic'];

const maxRefusals = 3;
const maxWaits = 4;

/** What the phone keeps about the customer between runs, under its keystore. */
@Injectable({ providedIn: 'root' })
export class SecureStorageService {
  readonly #local = inject(LocalStore);
  readonly #app = inject(AppHelper);
  readonly #alerts = inject(AlertController);

  /** True once the store can be used; nothing reads the sign-in identity before. */
  readonly ready$ = new BehaviorSubject(false);
  /** The screen lock is gone, or what was kept can no longer be read. */
  readonly logOutEvent$ = new Subject<void>();
  /** Runs the start-up again. */
  readonly sStorageReInitEvent$ = new Subject<void>();

  /** Testers' builds keep everything in the local store when they run in a browser. */
  readonly #secure = environment.prodMode || isNativeBridgeAvailable();
  #open = false;
  #refusals = 0;
  #watching = false;
  #starting?: Promise<void>;

  constructor() {
    this.#app.listenAppState();
    this.sStorageReInitEvent$.subscribe(() => void this.init());
  }

  init(): Promise<void> {
    if (!this.#watching) {
      this.#watching = true;
      this.#app.appState$.pipe(filter(({ isActive }) => isActive)).subscribe(() => void this.#checkLock());
    }
    return (this.#starting ??= this.#start().finally(() => (this.#starting = undefined)));
  }

  /**
   * The stored value; the fallback when the key is missing or unreadable;
   * undefined when an empty value was stored on purpose.
   */
  async get<T = string>(key: string, fallback: unknown = ''): Promise<T> {
    try {
      if (this.#secure && this.#open) return this.convertValueFromString(await secureStore.get(key)) as T;
      const value = await this.#local.get(key);
      return (value === undefined ? fallback : (value ?? undefined)) as T;
    } catch {
      return fallback as T;
    }
  }

  /** An empty text under a sensitive key would count as lost data at the next start, so it removes the key. */
  set(key: string, value: unknown): Promise<boolean> {
    if (value === '' && sensitiveKeys.includes(key)) return this.remove(key);
    if (!this.#secure) return succeeds(this.#local.set(key, value));
    return this.#open ? succeeds(secureStore.set(key, this.convertValueToString(value))) : Promise.resolve(false);
  }

  remove(key: string): Promise<boolean> {
    if (!this.#secure) return succeeds(this.#local.remove(key));
    return this.#open ? succeeds(secureStore.remove(key)) : Promise.resolve(false);
  }

  keys(): Promise<string[]> {
    return (this.#secure ? secureStore : this.#local).keys().catch(() => []);
  }

  async getPin(): Promise<FoundPin> {
    const pin = await this.get<string | undefined>('p');
    return pin ? { found: true, pin } : { found: false };
  }

  setPin(pin: string): Promise<boolean> {
    return this.set('p', pin);
  }

  removePin(): Promise<boolean> {
    return this.remove('p');
  }

  /** Forgets the customer in every store; his picture only when asked to. */
  async clearStoragesForLogOut(clearPicture = false): Promise<void> {
    const keep = clearPicture ? [] : ['userPic'];
    await this.clearSensitiveDataFromStorage(nativeStore, keep);
    await this.clearSensitiveDataFromStorage(this.#local, keep);
    if (this.#open) await this.clearSensitiveDataFromStorage(secureStore, keep);
  }

  async clearSensitiveDataFromStorage(store: Pick<PlainStore, 'remove'>, keep: readonly string[] = []): Promise<void> {
    const keys = sensitiveKeys.filter((key) => !keep.includes(key));
    await Promise.allSettled(keys.map((key) => store.remove(key)));
  }

  /** Moves the sensitive keys of a plain store under the keystore. */
  async copyFromStorage(store: PlainStore): Promise<void> {
    for (const key of (await store.keys()).filter((it) => sensitiveKeys.includes(it))) {
      const value = await store.get(key);
      if (value === undefined || value === null || value === 'null' || value === 'undefined') continue;
      if (await this.set(key, value)) await store.remove(key);
    }
  }

  /** The value as text, with its type as a prefix. */
  convertValueToString(value: unknown): string {
    if (typeof value === 'string') return `str_${value}`;
    if (typeof value === 'number' && Number.isFinite(value)) return `num_${value}`;
    if (typeof value === 'boolean') return `bln_${value}`;
    if (typeof value === 'object' && value) return `obj_${JSON.stringify(value)}`;
    return '';
  }

  convertValueFromString(text: string): unknown {
    const value = text.slice(4);
    switch (text.slice(0, 3)) {
      case 'str':
        return value;
      case 'num':
        return Number.parseFloat(value);
      case 'obj':
        return JSON.parse(value);
      case 'bln':
        return value === 'true';
      default:
        return undefined;
    }
  }

  async #start(): Promise<void> {
    try {
      if (this.#secure) await this.#openStore();
      if (!this.ready$.value) this.ready$.next(true);
    } catch (error) {
      console.error(error);
      void this.#insist({
        header: '',
        message: 'Ошибка при инициализации безопасного режима сохранения данных. Работа с приложением невозможна.',
        buttons: [],
      });
    }
  }

  async #openStore(): Promise<void> {
    this.#refusals = Number(await nativeStore.get(NativeStorageFlags.retries).catch(() => 0)) || 0;
    if (this.#refusals >= maxRefusals) {
      await once(NativeStorageFlags.isNativeStorageCleared, async () => {
        await this.clearSensitiveDataFromStorage(nativeStore);
        await this.clearSensitiveDataFromStorage(this.#local);
      });
    }
    await this.#unlock();
    this.#refusals = 0;
    await mark(NativeStorageFlags.retries, 0);
    for (let waits = 0; !(await secureStore.isReady()); waits++) {
      if (waits === maxWaits) throw new Error('The secure store takes no values.');
      await new Promise((resolve) => setTimeout(resolve, 300));
    }
    await once(NativeStorageFlags.isInitialized, () => secureStore.clear());
    this.#open = true;
    await once(NativeStorageFlags.isNativeStorageCopied, async () => {
      await this.copyFromStorage(nativeStore);
      await this.copyFromStorage(this.#local);
    });
    await once(NativeStorageFlags.isUserPicChecked, async () => {
      const picture = await this.#local.get('userPic');
      if (picture && (await this.set('userPic', picture))) await this.#local.remove('userPic');
    });
    await this.#clearLostData();
  }

  /** Opens the store. On a phone without a screen lock the customer is asked to set one first. */
  async #unlock(): Promise<void> {
    for (;;) {
      try {
        return await secureStore.open(storeName);
      } catch (error) {
        if ((error as Error).message !== deviceNotSecure) throw error;
      }
      await this.#askForScreenLock();
    }
  }

  async #askForScreenLock(): Promise<void> {
    const answer = await this.#insist({
      header: 'Внимание',
      message: 'Для использования приложения банка необходимо включить блокировку экрана на вашем устройстве.',
      buttons: [
        { text: 'Нет', role: 'no' },
        { text: 'Да', role: 'yes' },
      ],
    });
    if (answer === 'no') {
      this.#refusals += 1;
      await mark(NativeStorageFlags.retries, this.#refusals);
      // Where an app cannot close itself, the question comes again.
      if (await AppHelper.ExitApp()) await new Promise<never>(() => undefined);
      return;
    }
    const back = isIos() ? firstValueFrom(this.#app.appState$.pipe(filter(({ isActive }) => isActive))) : undefined;
    if (await succeeds(secureStore.openSecuritySettings())) await back;
  }

  /** A sensitive value that can no longer be read makes the rest worthless, too. */
  async #clearLostData(): Promise<boolean> {
    const keys = (await this.keys()).filter((key) => sensitiveKeys.includes(key) && key !== 'userPic');
    const values = await Promise.all(keys.map((key) => this.get(key)));
    const lost = values.includes('');
    if (lost) await secureStore.clear();
    return lost;
  }

  async #checkLock(): Promise<void> {
    if (!this.#open || this.#starting) return;
    try {
      if (!(await secureStore.isDeviceSecure()) || (await this.#clearLostData())) this.logOutEvent$.next();
    } catch (error) {
      console.error(error);
    }
  }

  #insist(options: Parameters<typeof insist>[1]): Promise<string | undefined> {
    return insist(this.#alerts, { ...options, cssClass: 'secure-screen-lock-alert', mode: 'ios' });
  }
}

const succeeds = (work: Promise<unknown>): Promise<boolean> =>
  work.then(
    () => true,
    () => false,
  );

const mark = (key: string, value: unknown): Promise<boolean> => succeeds(nativeStore.set(key, value));

/** Runs the step once for each installation. If its flag can't be read, the step waits for the next start. */
async function once(key: string, step: () => Promise<void>): Promise<void> {
  try {
    if (await nativeStore.get(key)) return;
  } catch {
    return;
  }
  await step();
  await mark(key, true);
}
