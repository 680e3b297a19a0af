import { existsSync, readFileSync } from 'node:fs';
import type { CapacitorConfig } from '@capacitor/cli';
import { nativeApp } from './bank.config.ts';

/** The bank's keys for pushes on Android. Without them the plug-in would crash the app, so it is left out. */
export const hasFirebase = existsSync('google-services.json');
const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8')) as { dependencies: object };
const plugins = Object.keys(dependencies).filter((name) => /capacitor|cordova/.test(name));
/** Android itself keeps the app's picture out of the list of open apps. The plug-in would forbid every screenshot. */
const notOnAndroid = ['@capacitor/privacy-screen', ...(hasFirebase ? [] : ['@capacitor/push-notifications'])];

export default {
  appId: nativeApp.appId,
  appName: nativeApp.appName,
  webDir: 'dist/production',
  // The oldest web view that the build is made for. On an older one Android shows this page instead.
  android: {
    minWebViewVersion: 119,
    // Huawei counts its own: in 15 is Chromium 114, which has all that the app needs.
    minHuaweiWebViewVersion: 15,
    // No service worker gets its script: one that a script has left behind would go on answering for the pages.
    resolveServiceWorkerRequests: false,
    includePlugins: plugins.filter((name) => !notOnAndroid.includes(name)),
  },
  server: { errorPath: 'outdated.html' },
  cordova: {
    preferences: {
      AndroidBlacklistSecureSocketProtocols: 'SSLv3,TLSv1,TLSv1.1',
      // Every start shows the pages of the release, also when a script has named others to start from.
      DisableDeploy: 'true',
    },
  },
  plugins: {
    // On Android it would add the web view's cookies to those that the pinned client sends.
    CapacitorCookies: { disabled: true },
    SplashScreen: { launchAutoHide: false },
    // The app is light, also on a dark phone, and lies under the bars.
    SystemBars: { style: 'LIGHT', initialViewportFitValueHint: 'cover' },
    // The page is dark at its top. An iPhone comes back to this whenever a window of the phone has closed.
    StatusBar: { style: 'DARK' },
    PushNotifications: { presentationOptions: ['badge', 'sound', 'banner', 'list'] },
    LocalNotifications: { smallIcon: 'ic_notification' },
  },
} satisfies CapacitorConfig;
