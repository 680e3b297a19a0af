/** What each `cap copy` and `cap sync` leaves out. They run it for one system after the other. */
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { readCertificates } from './certificates.ts';

const system = process.env['CAPACITOR_PLATFORM_NAME'] as 'android' | 'ios';
const packed = { android: 'android/app/src/main/assets', ios: 'ios/App/App' }[system];

const folder = `${packed}/www/certificates`;
rmSync(folder, { recursive: true, force: true });
mkdirSync(folder, { recursive: true });
for (const [index, certificate] of readCertificates().entries())
  writeFileSync(`${folder}/${index + 1}.cer`, certificate);

if (system === 'ios') {
  // The page about an old web view: an iPhone would show it after every interrupted navigation.
  const file = `${packed}/capacitor.config.json`;
  const config = JSON.parse(readFileSync(file, 'utf8')) as { server?: object };
  delete config.server;
  writeFileSync(file, JSON.stringify(config, null, '\t'));
} else {
  // Two packages were published for an older Gradle and ask it for what the present one refuses.
  const packages = 'node_modules/@capacitor';
  amend(`${packages}-community/contacts/android/build.gradle`, 'proguard-android.txt', 'proguard-android-optimize.txt');
  amend(
    `${packages}/privacy-screen/android/build.gradle`,
    /^apply plugin: 'org.jetbrains.kotlin.android'$/m,
    "if (project.extensions.findByName('kotlin') == null) { apply plugin: 'org.jetbrains.kotlin.android' }",
  );
}

/** An update of the package may have done it already. */
function amend(file: string, from: string | RegExp, to: string): void {
  writeFileSync(file, readFileSync(file, 'utf8').replace(from, to));
}
