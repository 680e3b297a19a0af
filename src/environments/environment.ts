import { common } from './environment.common';
import type { Environment } from './environment.types';

export const environment: Environment = {
  ...common,
  production: true,
  prodMode: true,
};
