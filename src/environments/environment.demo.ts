import { common } from './environment.common';
import type { Environment, Sources } from './environment.types';

export const environment: Environment = {
  ...common,
  // A frame tells only addresses of the app's own origin.
  cardToCardReturnUrl: `${location.origin}/api/public/card-to-card/return`,
  mapScriptUrl: `${location.origin}/widget/map.js`,
  production: false,
  prodMode: false,
  playPhone: () => import('@app/platform/phone').then(({ playPhone }) => playPhone()),
};

/** The demo bank plays them all. */
export const sources: Sources = { content: [], chat: [], map: {} };
