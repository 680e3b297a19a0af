/** What a build decides once and for all. */
export interface Environment {
  /** Off: conveniences for testers, and `window.phone`. */
  readonly production: boolean;
  /** On: the API address is fixed and the secure store is used even without a native bridge. */
  readonly prodMode: boolean;
  /** On: the sign-in pages show a switch for certificate pinning. */
  readonly sslPinningToggle: boolean;
  readonly API_URL: string;
  readonly CMS_URL: string;
  readonly appVersion: string;
}
