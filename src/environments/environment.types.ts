/** Where the app finds the bank and the services around it. */
export interface Addresses {
  /** The REST back end, without a slash at the end. */
  readonly API_URL: string;
  /** The content service, unless the bank's settings name another. */
  readonly CMS_URL: string;
  readonly privacyPolicyUrl: string;
  readonly mapScriptUrl: string;
  /** By the host an incoming link tells what it is about. */
  readonly linkHosts: Readonly<Record<'sbp' | 'sbpQr' | 'sbpSubscription' | 'governmentQr', string>>;
  /**
   * Where the page of the card-to-card provider sends the customer back to. No server is needed there: the app
   * intercepts the address.
   */
  readonly cardToCardReturnUrl: string;
}

/** What a build decides once and for all. */
export interface Environment extends Addresses {
  /** Off: conveniences for testers. */
  readonly production: boolean;
  /** On: the API address is fixed and the secure store is used even without a native bridge. */
  readonly prodMode: boolean;
  /** On: the sign-in pages show a switch for certificate pinning. */
  readonly sslPinningToggle: boolean;
  /** The version in `package.json`. */
  readonly appVersion: string;
  /** Stands in where a phone tells no id of its own. */
  readonly fallbackDeviceId: string;
  /** Four digits that the PIN page types by itself, for testers with one device; empty: the customer types. */
  readonly testPin: string;
  /** Sets up `window.phone`. Absent in production builds, and with it everything it needs. */
  readonly playPhone?: () => Promise<void>;
}

/**
 * Whom the page may load from and talk to, beside the addresses of the environment. The build writes the page's policy
 * from it; the app itself doesn't read it.
 */
export interface Sources {
  /** Hosts that the content service may have: the bank names it at run time. */
  readonly content: readonly string[];
  /** Hosts that the chat may have, with its messages and files. */
  readonly chat: readonly string[];
  /** What the map service documents for its script, by directive. */
  readonly map: Readonly<Partial<Record<'script-src' | 'style-src' | 'connect-src' | 'frame-src', readonly string[]>>>;
}
