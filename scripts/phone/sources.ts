/** Mends what would not build as published, after each `cap sync`, which runs it for one system after the other. */
import { readFileSync, writeFileSync } from 'node:fs';
import { change } from './change.ts';

const system = process.env['CAPACITOR_PLATFORM_NAME'];
const packages = 'node_modules/@capacitor';

if (system === 'ios') {
  // `cap` lets the pinned client look for its certificates in a bundle of its own, which it doesn't have. They are the app's.
  change('ios/capacitor-cordova-ios-plugins/sources/CordovaPluginAdvancedHttp/SM_AFSecurityPolicy.m', [
    /(?<=NSBundle \*bundle = ).*(?=;)/g,
    '[NSBundle mainBundle]',
  ]);
} else if (system === 'android') {
  // Two packages were published for an older Gradle and ask it for what the present one refuses.
  amend(`${packages}-community/contacts/android/build.gradle`, 'proguard-android.txt', 'proguard-android-optimize.txt');
  amend(
    `${packages}/privacy-screen/android/build.gradle`,
    /^apply plugin: 'org.jetbrains.kotlin.android'$/m,
    "if (project.extensions.findByName('kotlin') == null) { apply plugin: 'org.jetbrains.kotlin.android' }",
  );
}

/** The last sync, or an update of the package, may have done it already. */
function amend(file: string, from: string | RegExp, to: string): void {
  writeFileSync(file, readFileSync(file, 'utf8').replace(from, to));
}
