/** What each `cap copy` and `cap sync` leaves out. They run it for one system after the other. */
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { readCertificates } from './certificates.ts';
import { joinScripts } from './join.ts';

const system = process.env['CAPACITOR_PLATFORM_NAME'] as 'android' | 'ios' | 'web';
// To `cap` the pages themselves are a system, too.
if (system === 'web') process.exit();
const packed = { android: 'android/app/src/main/assets', ios: 'ios/App/App' }[system];

const folder = `${packed}/www/certificates`;
rmSync(folder, { recursive: true, force: true });
mkdirSync(folder, { recursive: true });
for (const [index, certificate] of readCertificates().entries())
  writeFileSync(`${folder}/${index + 1}.cer`, certificate);

await joinScripts(`${packed}/public`);

if (system === 'ios') {
  // The page about an old web view: an iPhone would show it after every interrupted navigation.
  const file = `${packed}/capacitor.config.json`;
  const config = JSON.parse(readFileSync(file, 'utf8')) as { server?: object };
  delete config.server;
  writeFileSync(file, JSON.stringify(config, null, '\t'));
}
