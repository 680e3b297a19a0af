/** Mends native sources after each `cap sync`, which runs it for one system after the other. */
import { readFileSync } from 'node:fs';
import { change } from './change.ts';

const system = process.env['CAPACITOR_PLATFORM_NAME'];
const packages = 'node_modules/@capacitor';

if (system === 'ios') {
  const client = 'ios/capacitor-cordova-ios-plugins/sources/CordovaPluginAdvancedHttp';
  // `cap` lets the pinned client look for its certificates in a bundle of its own, which it doesn't have. They are the app's.
  // Their authority may be one that iPhones don't know.
  change(
    `${client}/SM_AFSecurityPolicy.m`,
    [/(?<=NSBundle \*bundle = ).*(?=;)/g, '[NSBundle mainBundle]'],
    [
      '!AFServerTrustIsValid(serverTrust) && !self.allowInvalidCertificates',
      'self.SSLPinningMode != AFSSLPinningModeCertificate && !AFServerTrustIsValid(serverTrust)',
    ],
  );
  // -1200 is a connection that breaks off, no refused certificate. That one cancels the request, as nothing else does:
  // the system may accept what the client only rejects.
  change(
    `${client}/CordovaHttpPlugin.m`,
    [/^.*case -1200:.*\n/gm, ''],
    ['NSURLSessionAuthChallengeRejectProtectionSpace', 'NSURLSessionAuthChallengeCancelAuthenticationChallenge'],
    ['numberWithInt:-8]', 'numberWithInt:-2]'],
  );
  // The app also loses its activity to every question for a permission. Presented, the cover would be in the way of the
  // camera that is to open after the answer, and of all that comes later.
  const cover = `${packages}/privacy-screen/ios/Sources/PrivacyScreenPlugin/PrivacyScreenPlugin.swift`;
  amend(cover, 'topViewController.present(protectionVC, animated: false)', 'window.addSubview(protectionVC.view)');
  amend(
    cover,
    'screenProtectionViewController?.dismiss(animated: false)',
    'screenProtectionViewController?.view.removeFromSuperview()',
  );
  // What is copied with this label is a secret. It stays on this phone, and the system forgets it, also without the app.
  amend(
    `${packages}/clipboard/ios/Sources/ClipboardPlugin/ClipboardPlugin.swift`,
    'result = implementation.write(content: string, ofType: Clipboard.ContentType.string)',
    `if call.getString("label") == "secret" {
                UIPasteboard.general.setItems(
                    [["public.utf8-plain-text": string]],
                    options: [.localOnly: true, .expirationDate: Date(timeIntervalSinceNow: 60)]
                )
                result = .success(())
            } else {
                result = implementation.write(content: string, ofType: .string)
            }`,
  );
  // The plug-ins serve the page alone, as on Android, and no frame of the map or the chat.
  amend(
    `${packages}/ios/Sources/Capacitor/WebViewDelegationHandler.swift`,
    /(?<=didReceive message: WKScriptMessage\) \{\s+)guard let bridge = bridge else/g,
    'guard let bridge = bridge, message.frameInfo.isMainFrame else',
  );
} else if (system === 'android') {
  const older = 'android/capacitor-cordova-android-plugins/src/main/java';
  // Not every connection that fails in its handshake has a refused certificate.
  change(`${older}/com/silkimen/cordovahttp/CordovaHttpBase.java`, [
    'cause instanceof SSLException',
    'cause instanceof javax.net.ssl.SSLPeerUnverifiedException || cause.getCause() instanceof java.security.cert.CertificateException',
  ]);
  change(
    `${older}/com/codingsans/ionic/smsRetriever/AndroidSmsRetriever.java`,
    // Any app could send a false code.
    [/registerReceiver\(mMessageReceiver, intentFilter/g, (found) => `${found}, SmsRetriever.SEND_PERMISSION, null`],
    // The phone's log would hold the code.
    ['Log.d(TAG, message);', ''],
  );
  // In the card provider's window the customer types what is printed on his card: no screenshot, and no recording.
  change(`${older}/org/apache/cordova/inappbrowser/InAppBrowser.java`, [
    'dialog.setCancelable(true);',
    'dialog.getWindow().addFlags(WindowManager.LayoutParams.FLAG_SECURE);\n                dialog.setCancelable(true);',
  ]);

  const biometric = 'node_modules/@capgo/capacitor-native-biometric/android/src/main/java/ee/forgr/biometric';
  // Where the phone refuses a key that dies with a change of the fingers, the second attempt was for one without that.
  amend(
    `${biometric}/AsymmetricSecureDataHelper.java`,
    'generateKeyPair(alias, false);',
    'generateKeyPair(alias, true);',
  );
  // The first finger that isn't recognised would close the prompt.
  amend(
    `${biometric}/NativeBiometric.java`,
    'intent.putExtra("mode", "getSecureData");',
    'intent.putExtra("mode", "getSecureData").putExtra("maxAttempts", call.getInt("maxAttempts", 1));',
  );
  // A busy keystore would end the app.
  for (const name of ['AuthActivity', 'NativeBiometric']) {
    amend(
      `${biometric}/${name}.java`,
      'catch (GeneralSecurityException | IOException e)',
      'catch (GeneralSecurityException | IOException | ProviderException e)',
    );
  }

  const secureStore =
    'node_modules/@aparajita/capacitor-secure-storage/android/src/main/java/com/aparajita/capacitor/securestorage/SecureStorage.java';
  // A value would count as written before it is on the disk.
  amend(
    secureStore,
    /getPrefs\(\)\s+\.edit\(\)\s+\.putString\(.*\)\s+\.apply\(\);/g,
    'if (!getPrefs().edit().putString(prefixedKey, encryptString(data, prefixedKey)).commit()) throw new IOException();',
  );
  // A removed value goes before its key: the key that is made next can't open what has stayed behind.
  amend(
    secureStore,
    /throws java\.security\.KeyStoreException \{[^}]*\.apply\(\);/g,
    `throws java.security.KeyStoreException, IOException {
    if (!getPrefs().edit().remove(alias).commit()) throw new IOException();
    if (keyStore.containsAlias(alias)) {
      keyStore.deleteEntry(alias);`,
  );
  // A value whose key the phone has lost would seem never to have been there.
  amend(
    secureStore,
    /if \(secretKeyEntry == null\) \{\s+return null;\s+\}/g,
    'if (secretKeyEntry == null) throw new KeyStoreException(KeyStoreException.ErrorKind.invalidData);',
  );

  // No preview shows a copied secret.
  amend(
    `${packages}/clipboard/android/src/main/java/com/capacitorjs/plugins/clipboard/Clipboard.java`,
    'ClipData data = ClipData.newPlainText(label, content);',
    `ClipData data = ClipData.newPlainText(label, content);
        if ("secret".equals(label)) {
            android.os.PersistableBundle extras = new android.os.PersistableBundle();
            extras.putBoolean("android.content.extra.IS_SENSITIVE", true);
            data.getDescription().setExtras(extras);
        }`,
  );
  // Nothing changes the address book.
  amend(
    `${packages}-community/contacts/android/src/main/java/getcapacitor/community/contacts/ContactsPlugin.java`,
    'strings = { Manifest.permission.READ_CONTACTS, Manifest.permission.WRITE_CONTACTS }',
    'strings = { Manifest.permission.READ_CONTACTS }',
  );
  // Published for an older Gradle, it asks for what the present one refuses.
  amend(`${packages}-community/contacts/android/build.gradle`, 'proguard-android.txt', 'proguard-android-optimize.txt');
}

/** In `node_modules` the last sync has done it already. */
function amend(file: string, from: string | RegExp, to: string): void {
  if (!readFileSync(file, 'utf8').includes(to)) change(file, [from, to]);
}
