import { nativeApp } from './bank.config.ts';

export default {
  appId: nativeApp.appId,
  appName: nativeApp.appName,
  webDir: 'dist/production',
  plugins: {
    SplashScreen: { launchAutoHide: false },
    PinnedHttp: { certificates: nativeApp.certificates, androidRefusedProtocols: 'SSLv3,TLSv1' },
    Geolocation: { gpsRequired: true },
    DeepLinks: nativeApp.deepLinks,
    Permissions: {
      photoLibrary: 'This app requires photo library access to function properly.',
      location: 'This app requires access to your location for navigation purposes',
      faceId: ' ',
      contacts: ' ',
    },
  },
};
