import type { Environment } from './environment.types';

/** The same in every build. */
export const common = {
  sslPinningToggle: false,
  API_URL: `${location.origin}/api`,
  CMS_URL: `${location.origin}/cms`,
  appVersion: '4.0.312',
  privacyPolicyUrl: `${location.origin}/cms/privacy`,
  mapScriptUrl: 'https://api-maps.yandex.ru/2.1/?lang=ru_RU',
  linkHosts: {
    sbp: 'sbp.example',
    sbpQr: 'qr.sbp.example',
    sbpSubscription: 'sub.sbp.example',
    governmentQr: 'qr.gov.example',
  },
  cardToCardReturnUrl: 'http://127.0.0.1:8080/p2p/final',
  fallbackDeviceId: '7d3b1c52-40a6-4c0e-9f1d-5a2e8b6c9034',
  biometricSecret: 'kelvardo',
  testPin: '',
} satisfies Partial<Environment>;
