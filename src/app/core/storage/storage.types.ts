/** What this phone remembers for itself, whoever signs in. */
export interface LocalSettings {
  enableFingerprint?: boolean;
  enableNotification?: boolean;
  /** The client whose pushes the phone keeps. */
  pushHistoryOwner?: string;
  /** The client who last answered whether he wants pushes here; true: one of an earlier version. */
  firstPushAlert?: string | true;
  /** Of a PIN that an earlier version has registered. */
  pinLength?: number;
  alreadyWasLogged?: boolean;
  guideVisited?: boolean;
  enableBlockedProducts?: boolean;
  firstTimeInTemplatesAnimation?: boolean;
  productAccordionsStates?: Record<string, boolean>;
}

export const LocalStorageKeys = {
  settings: 'settings',
  apiUrl: 'API_URL',
  agreed: 'agreed',
  apiUrlList: 'apiUrlList',
} as const;

export const NativeStorageFlags = {
  retries: 'retries',
  isInitialized: 'isInitialized',
  isNativeStorageCleared: 'isNativeStorageCleared',
  isNativeStorageCopied: 'isNativeStorageCopied',
  isUserPicChecked: 'isUserPicChecked',
} as const;

/** A plain key-value store; values stay what they were. */
export interface PlainStore {
  get(key: string): Promise<unknown>;
  set(key: string, value: unknown): Promise<void>;
  remove(key: string): Promise<void>;
  keys(): Promise<string[]>;
}
