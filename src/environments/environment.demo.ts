import { common } from './environment.common';
import type { Environment } from './environment.types';

export const environment: Environment = {
  ...common,
  production: false,
  prodMode: false,
  playPhone: () => import('@app/platform/phone').then(({ playPhone }) => playPhone()),
};
