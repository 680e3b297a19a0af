import { version } from '../../package.json';
import type { Environment } from './environment.types';

/** The same in every build. What a bank sets stands in `bank.config.ts`. */
export const common = {
  appVersion: version,
  sslPinningToggle: false,
  fallbackDeviceId: '7d3b1c52-40a6-4c0e-9f1d-5a2e8b6c9034',
  testPin: '',
} satisfies Partial<Environment>;
