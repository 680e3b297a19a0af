import type { Environment } from './environment.types';

export const environment: Environment = {
  production: false,
  prodMode: false,
  sslPinningToggle: false,
  API_URL: `${location.origin}/api`,
  CMS_URL: `${location.origin}/cms`,
  appVersion: '4.0.312',
};
