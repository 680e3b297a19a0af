/** Makes the projects for Android Studio and Xcode out of the installed packages: `npm run phone`. */
import { execFile, execSync } from 'node:child_process';
import { readFileSync, readdirSync, rmSync, statSync } from 'node:fs';
import { promisify } from 'node:util';
import { MobileProject } from '@trapezedev/project';
import { hasFirebase } from '../../capacitor.config.ts';
import { prepareAndroid, writeAndroid } from './android.ts';
import { readCertificates } from './certificates.ts';
import { prepareIos, writeIos } from './ios.ts';

// The library tells every step otherwise.
process.env['VERBOSE'] = 'false';

const { version } = JSON.parse(readFileSync('package.json', 'utf8')) as { version: string };

/** Its own words matter only when it fails. */
async function cap(...words: string[]): Promise<void> {
  // Where a Mac has Android's SDK, it would wait minutes for a first run of Gradle, which can't start without Java.
  const env = { ...process.env, JAVA_HOME: 'none' };
  const program = 'node_modules/@capacitor/cli/bin/capacitor';
  const said = await promisify(execFile)(process.execPath, [program, ...words], { env }).catch(
    (error: Error & { stdout: string; stderr: string }) => error,
  );
  // When `sync.ts` fails, `cap` says so, but goes on and ends as if all were well.
  if (said instanceof Error || said.stdout.includes('[error]'))
    throw new Error(`cap ${words.join(' ')} has failed:\n${said.stdout}${said.stderr}`);
}

async function make(platform: 'android' | 'ios'): Promise<void> {
  rmSync(platform, { recursive: true, force: true });
  await cap('add', platform);
  if (platform === 'android') prepareAndroid(version);
  else prepareIos();
  const project = new MobileProject('.', { [platform]: { path: platform === 'ios' ? 'ios/App' : platform } });
  await project.load();
  if (platform === 'android') writeAndroid(project.android!);
  else await writeIos(project.ios!, version);
  await project.commit();
  // The packages read some of what has just been written.
  await cap('sync', platform);
}

/** Whether something has changed since the last build. */
function isOld(): boolean {
  const sources = readdirSync('src', { recursive: true }).map((path) => `src/${path as string}`);
  const changed = (path: string): number => statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0;
  return ['package.json', 'package-lock.json', 'bank.config.ts', 'angular.json', ...sources].some(
    (path) => !path.startsWith('src/generated') && changed(path) > changed('dist/production/index.html'),
  );
}

if (isOld()) execSync('npm run build', { stdio: 'inherit' });
await Promise.all([make('android'), make('ios')]);
readCertificates();
if (!hasFirebase) console.warn('google-services.json is missing: no pushes on Android.');
console.log('android/ and ios/ are made: open them with "npx cap open android" and "npx cap open ios".');
