import { common } from './environment.common';
import type { Environment, Sources } from './environment.types';

export const environment: Environment = {
  ...common,
  // In a browser the provider's page is an iframe, whose address the app can read only on its own origin.
  cardToCardReturnUrl: `${location.origin}/api/public/card-to-card/return`,
  mapScriptUrl: `${location.origin}/widget/map.js`,
  production: false,
  prodMode: false,
  playPhone: () => import('@app/platform/phone').then(({ playPhone }) => playPhone()),
};

/** The demo bank stands in for all these services. */
export const sources: Sources = { content: [], chat: [], map: {} };
