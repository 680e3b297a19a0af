import { readFileSync } from 'node:fs';
import { nativeApp } from '../../../bank.config.ts';
import type { System } from './scripts.ts';

const read = (path: string): string => readFileSync(path, 'utf8');
const biometrics = (name: string): string =>
  read(`node_modules/@capgo/capacitor-native-biometric/android/src/main/java/ee/forgr/biometric/${name}.java`);

/** What `scripts/phone` mends in the made projects and in the packages' sources, read there. */
export const made = {
  /** An Android app that is started anew drops the link or push that once opened it. */
  dropsOldIntent: (): boolean =>
    read(`android/app/src/main/java/${nativeApp.appId.replaceAll('.', '/')}/MainActivity.java`).includes(
      'FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY',
    ),

  /** Android's prompt for what lies under a finger stays open after a touch that isn't recognised. */
  allowsAttempts: (): boolean =>
    /void getSecureData\((?:(?!@PluginMethod)[^])*"maxAttempts"/.test(biometrics('NativeBiometric')),

  /** Where Android can't make the strict key, one takes its place that opens for later fingers, too. */
  makesLaxKey: (): boolean => biometrics('AsymmetricSecureDataHelper').includes('generateKeyPair(alias, false)'),

  /** In ms: after this an iPhone forgets what was copied with that label. */
  lifetimeOfCopied: (label?: string): number => {
    const source = read('node_modules/@capacitor/clipboard/ios/Sources/ClipboardPlugin/ClipboardPlugin.swift');
    const [, secret, seconds] = /"label"\) == "(\w+)" \{[^}]*timeIntervalSinceNow: (\d+)\)/.exec(source) ?? [];
    return secret && label === secret ? Number(seconds) * 1000 : Infinity;
  },

  /** Android shows in no preview what was copied with that label. */
  hidesCopied: (label?: string): boolean =>
    new RegExp(`"${label}"\\.equals\\(label\\)\\) \\{[^}]*IS_SENSITIVE", true`).test(
      read('node_modules/@capacitor/clipboard/android/src/main/java/com/capacitorjs/plugins/clipboard/Clipboard.java'),
    ),

  /** Whether the project names that app. Of every other an iPhone says that it isn't there. */
  mayAskFor: (scheme: string): boolean =>
    new RegExp(`LSApplicationQueriesSchemes</key>(?:(?!</array>)[^])*<string>${scheme}</string>`).test(
      read('ios/App/App/Info.plist'),
    ),

  /** The pinned client takes a connection that breaks off in its handshake for a refused certificate. */
  mistakesHandshake: (system: System): boolean =>
    system === 'ios'
      ? read('ios/capacitor-cordova-ios-plugins/sources/CordovaPluginAdvancedHttp/CordovaHttpPlugin.m').includes(
          'case -1200:',
        )
      : read(
          'android/capacitor-cordova-android-plugins/src/main/java/com/silkimen/cordovahttp/CordovaHttpBase.java',
        ).includes('cause instanceof SSLException'),
};
