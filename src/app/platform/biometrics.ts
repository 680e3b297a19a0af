import { registerPlugin } from '@capacitor/core';
import { appState } from './app-state';
import { isIos, isNativeBridgeAvailable } from './native';

interface Prompt {
  /** iOS. */
  readonly reason: string;
  /** Android. */
  readonly title: string;
  readonly subtitle: string;
  readonly description: string;
  readonly negativeButtonText: string;
  /** Android closes the prompt after so many fingers that it doesn't recognise. */
  readonly maxAttempts: number;
}

/** What is used of @capgo/capacitor-native-biometric. */
interface NativeBiometricPlugin {
  /** `biometryType` 2: a face, on an iPhone. */
  isAvailable(): Promise<{ strongBiometryIsAvailable: boolean; biometryType: number; deviceIsSecure: boolean }>;
  /** On Android 3 stands for every sensor that may guard a key. */
  verifyIdentity(options: Prompt & { allowedBiometryTypes: readonly [3] }): Promise<void>;
  /**
   * With `accessControl` 1 only the fingers or faces that are enrolled now will open the value. Asks for none. Fails on an
   * Android phone that has no such key.
   */
  setData(options: { key: string; value: string; accessControl: 1 }): Promise<void>;
  getSecureData(options: Prompt & { key: string }): Promise<{ value: string }>;
  isDataSaved(options: { key: string }): Promise<{ isSaved: boolean }>;
  deleteData(options: { key: string }): Promise<void>;
}

const standInKey = 'phone.underFinger';
export const biometricsStoredAs = 'phone.biometrics';

/** The biometrics simulated in a browser: none until `phone.biometrics()` switches them on. */
export const biometricsInBrowser = {
  available: false,
  type: 'touch' as 'touch' | 'face',
  /** Whether the customer is recognised. */
  passes: true,
  /** The enrolled fingers or faces have changed since something was kept under them. */
  changed: false,
  /** False: the phone has thrown the key away. */
  hasKey: true,
  /** The keystore refuses its next answer. */
  busy: false,
};

const played = biometricsInBrowser;

/** As long as the tab is open, a restart of the app finds the same fingers and the same key. */
export function changeBiometrics(changes: Partial<typeof played>): void {
  Object.assign(played, changes);
  sessionStorage.setItem(biometricsStoredAs, JSON.stringify(played));
}

async function check(): Promise<void> {
  if (!played.available) throw new Error('no biometrics');
  if (!played.passes) throw new Error('not recognised');
}

const NativeBiometric = registerPlugin<NativeBiometricPlugin>('NativeBiometric', {
  web: {
    isAvailable: async () => ({
      strongBiometryIsAvailable: played.available,
      biometryType: played.type === 'face' ? 2 : 1,
      deviceIsSecure: true,
    }),
    verifyIdentity: check,
    setData: async ({ value }: { value: string }) => {
      localStorage.setItem(standInKey, value);
      changeBiometrics({ changed: false, hasKey: true });
    },
    getSecureData: async () => {
      if (played.busy) {
        played.busy = false;
        throw new Error('Biometric crypto object unavailable');
      }
      if (played.changed || !played.hasKey) localStorage.removeItem(standInKey);
      const value = localStorage.getItem(standInKey);
      if (value === null) throw new Error('nothing kept');
      await check();
      return { value };
    },
    isDataSaved: async () => ({ isSaved: localStorage.getItem(standInKey) !== null }),
    deleteData: async () => localStorage.removeItem(standInKey),
  } satisfies NativeBiometricPlugin,
});

const key = 'pin';

/** An iPhone whose app isn't active would say that there is no PIN. */
const tellsOfPin = async (): Promise<boolean> => !isIos() || appState.isActive();

const hasPin = async (): Promise<boolean> => (await NativeBiometric.isDataSaved({ key })).isSaved;

const prompt = (reason: string): Prompt => ({
  reason,
  title: 'Вход по биометрическим данным',
  subtitle: 'Подтвердите биометрические данные',
  description: 'Выполните аутентификацию',
  negativeButtonText: 'Отмена',
  maxAttempts: 5,
});

/** Whether the phone has a key for a PIN: one that dies when other fingers are enrolled. */
async function hasKeys(): Promise<boolean> {
  if (!isNativeBridgeAvailable() || isIos() || (await hasPin())) return true;
  const trial = { key: 'trial', value: '', accessControl: 1 } as const;
  try {
    await NativeBiometric.setData(trial).catch(async () => {
      // Up to Android 11 a key that went with the screen lock keeps its name, and no other can take its place.
      await NativeBiometric.deleteData(trial);
      await NativeBiometric.setData(trial);
    });
    return true;
  } catch {
    return false;
  }
}

/** So Android answers when the key has gone, and also when its keystore is only busy. */
const isUnavailable = (error: unknown): boolean =>
  !!(error as { message?: string }).message?.includes('crypto object unavailable');

/**
 * What a finger or a face has opened. "refused": not recognised, or given up; "changed": others have been enrolled since,
 * or their key has gone; "missing": no PIN is kept.
 */
export type PinByFinger =
  | { readonly pin: string; readonly failed?: undefined }
  | { readonly pin?: undefined; readonly failed: 'refused' | 'changed' | 'missing' };

/** Keeps the PIN where only the customer's finger or face opens it: no script in the page can read it without him. */
export const biometrics = {
  /** Undefined where no PIN can be kept: no sensor that the phone trusts, nothing enrolled, or no key for it. */
  async type(): Promise<'touch' | 'face' | 'biometric' | undefined> {
    const { strongBiometryIsAvailable, biometryType } = await NativeBiometric.isAvailable();
    if (!strongBiometryIsAvailable || !(await hasKeys())) return undefined;
    return !isIos() ? 'biometric' : biometryType === 2 ? 'face' : 'touch';
  },

  /** Whether the phone has a screen lock. */
  isDeviceSecure: async (): Promise<boolean> => (await NativeBiometric.isAvailable()).deviceIsSecure,

  /** Fails when the customer is not recognised, or gives up. */
  verify: (reason: string): Promise<void> =>
    NativeBiometric.verifyIdentity({ ...prompt(reason), allowedBiometryTypes: [3] }),

  /** Accepts whoever is enrolled now, so the customer must have been recognised just before. */
  keep: (pin: string): Promise<void> => NativeBiometric.setData({ key, value: pin, accessControl: 1 }),

  async open(reason: string): Promise<PinByFinger> {
    if (!(await tellsOfPin())) return { failed: 'refused' };
    if (!(await hasPin())) return { failed: 'missing' };
    const read = () => NativeBiometric.getSecureData({ key, ...prompt(reason) });
    try {
      const { value } = await read().catch((error: unknown) => (isUnavailable(error) ? read() : Promise.reject(error)));
      return { pin: value };
    } catch (error) {
      // Only the prompt shows that others have been enrolled: Android then forgets the PIN, an iPhone finds none.
      const isLost = (error as { code?: string }).code === '21' || isUnavailable(error);
      // The customer may have locked the phone in place of an answer.
      return { failed: isLost || ((await tellsOfPin()) && !(await hasPin())) ? 'changed' : 'refused' };
    }
  },

  forget: (): Promise<void> => NativeBiometric.deleteData({ key }),
};
