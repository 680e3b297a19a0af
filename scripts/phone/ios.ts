import { cpSync, rmSync } from 'node:fs';
import type { MobileProject } from '@trapezedev/project';
import { addresses, nativeApp } from '../../bank.config.ts';
import { change } from './change.ts';

const app = 'ios/App/App';

/** What an iPhone shows when it asks the customer for a permission. */
const usage = {
  NSCameraUsageDescription: 'Чтобы сканировать QR-коды, делать фото профиля и снимать документы для писем и справок.',
  NSMicrophoneUsageDescription: 'Чтобы снимать со звуком видео, которое вы прикладываете к письму.',
  NSPhotoLibraryUsageDescription: 'Чтобы выбрать фото профиля и файлы для банка.',
  NSPhotoLibraryAddUsageDescription: 'Чтобы сохранять изображения в галерею.',
  NSLocationWhenInUseUsageDescription: 'Чтобы показать ближайшие отделения и банкоматы и проложить маршрут.',
  // Nobody asks for it, but Apple wants it wherever a library could.
  NSLocationAlwaysAndWhenInUseUsageDescription: 'Чтобы показать ближайшие отделения и банкоматы и проложить маршрут.',
  NSContactsUsageDescription: 'Чтобы выбрать получателя перевода из контактов.',
  NSFaceIDUsageDescription: 'Чтобы входить в приложение без кода доступа.',
};

/** The other apps that the app asks for before it opens them. */
const askedFor = ['yandexnavi', 'yandexmaps', 'maps'];

/** A push that starts the app may be handed over before Capacitor, which takes them from then on, has made the page's view. */
const pushHooks = `
    func userNotificationCenter(
        _ center: UNUserNotificationCenter,
        didReceive response: UNNotificationResponse,
        withCompletionHandler completionHandler: @escaping () -> Void
    ) {
        earlyTap = response
        completionHandler()
    }

    @objc private func handOnEarlyTap() {
        let center = UNUserNotificationCenter.current()
        guard let tap = earlyTap, let capacitor = center.delegate, capacitor !== self else { return }
        earlyTap = nil
        capacitor.userNotificationCenter?(center, didReceive: tap, withCompletionHandler: {})
    }

    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }
`;

const releaseNeedsCertificates = `
if [ "$CONFIGURATION" = Release ] && ! ls "$SRCROOT"/App/www/certificates/*.cer >/dev/null 2>&1; then
  echo 'error: A release needs the certificates of the bank: put them into the folder "${nativeApp.certificates}" and run "npx cap sync".'
  exit 1
fi`;

const scriptPhase = '5BA4C2D01FEDC1A000F3C39B /* Certificates */';

/** The line that names the folder "public" in one of the project's lists, for another file that is packed like it. */
const like = (line: string, id: string, name: string, type: string): string =>
  line.replaceAll('50B271D', id).replaceAll('public', name).replace('= folder', `= ${type}`);

/** The files that only text describes. */
export function prepareIos(): void {
  rmSync(`${app}/Assets.xcassets/Splash.imageset`, { recursive: true });
  cpSync('scripts/phone/files/ios', app, { recursive: true });
  change(
    `${app}/AppDelegate.swift`,
    ['import Capacitor\n', 'import Capacitor\nimport UserNotifications\n'],
    [
      'UIApplicationDelegate {\n',
      'UIApplicationDelegate, UNUserNotificationCenterDelegate {\n    private var earlyTap: UNNotificationResponse?\n\n',
    ],
    [
      /(?= {8}return true\n {4}\}\n)/g,
      `        UNUserNotificationCenter.current().delegate = self
        NotificationCenter.default.addObserver(self, selector: #selector(handOnEarlyTap), name: .capacitorViewDidAppear, object: nil)
`,
    ],
    [/(?<=return true\n {4}\}\n)/g, pushHooks],
  );
  change(
    'ios/App/App.xcodeproj/project.pbxproj',
    [/IPHONEOS_DEPLOYMENT_TARGET = [\d.]+;/g, 'IPHONEOS_DEPLOYMENT_TARGET = 17.0;'],
    ['developmentRegion = en;', 'developmentRegion = ru;'],
    [/(?<=knownRegions = \(\s+)en,/g, 'ru,'],
    [
      /^.*\/\* public( in Resources)? \*\/.*\n/gm,
      (line) =>
        line + like(line, '5BA4C0D', 'www', 'folder') + like(line, '5BA4C1D', 'PrivacyInfo.xcprivacy', 'text.xml'),
    ],
    [/(?<=\/\* Resources \*\/,\n)(?=\s+\);\n\s+buildRules)/g, `\t\t\t\t${scriptPhase},\n`],
    [
      '/* Begin PBXSourcesBuildPhase section */',
      `/* Begin PBXShellScriptBuildPhase section */
		${scriptPhase} = {
			isa = PBXShellScriptBuildPhase;
			alwaysOutOfDate = 1;
			buildActionMask = 2147483647;
			files = (
			);
			name = Certificates;
			runOnlyForDeploymentPostprocessing = 0;
			shellPath = /bin/sh;
			shellScript = ${JSON.stringify(releaseNeedsCertificates)};
		};
/* End PBXShellScriptBuildPhase section */

/* Begin PBXSourcesBuildPhase section */`,
    ],
  );
}

export async function writeIos(ios: NonNullable<MobileProject['ios']>, version: string): Promise<void> {
  const { deepLinks, appleTeam, hasUnknownAuthority, usesNonExemptEncryption } = nativeApp;
  const { hostname } = new URL(addresses.API_URL);
  await ios.setVersion(null, null, version);
  await ios.setBuild(null, null, version);
  // Shut off from undeclared files, the script would not see the certificates.
  ios.setBuildProperty(null, null, 'ENABLE_USER_SCRIPT_SANDBOXING', 'NO');
  if (appleTeam) ios.setBuildProperty(null, null, 'DEVELOPMENT_TEAM', appleTeam);
  await ios.updateInfoPlist(null, null, {
    ...usage,
    CFBundleDevelopmentRegion: 'ru',
    ITSAppUsesNonExemptEncryption: usesNonExemptEncryption,
    CFBundleURLTypes: [{ CFBundleURLName: nativeApp.appId, CFBundleURLSchemes: [deepLinks.scheme] }],
    LSApplicationQueriesSchemes: askedFor,
    // Without it an iPhone refuses what the app has accepted.
    ...(hasUnknownAuthority && {
      NSAppTransportSecurity: { NSExceptionDomains: { [hostname]: { NSExceptionAllowsInsecureHTTPLoads: true } } },
    }),
  });
  await ios.addEntitlements(null, null, {
    'aps-environment': 'development',
    'com.apple.developer.associated-domains': deepLinks.appLinks.map(({ host }) => `applinks:${host}`),
  });
}
