/** Everything that a bank sets for its release. The hosts below ".example" are placeholders. */
import type { Addresses, Sources } from './src/environments/environment.types.ts';

export const addresses: Addresses = {
  API_URL: 'https://bank.example/api',
  CMS_URL: 'https://bank.example/cms',
  privacyPolicyUrl: 'https://bank.example/cms/privacy',
  mapScriptUrl: 'https://api-maps.yandex.ru/2.1/?lang=ru_RU',
  linkHosts: {
    sbp: 'sbp.example',
    sbpQr: 'qr.sbp.example',
    sbpSubscription: 'sub.sbp.example',
    governmentQr: 'qr.gov.example',
  },
  cardToCardReturnUrl: 'http://127.0.0.1:8080/p2p/final',
};

/** The other hosts that the page's security policy lets in. */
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

/** What the native projects are made with. */
export const nativeApp = {
  appId: 'example.bank.phone',
  appName: 'Банк',
  /** The folder of the certificates that the API's server is pinned to. */
  certificates: 'certificates',
  /** Whether iPhones don't know the authority of these certificates. The App Store then wants a reason. */
  hasUnknownAuthority: false,
  /** The Apple team that signs the app, ten letters and digits. */
  appleTeam: '',
  /** What the App Store asks at each upload. HTTPS and the phone's own means are exempt. */
  usesNonExemptEncryption: false,
  /** The links that open the app. */
  deepLinks: {
    scheme: 'bank190000000458',
    appLinks: [
      { host: 'bank.example', androidPathPrefix: '/auth/login/me2mepull/accept' },
      { host: 'me2me.sbp.example', androidPathPrefix: '/confirmation' },
    ],
  },
};
