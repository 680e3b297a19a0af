/** Holds the made projects against the packages and the bank's settings, because nothing here can compile them. */
import assert from 'node:assert/strict';
import { X509Certificate } from 'node:crypto';
import { existsSync, mkdtempSync, readFileSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';
import { rootCertificates } from 'node:tls';
import { MobileProject } from '@trapezedev/project';
import { nativeApp } from '../../bank.config.ts';
import { hasFirebase } from '../../capacitor.config.ts';
import { filesBelow } from '../../e2e/support/native/scripts.ts';
import { readCertificates } from './certificates.ts';

// It comes without types.
const { JSDOM } = createRequire(import.meta.url)('jsdom') as {
  JSDOM: new (text: string, options: { contentType: string }) => { window: Window };
};
const { scheme, appLinks } = nativeApp.deepLinks;
const main = 'android/app/src/main';
const read = (path: string): string => readFileSync(path, 'utf8');
const parse = (path: string): Document => new JSDOM(read(path), { contentType: 'application/xml' }).window.document;
const { dependencies, version } = JSON.parse(read('package.json')) as Record<'dependencies', object> & {
  version: string;
};

test('every XML file is well-formed', () => {
  const found = [...filesBelow('android'), ...filesBelow('ios')].filter((path) =>
    /\.(xml|plist|entitlements|storyboard|xcprivacy)$/.test(path),
  );
  assert.ok(found.length > 15);
  for (const path of found) assert.doesNotThrow(() => parse(path), path);
});

test('the scripts of the pages are joined, and each finds those that it needs', () => {
  for (const folder of [`${main}/assets/public`, 'ios/App/App/public']) {
    const scripts = readdirSync(folder).filter((name) => name.endsWith('.js'));
    for (const group of ['pin', 'login', 'home', 'tabs'])
      assert.match(scripts.join('\n'), new RegExp(`^${group}-`, 'm'));
    const needed = scripts.flatMap((name) =>
      [...read(`${folder}/${name}`).matchAll(/(?:from|import\(?)\s*["'`]\.\/([\w-]+\.js)["'`]/g)].map(
        ([, file]) => file!,
      ),
    );
    assert.ok(needed.length > scripts.length);
    assert.deepEqual(
      [...new Set(needed)].filter((file) => !scripts.includes(file)),
      [],
    );
  }
});

test('certificates are packed as DER, whatever they come as', () => {
  const folder = mkdtempSync(join(tmpdir(), 'certificates-'));
  const der = new X509Certificate(rootCertificates[0]).raw;
  writeFileSync(`${folder}/a.cer`, der);
  writeFileSync(`${folder}/b.pem`, rootCertificates.slice(0, 2).join('\n'));
  assert.deepEqual(readCertificates(folder), [der, der, new X509Certificate(rootCertificates[1]).raw]);
  writeFileSync(`${folder}/key.pem`, 'no certificate');
  assert.throws(() => readCertificates(folder), /key\.pem/);
  rmSync(folder, { recursive: true });
});

test('both projects have every plug-in of the app', () => {
  const android = read(`${main}/assets/capacitor.plugins.json`) + read('android/capacitor.settings.gradle');
  const ios = read('ios/App/CapApp-SPM/Package.swift');
  const older = {
    android: read(`${main}/res/xml/config.xml`),
    ios: read('ios/App/App/config.xml'),
    browser: undefined,
  };
  const missing = Object.keys(dependencies).flatMap((name) => {
    const folder = `node_modules/${name}`;
    const lacks: string[] = [];
    if ('capacitor' in (JSON.parse(read(`${folder}/package.json`)) as object)) {
      if (!android.includes(`"${name}"`) || !android.includes(`${folder}/android'`)) lacks.push(`${name} on Android`);
      if (!ios.includes(`${folder}"`)) lacks.push(`${name} on iPhones`);
    } else if (existsSync(`${folder}/plugin.xml`)) {
      for (const feature of parse(`${folder}/plugin.xml`).querySelectorAll('platform feature')) {
        const system = feature.closest('platform')!.getAttribute('name') as keyof typeof older;
        const config = older[system];
        if (config && !config.includes(`<feature name="${feature.getAttribute('name')}">`))
          lacks.push(`${name} on ${system}`);
      }
    }
    return lacks;
  });
  const left = ['@capacitor/privacy-screen', ...(hasFirebase ? [] : ['@capacitor/push-notifications'])];
  assert.deepEqual(
    missing,
    left.map((name) => `${name} on Android`),
  );
});

test('no source or build file asks for what its tools refuse', () => {
  const older = 'ios/capacitor-cordova-ios-plugins/sources';
  for (const name of readdirSync(older, { withFileTypes: true }).filter((entry) => entry.isDirectory())) {
    const folder = `${older}/${name.name}`;
    // Only a package with files of its own has a bundle.
    if (read(`${folder}/Package.swift`).includes('resources:')) continue;
    for (const path of filesBelow(folder)) assert.doesNotMatch(read(path), /SWIFTPM_MODULE_BUNDLE/, path);
  }
  for (const [, folder] of read('android/capacitor.settings.gradle').matchAll(/new File\('\.\.\/(.+)'\)/g)) {
    const text = read(`${folder}/build.gradle`);
    assert.doesNotMatch(text, /'proguard-android\.txt'|jcenter\(\)/, folder);
    // The present Gradle knows Kotlin by itself.
    assert.doesNotMatch(text, /^apply plugin: '(kotlin-android|org\.jetbrains\.kotlin\.android)'/m, folder);
  }
});

test('the native sources hold what keeps a customer from harm', () => {
  const android = 'android/capacitor-cordova-android-plugins/src/main/java';
  const ios = 'ios/capacitor-cordova-ios-plugins/sources';
  const biometric = 'node_modules/@capgo/capacitor-native-biometric/android/src/main/java/ee/forgr/biometric';
  const activity = `${main}/java/${nativeApp.appId.replaceAll('.', '/')}/MainActivity.java`;
  for (const [path, what] of [
    // A link that has been followed doesn't come again.
    [activity, /setIntent\(.*\s+super\.onCreate/],
    // The list of open apps shows no balance, and the customer takes pictures of his receipts.
    [activity, /TIRAMISU\) setRecentsScreenshotEnabled\(false\);\s+else getWindow\(\)\.addFlags\(.*FLAG_SECURE\)/],
    // Of a link only its address counts, also of one that starts the app.
    [
      activity,
      /void onNewIntent\(Intent intent\) \{\s+if \(.*getData\(\) != null\) .*replaceExtras.*\s+super\.onNewIntent/,
    ],
    // Nothing covers the buttons that he taps on, and who shares his screen shows no card.
    [activity, /_CODES\.S\) getWindow\(\)\.setHideOverlayWindows\(true\);/],
    [activity, /VANILLA_ICE_CREAM\)\s+.*setContentSensitivity\(View\.CONTENT_SENSITIVITY_SENSITIVE\);/],
    // No script puts pages of its own in the place of the app, and no frame of a foreign one calls the plug-ins.
    [`${main}/res/xml/config.xml`, /<preference name="DisableDeploy" value="true" \/>/],
    [`${main}/assets/capacitor.config.json`, /"resolveServiceWorkerRequests": false/],
    ['ios/App/App/config.xml', /<preference name="DisableDeploy" value="true" \/>/],
    [
      'node_modules/@capacitor/ios/Sources/Capacitor/WebViewDelegationHandler.swift',
      /didReceive message: WKScriptMessage\) \{\s+guard .*message\.frameInfo\.isMainFrame else \{\s+return/,
    ],
    // The authority of the bank's own certificates lists them in no public log.
    [
      `${main}/res/xml/network_security_config.xml`,
      /<base-config[^>]*>\s*<certificateTransparency enabled="false" \/>/,
    ],
    // A lost connection is no refused certificate.
    [
      `${android}/com/silkimen/cordovahttp/CordovaHttpBase.java`,
      /CertificateException\) \{\s+response\.setStatus\(-2\)/,
    ],
    [`${ios}/CordovaPluginAdvancedHttp/CordovaHttpPlugin.m`, /numberWithInt:-6\];\s+case -1201:/],
    // A refused certificate ends the request on an iPhone, too, but not one whose authority only the bank knows.
    [
      `${ios}/CordovaPluginAdvancedHttp/CordovaHttpPlugin.m`,
      /evaluateServerTrust.*\s+return \w+CancelAuthenticationChallenge/,
    ],
    [
      `${ios}/CordovaPluginAdvancedHttp/SM_AFSecurityPolicy.m`,
      /else if \(self\.SSLPinningMode != AFSSLPinningModeCertificate && /,
    ],
    // What opens after a question for a permission isn't dropped.
    [
      'node_modules/@capacitor/privacy-screen/ios/Sources/PrivacyScreenPlugin/PrivacyScreenPlugin.swift',
      /window\.addSubview\(protectionVC\.view\)[^]*ViewController\?\.view\.removeFromSuperview\(\)/,
    ],
    // An iPhone forgets a copied secret, and only that.
    [
      'node_modules/@capacitor/clipboard/ios/Sources/ClipboardPlugin/ClipboardPlugin.swift',
      /as\? String \{\s+if call\.getString\("label"\) == "secret" \{[^}]*localOnly: true, \.expirationDate: [^}]*\} else \{\s+result = impl/,
    ],
    // Contacts open without the right to change them, which the app doesn't ask for.
    [
      'node_modules/@capacitor-community/contacts/android/src/main/java/getcapacitor/community/contacts/ContactsPlugin.java',
      /strings = \{ Manifest\.permission\.READ_CONTACTS \}/,
    ],
    // A push that starts an iPhone's app finds somebody who takes it.
    ['ios/App/App/AppDelegate.swift', /current\(\)\.delegate = self\n.*handOnEarlyTap.*\n\s+return true/],
    // No other app sends codes, and none stands in the phone's log.
    [
      `${android}/com/codingsans/ionic/smsRetriever/AndroidSmsRetriever.java`,
      /intentFilter, SmsRetriever\.SEND_PERMISSION(?![^]*Log\.\w\(TAG, message\))/,
    ],
    // No finger that was enrolled later opens the bank, and the first that isn't recognised doesn't end the prompt.
    [
      `${biometric}/AsymmetricSecureDataHelper.java`,
      /catch \(ProviderException e\) \{[^}]*generateKeyPair\(alias, true\)/,
    ],
    [`${biometric}/NativeBiometric.java`, /"getSecureData"\)\.putExtra\("maxAttempts"/],
    // What counts as written is on the disk, and no value outlives its key.
    [
      'node_modules/@aparajita/capacitor-secure-storage/android/src/main/java/com/aparajita/capacitor/securestorage/SecureStorage.java',
      /!getPrefs.*putString.*commit\(\)\) throw[^]*!getPrefs.*remove.*commit\(\)\) throw[^]*deleteEntry/,
    ],
  ] as const)
    assert.match(read(path), what, path);
});

test('Android: links, permissions, and everything that is named in the resources', () => {
  const manifest = parse(`${main}/AndroidManifest.xml`);
  const values = (selector: string, name: string): (string | null)[] =>
    [...manifest.querySelectorAll(selector)].map((element) => element.getAttribute(`android:${name}`));
  assert.deepEqual(values('intent-filter > data', 'scheme'), [scheme, ...appLinks.map(() => 'https')]);
  for (const [index, { host, androidPathPrefix }] of appLinks.entries()) {
    assert.equal(values('intent-filter > data', 'host')[index + 1], host);
    assert.equal(values('intent-filter > data', 'pathPrefix')[index + 1], androidPathPrefix);
  }
  assert.deepEqual(
    values('intent-filter', 'autoVerify').filter(Boolean),
    appLinks.map(() => 'true'),
  );
  const asked = values('uses-permission:not([*|node])', 'name');
  const needed = ['INTERNET', 'CAMERA', 'READ_CONTACTS', 'ACCESS_COARSE_LOCATION', 'ACCESS_FINE_LOCATION'];
  // Without the last one the app would end at every start.
  assert.deepEqual(
    asked,
    [...needed, 'USE_BIOMETRIC', 'HIDE_OVERLAY_WINDOWS'].map((name) => `android.permission.${name}`),
  );
  // Nobody is kept from installing the app for want of a sensor.
  for (const one of values('uses-feature', 'required')) assert.equal(one, 'false');
  // The packages' own manifests are merged into this one.
  const refused = values('uses-permission[*|node="remove"]', 'name');
  assert.deepEqual(refused, ['android.permission.SCHEDULE_EXACT_ALARM']);
  for (const [name, value] of Object.entries({
    allowBackup: 'false',
    dataExtractionRules: '@xml/data_extraction_rules',
    largeHeap: 'true',
    networkSecurityConfig: '@xml/network_security_config',
  }))
    assert.deepEqual(values('application', name), [value], name);
  assert.deepEqual(values('activity', 'taskAffinity'), ['']);

  const resources = filesBelow(`${main}/res`);
  const texts = [`${main}/AndroidManifest.xml`, ...resources.filter((path) => path.endsWith('.xml'))]
    .map(read)
    .join('');
  for (const [, kind, name] of texts.matchAll(/"@(drawable|mipmap|xml|color|string)\/(\w+)"/g)) {
    const isFile = resources.some((path) => new RegExp(`/${kind}[^/]*/${name}\\.\\w+$`).test(path));
    assert.ok(isFile || texts.includes(`<${kind} name="${name}">`), `@${kind}/${name}`);
  }
  // Google Play takes no address book and no exact place from an app that aims at a newer one.
  assert.match(read('android/app/build.gradle'), new RegExp(`targetSdk = 36\\s[^]*versionName "${version}"`));
});

test('iPhone: links, permissions, and every file of the Xcode project', async () => {
  process.env['VERBOSE'] = 'false';
  const project = new MobileProject('.', { ios: { path: 'ios/App' } });
  await project.load();
  const ios = project.ios!;
  const entitlements = (await ios.getEntitlements(null)) as Record<string, unknown>;
  assert.deepEqual(
    entitlements['com.apple.developer.associated-domains'],
    appLinks.map(({ host }) => `applinks:${host}`),
  );
  const info = read('ios/App/App/Info.plist');
  assert.match(info, new RegExp(`<string>${scheme}</string>`));
  for (const name of [
    'Camera',
    'Microphone',
    'PhotoLibrary',
    'PhotoLibraryAdd',
    'LocationWhenInUse',
    'Contacts',
    'FaceID',
  ])
    assert.match(info, new RegExp(`<key>NS${name}UsageDescription</key>\\s*<string>[А-Я]`), name);

  const { PBXFileReference: known } = ios.getPbxProject()!['hash'].project.objects as Record<
    string,
    Record<string, { path: string; sourceTree: string } | string>
  >;
  for (const file of Object.values(known))
    if (typeof file !== 'string' && file.sourceTree.includes('group'))
      assert.ok(existsSync(`ios/App/App/${file.path.replaceAll('"', '')}`), file.path);
  assert.ok(existsSync('ios/App/App/www/certificates'));
  for (const [setting, value] of Object.entries({
    IPHONEOS_DEPLOYMENT_TARGET: '17.0',
    MARKETING_VERSION: version,
    ENABLE_USER_SCRIPT_SANDBOXING: 'NO',
  }))
    assert.equal(`${ios.getBuildProperty(null, null, setting)}`, value);
  // The App Store refuses an app that doesn't tell why it asks for these.
  const reasons = read('ios/App/App/PrivacyInfo.xcprivacy');
  for (const path of filesBelow('ios/capacitor-cordova-ios-plugins').filter((one) => one.endsWith('.xcprivacy')))
    for (const [category] of read(path).matchAll(/NSPrivacyAccessedAPICategory\w+/g))
      assert.ok(reasons.includes(category), category);
});
