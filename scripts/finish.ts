/** What a build can only write when it is done: `node scripts/finish.ts production`. Journeys finish the demo build. */
import { cpSync, existsSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { registerHooks } from 'node:module';
import type { Environment, Sources } from '../src/environments/environment.types.ts';
import { readCertificates } from './phone/certificates.ts';
import { joinScripts } from './phone/join.ts';
import { ownOrigin, policy } from './policy.ts';

/** The files of a build, and what each needs, as `ng build --stats-json` notes them. */
interface Stats {
  outputs: Record<string, { imports: { path: string; kind: string }[]; entryPoint?: string }>;
}

interface Settings {
  environment: Environment;
  sources: Sources;
}

/** What a first start needs until the login page is there, the question about the privacy policy included. */
const firstStart = /\/(login\.page|pinned-http\.browser|alert-controller)\b|@capacitor\/(device|network|preferences)\//;

/** The look of the first page: icons, Cyrillic letters and digits. */
const firstLook = /^(icons|onest-(cyrillic|latin)-wght)/;

function filesOfFirstStart(folder: string): string[] {
  const stats = `${folder}/browser-stats.json`;
  if (!existsSync(stats)) return [];
  const { outputs } = JSON.parse(readFileSync(stats, 'utf8')) as Stats;
  // Phones get the whole folder.
  rmSync(stats);
  const files = new Set(Object.keys(outputs).filter((file) => firstStart.test(outputs[file]?.entryPoint ?? '')));
  // What these need joins them.
  for (const file of files)
    for (const { path, kind } of outputs[file]?.imports ?? []) if (kind === 'import-statement') files.add(path);
  return [...files];
}

/** Named in the page they travel beside the first script, instead of being found by it one after the other. */
function preloads(folder: string): string {
  // The largest takes longest, and must not wait for a free connection.
  const size = (file: string): number => statSync(`${folder}/${file}`).size;
  const scripts = filesOfFirstStart(folder)
    .sort((one, other) => size(other) - size(one))
    .map((file) => `<link rel="modulepreload" href="${file}" />\n`);
  const look = readdirSync(`${folder}/media`)
    .filter((file) => firstLook.test(file))
    .map((file) => {
      const kind = file.endsWith('.svg') ? 'fetch' : 'font';
      return `<link rel="preload" href="media/${file}" as="${kind}" crossorigin />\n`;
    });
  return [...scripts, ...look].join('');
}

async function readSettings(build: string): Promise<Settings> {
  // The environments are written for the bundler. Node lacks `location`, imports without ".ts" and named JSON imports.
  Object.assign(globalThis, { location: { origin: ownOrigin } });
  registerHooks({
    resolve: (name, context, next) =>
      next(/\/(bank\.config|environment\.common)$/.test(name) ? `${name}.ts` : name, context),
    load: (url, context, next) =>
      url === new URL('../package.json', import.meta.url).href && context.importAttributes?.type !== 'json'
        ? {
            format: 'module',
            source: `export const { version } = ${readFileSync('package.json', 'utf8')}`,
            shortCircuit: true,
          }
        : next(url, context),
  });
  const file = build === 'production' ? 'environment' : `environment.${build}`;
  return (await import(`../src/environments/${file}.ts`)) as Settings;
}

export async function finish(build = 'demo'): Promise<void> {
  const folder = `dist/${build}`;
  const file = `${folder}/index.html`;
  const { environment, sources } = await readSettings(build);
  const content = policy(environment, sources);
  const html = readFileSync(file, 'utf8')
    .replace(/\s*<meta http-equiv="Content-Security-Policy"[^>]*>/, '')
    .replace(/<meta charset[^>]*>/, `$&\n    <meta http-equiv="Content-Security-Policy" content="${content}" />`)
    .replace('</head>', `${preloads(folder)}</head>`);
  writeFileSync(file, html);
  if (environment.production && new URL(environment.API_URL).hostname.endsWith('.example')) {
    console.warn('This build reaches no bank: bank.config.ts still holds its placeholders.');
  }
  if (environment.production) readCertificates();
}

/** Before the journeys. */
export default async (): Promise<void> => {
  await finish();
  // As the native projects have it.
  rmSync('dist/phone', { recursive: true, force: true });
  cpSync('dist/demo', 'dist/phone', { recursive: true });
  await joinScripts('dist/phone');
};

if (import.meta.main) await finish(process.argv[2]);
