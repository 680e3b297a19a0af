import { common } from './environment.common';
import type { Environment, Sources } from './environment.types';

export const environment: Environment = {
  ...common,
  production: true,
  prodMode: true,
};

export const sources: Sources = {
  content: [],
  chat: ['https://chat.bank.example'],
  map: {
    'script-src': ["'unsafe-eval'", 'https://api-maps.yandex.ru', 'https://*.maps.yandex.net', 'https://yastatic.net'],
    'style-src': ['blob:'],
    'connect-src': ['https://api-maps.yandex.ru', 'https://*.maps.yandex.net'],
    'frame-src': ['https://api-maps.yandex.ru'],
  },
};
