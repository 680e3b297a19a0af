import { registerPlugin } from '@capacitor/core';

export interface SecretDialog {
  readonly title: string;
  readonly subtitle: string;
  readonly description: string;
  readonly cancel: string;
}

interface TouchIdPlugin {
  /** Fails where there is no sensor or nothing enrolled. */
  isAvailable(): Promise<{ type: 'touch' | 'face' }>;
  didChange(): Promise<{ value: boolean }>;
  verify(options: { message: string }): Promise<void>;
}

interface BiometricKeyPlugin {
  isAvailable(): Promise<void>;
  register(options: SecretDialog & { secret: string }): Promise<void>;
  exists(): Promise<{ value: boolean }>;
  isValid(): Promise<{ value: boolean }>;
  delete(): Promise<void>;
}

export const biometricsStoredAs = 'phone.biometrics';

/** The biometrics simulated in a browser: none until `phone.biometrics()` switches them on. */
export const biometricsInBrowser = {
  available: false,
  type: 'touch' as 'touch' | 'face',
  /** Whether the customer is recognised. */
  passes: true,
  /** The enrolled fingers or faces have changed since the last check. */
  changed: false,
  hasKey: false,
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
  changeBiometrics({ changed: false });
}

async function isAvailable(): Promise<{ type: 'touch' | 'face' }> {
  if (!played.available) throw new Error('no biometrics');
  return { type: played.type };
}

const TouchId = registerPlugin<TouchIdPlugin>('TouchId', {
  web: {
    isAvailable,
    didChange: () => Promise.resolve({ value: played.changed }),
    verify: check,
  },
});

const BiometricKey = registerPlugin<BiometricKeyPlugin>('BiometricKey', {
  web: {
    isAvailable,
    register: async () => {
      await check();
      changeBiometrics({ hasKey: true });
    },
    exists: () => Promise.resolve({ value: played.hasKey }),
    isValid: () => Promise.resolve({ value: !played.changed }),
    delete: async () => {
      changeBiometrics({ hasKey: false });
    },
  },
});

/** Touch ID and Face ID. */
export const touchId = {
  isAvailable: async (): Promise<'touch' | 'face'> => (await TouchId.isAvailable()).type,
  /** Whether the enrolled fingers or faces changed since the last check. */
  didChange: async (): Promise<boolean> => (await TouchId.didChange()).value,
  verify: (message: string): Promise<void> => TouchId.verify({ message }),
};

/** Android's biometric check. */
export const biometricKey = {
  isAvailable: async (): Promise<void> => void (await BiometricKey.isAvailable()),
  /** Keeps a secret under a key that only a biometric check opens and that a new enrolment destroys. */
  register: (secret: string, dialog: SecretDialog): Promise<void> => BiometricKey.register({ secret, ...dialog }),
  exists: async (): Promise<boolean> => (await BiometricKey.exists()).value,
  isValid: async (): Promise<boolean> => (await BiometricKey.isValid()).value,
  delete: (): Promise<void> => BiometricKey.delete(),
};
