import { addresses } from '../../bank.config';
import { common } from './environment.common';
import type { Environment } from './environment.types';

export const environment: Environment = {
  ...common,
  ...addresses,
  production: true,
  prodMode: true,
};

export { sources } from '../../bank.config';
