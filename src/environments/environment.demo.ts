import { common } from './environment.common';
import type { Environment, Sources } from './environment.types';

/** The demo bank plays every service, at the page's own origin. */
export const environment: Environment = {
  ...common,
  API_URL: `${location.origin}/api`,
  CMS_URL: `${location.origin}/cms`,
  privacyPolicyUrl: `${location.origin}/cms/page/Политика конфиденциальности`,
  mapScriptUrl: `${location.origin}/widget/map.js`,
  linkHosts: {
    sbp: 'sbp.example',
    sbpQr: 'qr.sbp.example',
    sbpSubscription: 'sub.sbp.example',
    governmentQr: 'qr.gov.example',
  },
  // In a browser the provider's page is an iframe, whose address the app can read only on its own origin.
  cardToCardReturnUrl: `${location.origin}/api/public/card-to-card/return`,
  production: false,
  prodMode: false,
  playPhone: () => import('@app/platform/phone').then(({ playPhone }) => playPhone()),
};

export const sources: Sources = { content: [], chat: [], map: {} };
