import { common } from './environment.common';
import type { Environment, Sources } from './environment.types';

export const environment: Environment = {
  ...common,
  production: false,
  prodMode: false,
  playPhone: () => import('@app/platform/phone').then(({ playPhone }) => playPhone()),
};

/** The demo bank plays them all. */
export const sources: Sources = { content: [], chat: [], map: {} };
