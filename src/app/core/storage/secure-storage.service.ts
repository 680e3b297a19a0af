import { Injectable, inject } from '@angular/core';
import { AlertController } from '../navigation/overlay-controllers';
import { BehaviorSubject, Subject, filter, firstValueFrom } from 'rxjs';
import { appState } from '@app/platform/app-state';
import { biometrics } from '@app/platform/biometrics';
import { isIos, isNativeBridgeAvailable } from '@app/platform/native';
import { nativeStore } from '@app/platform/native-store';
import { deviceNotSecure, secureStore } from '@app/platform/secure-store';
import { environment } from '@env';
import type { ApiErrorBody } from '../api/api.types';
import { AppHelper } from '../app/app-helper.service';
import { insist } from '../navigation/overlays';
import { LocalStore } from './local-store.service';
import { LocalStorageKeys, NativeStorageFlags, type PlainStore } from './storage.types';

const storeName = 'veltrane-kelvard-storage';

/** What belongs to the registered PIN. */
const pinKeys = ['pinDeviceId', 'pinLength', 'pinIsChanging'];

/** Nothing writes "pass" and "p" any more: earlier versions kept the password and the PIN there. */
const sensitiveKeys = ['login', 'pass', 'sysuser', 'usePin', 'clientInfo', 'sessionid', 'p', 'userPic', ...pinKeys];

/** A keystore may be busy, or shut for a moment: only so many failures in a row count. */
const maxFailures = 3;

const storeTimeoutMs = 3000;
const noAnswer = new Error('The secure store gives no answer.');

const maxRefusals = 3;
const maxWaits = 4;

interface Entry {
  readonly value: unknown;
}

/** What the phone keeps about the customer between runs, under its keystore. */
@Injectable({ providedIn: 'root' })
export class SecureStorageService {
  readonly #local = inject(LocalStore);
  readonly #app = inject(AppHelper);
  readonly #alertController = inject(AlertController);

  /** True once the store can be used; nothing reads the sign-in identity before. */
  readonly ready$ = new BehaviorSubject(false);
  /** The screen lock is gone, or what was kept can no longer be read. */
  readonly logOutEvent$ = new Subject<void>();
  /** Runs the start-up again. */
  readonly sStorageReInitEvent$ = new Subject<void>();

  /** Testers' builds keep everything in the local store when they run in a browser. */
  readonly #secure = environment.prodMode || isNativeBridgeAvailable();
  #open = false;
  #knowsCustomer = false;
  #refusals = 0;
  #watching = false;
  #checking = false;
  #starting?: Promise<void>;
  /** The last change of each key. An earlier one that has failed is not tried again after it. */
  readonly #changes = new Map<string, unknown>();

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
    const entry = await (this.#secure && !this.#open ? this.#readLocal(key) : this.#read(key)).catch(() => undefined);
    return (entry ? entry.value : fallback) as T;
  }

  /**
   * The stored value, undefined when there is none. Fails when nobody can tell, so that no other value takes its place.
   * With `ifLost`, that is given for a value which the phone has lost: again and again, seconds apart, it can't be read,
   * though the login can.
   */
  async getForSure<T = string>(key: string, ifLost?: T): Promise<T | undefined> {
    let entry: Entry | undefined;
    const read = async (): Promise<boolean> => {
      try {
        entry = await this.#read(key);
        return true;
      } catch (error) {
        if (ifLost === undefined || error === noAnswer || !(await succeeds(this.#read('login')))) throw error;
        return false;
      }
    };
    const isThere = await this.#holds(read).catch((error: unknown) => {
      console.debug(error);
      throw {
        errorText: 'Не удалось прочитать данные, сохранённые на телефоне. Попробуйте ещё раз.',
      } satisfies ApiErrorBody;
    });
    return isThere ? (entry?.value as T | undefined) : ifLost;
  }

  /**
   * True once it is written. False after several failures: the value is not kept, and on an iPhone the one before it may
   * be gone, too. An empty value under a sensitive key could count as lost data at the next start, so it removes the key.
   */
  async set(key: string, value: unknown): Promise<boolean> {
    if ((value ?? '') === '' && sensitiveKeys.includes(key)) return this.remove(key);
    if (!this.#secure) return succeeds(this.#local.set(key, value));
    const written = await this.#change(key, () => secureStore.set(key, this.convertValueToString(value)));
    if (written && key === 'login') this.#knowsCustomer = true;
    return written;
  }

  /** False after several failures: the value may still be there. */
  remove(key: string): Promise<boolean> {
    if (key === 'login') this.#knowsCustomer = false;
    if (!this.#secure) return succeeds(this.#local.remove(key));
    return this.#change(key, () => secureStore.remove(key));
  }

  /** @spare */
  keys(): Promise<string[]> {
    return (this.#secure ? secureStore : this.#local).keys().catch(() => []);
  }

  /** Forgets the customer in every store; his picture only when asked to. */
  async clearStoragesForLogOut(clearPicture = false): Promise<void> {
    const keep = clearPicture ? [] : ['userPic'];
    await this.clearSensitiveDataFromStorage(nativeStore, keep);
    await this.clearSensitiveDataFromStorage(this.#local, keep);
    if (this.#open) await this.clearSensitiveDataFromStorage(this, keep);
  }

  async clearSensitiveDataFromStorage(
    store: { remove(key: string): Promise<unknown> },
    keep: readonly string[] = [],
  ): Promise<void> {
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
      await pause(300);
    }
    await this.#emptyOnce();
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
    this.#knowsCustomer = await this.#findCustomer();
  }

  async #findCustomer(): Promise<boolean> {
    if (await this.get('login')) return true;
    if (!isIos()) return false;
    // Put away since the store was opened, the phone has shut its keychain.
    await appState.becomesActive();
    return !!(await this.get('login'));
  }

  /**
   * On iPhones the store outlives the app: a new installation begins with an empty one. The flag is written first, for
   * without it the next start would delete what the customer keeps by then.
   */
  async #emptyOnce(): Promise<void> {
    const { isInitialized } = NativeStorageFlags;
    if (await nativeStore.get(isInitialized).catch(() => true)) return;
    await nativeStore.set(isInitialized, true);
    // An iPhone may hide the flag from an app that it has started before its first unlock. Who has agreed to the bank's
    // policy isn't new on this installation.
    if (await this.#local.get(LocalStorageKeys.agreed)) return;
    try {
      await secureStore.clear();
    } catch (error) {
      await mark(isInitialized, false);
      throw error;
    }
  }

  /**
   * Opens the store. On a phone without a screen lock the customer is asked to set one first. Silence is no failure here:
   * an iPhone answers only once the app is in view.
   */
  async #unlock(): Promise<void> {
    for (let failures = 0; ;) {
      try {
        return await secureStore.open(storeName);
      } catch (error) {
        if ((error as Error).message === deviceNotSecure) await this.#askForScreenLock();
        else if (++failures === maxFailures) throw error;
        else await pause(200);
      }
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

  /** A sensitive value that can no longer be read makes the others worthless, too. What belongs to no registration stays. */
  async #clearLostData(): Promise<boolean> {
    if (await this.#holds(() => this.#isReadable())) return false;
    await Promise.allSettled([biometrics.forget(), this.clearSensitiveDataFromStorage(this)]);
    return true;
  }

  /** False only when the check fails three times in a row, seconds apart: the customer may lose his registration by it. */
  async #holds(check: () => Promise<boolean>): Promise<boolean> {
    for (let failures = 0; !(await check());) {
      if (++failures === maxFailures) return false;
      await pause(2000);
      // Out of view a phone may keep its store shut, and an iPhone until the app is active.
      await appState.becomesActive();
    }
    return true;
  }

  async #isReadable(): Promise<boolean> {
    const keys = sensitiveKeys.filter((key) => key !== 'userPic');
    try {
      await inTime(Promise.all(keys.map((key) => this.#readOnce(key))));
      return true;
    } catch (error) {
      // Silence is no sign of a loss.
      return error === noAnswer;
    }
  }

  async #change(key: string, change: () => Promise<void>): Promise<boolean> {
    if (!this.#open) return false;
    this.#changes.set(key, change);
    return succeeds(
      persist(async () => {
        if (this.#changes.get(key) !== change) throw new Error(`"${key}" has been changed since.`);
        await change();
      }),
    );
  }

  #read(key: string): Promise<Entry | undefined> {
    return persist(() => this.#readOnce(key));
  }

  /** Absent when there is no such key. */
  async #readOnce(key: string): Promise<Entry | undefined> {
    if (!this.#secure) return this.#readLocal(key);
    if (!this.#open) throw new Error('The secure store is not open yet.');
    const text = (await secureStore.get(key)) ?? (await this.#readAgain(key));
    if (text === null) return undefined;
    const value = this.convertValueFromString(text);
    if (value === '' && sensitiveKeys.includes(key)) throw new Error(`"${key}" is empty, which nobody has stored.`);
    return { value };
  }

  /** A keychain that is shut, or was emptied with the screen lock, also says null: then the login is missing, too. */
  async #readAgain(key: string): Promise<string | null> {
    if (!this.#knowsCustomer) return null;
    const name = (await secureStore.get('login')) ?? (await secureStore.get('sysuser'));
    if (name === null && this.#knowsCustomer) throw new Error('The secure store does not find the customer.');
    return secureStore.get(key);
  }

  async #readLocal(key: string): Promise<Entry | undefined> {
    const value = await this.#local.get(key);
    return value === undefined ? undefined : { value: value ?? undefined };
  }

  async #checkLock(): Promise<void> {
    if (!this.#open || this.#starting || this.#checking) return;
    this.#checking = true;
    try {
      const isSecure = await this.#holds(() => secureStore.isDeviceSecure());
      if (!isSecure || (await this.#clearLostData())) this.logOutEvent$.next();
    } catch (error) {
      console.debug('The phone did not tell whether it has a lock', error);
    } finally {
      this.#checking = false;
    }
  }

  #insist(options: Parameters<typeof insist>[1]): Promise<string | undefined> {
    return insist(this.#alertController, { ...options, cssClass: 'secure-screen-lock-alert', mode: 'ios' });
  }
}

const succeeds = (work: Promise<unknown>): Promise<boolean> =>
  work.then(
    () => true,
    () => false,
  );

const pause = (ms: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, ms));

const inTime = <T>(answer: Promise<T>): Promise<T> =>
  Promise.race([
    answer,
    pause(storeTimeoutMs).then(() => {
      throw noAnswer;
    }),
  ]);

/** Calls again after a failure or a silence. The first answer counts, also a late one. */
async function persist<T>(call: () => Promise<T>): Promise<T> {
  const calls: Promise<T>[] = [];
  for (;;) {
    calls.push(call());
    try {
      return await inTime(Promise.any(calls));
    } catch (error) {
      if (calls.length === maxFailures) throw error;
      await pause(200);
      // An iPhone's keychain may be shut until the app is active. While a store is silent, no other plug-in answers, either.
      if (isIos() && error !== noAnswer) await appState.becomesActive();
    }
  }
}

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
