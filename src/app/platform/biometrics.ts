import { registerPlugin } from '@capacitor/core';

export interface SecretDialog {
  readonly title: string;
  readonly subtitle: string;
  readonly description: string;
  readonly cancel: string;
}

interface TouchIdPlugin {
  /** Fails where there is nothing enrolled or no sensor. */
  isAvailable(): Promise<{ type: 'touch' | 'face' }>;
  /** Whether the enrolled fingers or faces changed since the last check. */
  didChange(): Promise<{ value: boolean }>;
  verify(options: { message: string }): Promise<void>;
}

interface BiometricKeyPlugin {
  isAvailable(): Promise<void>;
  /** Keeps a secret under a key that only a biometric check opens and that a new enrolment destroys. */
  register(options: SecretDialog & { secret: string }): Promise<void>;
  exists(): Promise<{ value: boolean }>;
  isValid(): Promise<{ value: boolean }>;
  delete(): Promise<void>;
}

const TouchId = registerPlugin<TouchIdPlugin>('TouchId');
const BiometricKey = registerPlugin<BiometricKeyPlugin>('BiometricKey');

/** Touch ID and Face ID. */
export const touchId = {
  isAvailable: async (): Promise<'touch' | 'face'> => (await TouchId.isAvailable()).type,
  didChange: async (): Promise<boolean> => (await TouchId.didChange()).value,
  verify: (message: string): Promise<void> => TouchId.verify({ message }),
};

/** Android's biometric check. */
export const biometricKey = {
  isAvailable: (): Promise<void> => BiometricKey.isAvailable(),
  register: (secret: string, dialog: SecretDialog): Promise<void> => BiometricKey.register({ secret, ...dialog }),
  exists: async (): Promise<boolean> => (await BiometricKey.exists()).value,
  isValid: async (): Promise<boolean> => (await BiometricKey.isValid()).value,
  delete: (): Promise<void> => BiometricKey.delete(),
};
