import { appendFileSync, copyFileSync, cpSync, readdirSync, rmSync } from 'node:fs';
import type { MobileProject } from '@trapezedev/project';
import { nativeApp } from '../../bank.config.ts';
import { hasFirebase } from '../../capacitor.config.ts';
import { change } from './change.ts';

const main = 'android/app/src/main';

/** The Android that the app is made to behave for. What has to change before the next one stands in docs/phone.md. */
const targetSdk = 36;

/** Who lacks one of them can use the rest of the app, even if a package calls it a must. */
const optional = ['camera', 'camera.autofocus', 'location', 'location.gps']
  .map(
    (name) => `
  <uses-feature android:name="android.hardware.${name}" android:required="false" tools:replace="android:required" />`,
  )
  .join('');

/** Nothing sets an exact alarm. Fingers are asked for by a library that leaves its permission to the app. */
const permissions = `
  <uses-permission android:name="android.permission.CAMERA" />
  <uses-permission android:name="android.permission.READ_CONTACTS" />
  <uses-permission android:name="android.permission.ACCESS_COARSE_LOCATION" />
  <uses-permission android:name="android.permission.ACCESS_FINE_LOCATION" />
  <uses-permission android:name="android.permission.USE_BIOMETRIC" />
  <uses-permission android:name="android.permission.HIDE_OVERLAY_WINDOWS" />
  <uses-permission android:name="android.permission.SCHEDULE_EXACT_ALARM" tools:node="remove" />${optional}`;

const link = (data: string, verify = ''): string => `
  <intent-filter ${verify}>
    <action android:name="android.intent.action.VIEW" />
    <category android:name="android.intent.category.DEFAULT" />
    <category android:name="android.intent.category.BROWSABLE" />
    <data ${data} />
  </intent-filter>`;

/** Google Play wants a whole number that grows with every version: 4.0.312 gives 4000312. */
export function versionCode(version: string): number {
  const [major, minor, patch] = version.split('.').map(Number);
  return major * 1_000_000 + minor * 10_000 + patch;
}

/** The files that only text describes. */
export function prepareAndroid(version: string): void {
  for (const folder of readdirSync(`${main}/res`).filter((name) => /^(drawable|mipmap)/.test(name)))
    rmSync(`${main}/res/${folder}`, { recursive: true });
  cpSync('scripts/phone/files/android', main, { recursive: true });

  change(
    `${main}/java/${nativeApp.appId.replaceAll('.', '/')}/MainActivity.java`,
    [
      'import android.os.Bundle;',
      'import android.content.Intent;\nimport android.os.Build;\nimport android.os.Bundle;\nimport android.view.View;\nimport android.view.WindowManager;',
    ],
    [
      'super.onCreate(savedInstanceState);',
      `// Android starts an app that it has ended with its first intent again: that link or push has been dealt with.
        boolean isRestart = (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
        if (isRestart || savedInstanceState != null) setIntent(new Intent(Intent.ACTION_MAIN));
        super.onCreate(savedInstanceState);`,
    ],
    [
      'EdgeToEdge.enable(this);',
      `EdgeToEdge.enable(this);
        // No picture in the list of open apps. Before Android 13 that takes the customer's own screenshots away, too.
        if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.TIRAMISU) setRecentsScreenshotEnabled(false);
        else getWindow().addFlags(WindowManager.LayoutParams.FLAG_SECURE);
        // No other app covers what the customer taps on.
        if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.S) getWindow().setHideOverlayWindows(true);
        // Whoever has talked him into sharing his screen doesn't see the app. He may still take pictures of it.
        if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.VANILLA_ICE_CREAM)
            getWindow().getDecorView().setContentSensitivity(View.CONTENT_SENSITIVITY_SENSITIVE);`,
    ],
    [
      /(?<=\n {4}\}\n)(?=\}\s*$)/g,
      `
    /** Runs at a cold start, too. A link in a web page may pose as a push, which has no address. */
    @Override
    protected void onNewIntent(Intent intent) {
        if (intent.getData() != null) intent.replaceExtras((Bundle) null);
        super.onNewIntent(intent);
    }
`,
    ],
  );
  change(`${main}/AndroidManifest.xml`, ['<manifest ', '<manifest xmlns:tools="http://schemas.android.com/tools" ']);
  // The viewer is shown files of both folders that the app writes into.
  change(`${main}/res/xml/file_paths.xml`, ['</paths>', '    <files-path name="my_files" path="." />\n</paths>']);
  change('android/variables.gradle', ['ext {', "ext {\n    PLAY_SERVICES_VERSION = '18.2.0'"]);
  change(
    'android/app/build.gradle',
    // Compiled with a newer one, the app would aim at that, too.
    ['versionCode 1', `targetSdk = ${targetSdk}\n        versionCode ${versionCode(version)}`],
    ['versionName "1.0"', `versionName "${version}"`],
  );
  appendFileSync('android/app/build.gradle', releaseNeedsCertificates);
  appendFileSync('android/app/proguard-rules.pro', keptPlugins);
  if (hasFirebase) copyFileSync('google-services.json', 'android/app/google-services.json');
}

export function writeAndroid(android: NonNullable<MobileProject['android']>): void {
  const manifest = android.getAndroidManifest();
  manifest.setAttrs('manifest/application', {
    'android:allowBackup': 'false',
    'android:dataExtractionRules': '@xml/data_extraction_rules',
    // A large file passes through the app as a text, several times over.
    'android:largeHeap': 'true',
    'android:networkSecurityConfig': '@xml/network_security_config',
    'tools:replace': 'android:allowBackup',
  });
  // Up to Android 10 another app could otherwise put a page of its own behind the bank's icon.
  manifest.setAttrs('manifest/application/activity', { 'android:taskAffinity': '' });
  manifest.injectFragment('manifest', permissions);
  manifest.injectFragment(
    'manifest/application',
    `<meta-data android:name="com.google.firebase.messaging.default_notification_icon" android:resource="@drawable/ic_notification" />`,
  );
  const { scheme, appLinks } = nativeApp.deepLinks;
  manifest.injectFragment(
    'manifest/application/activity',
    [
      link(`android:scheme="${scheme}"`),
      ...appLinks.map(({ host, androidPathPrefix }) =>
        link(
          `android:scheme="https" android:host="${host}" android:pathPrefix="${androidPathPrefix}"`,
          'android:autoVerify="true"',
        ),
      ),
    ].join(''),
  );
}

const releaseNeedsCertificates = `
def pinned = fileTree(dir: 'src/main/assets/www/certificates', include: '*.cer')
def checkCertificates = tasks.register('checkCertificates') {
    doLast {
        if (pinned.isEmpty()) {
            throw new GradleException('A release needs the certificates of the bank: put them into the folder "${nativeApp.certificates}" and run "npx cap sync".')
        }
    }
}
tasks.configureEach { task ->
    if (task.name == 'preReleaseBuild') {
        task.dependsOn(checkCertificates)
    }
}
`;

const keptPlugins = `
# The older plug-ins are made by their names, which stand in res/xml/config.xml.
-keep class * extends org.apache.cordova.CordovaPlugin { public <init>(); }
`;
