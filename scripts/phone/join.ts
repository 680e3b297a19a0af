import { readFileSync, rmSync, writeFileSync } from 'node:fs';
// Angular's builder brings it along.
import { rolldown } from 'rolldown';

/**
 * Each is joined with all that it needs. What several need goes with the first. Home's also name what Ionic fetches by
 * itself while home comes in.
 */
const groups = {
  pin: ['PinPage', 'StartOfWork', 'PushNotificationsService'],
  login: ['LoginPage'],
  home: [
    'HomePage',
    'TabBarComponent',
    'mdTransitionAnimation',
    'iosTransitionAnimation',
    'IonRefresher',
    'IonRefresherContent',
    'createGesture',
  ],
  tabs: ['HasProductsGuard', 'PaymentsPage', 'OperationsPage', 'OtherPage', 'CorrespondenceListPage', 'ChatPage'],
};

/** Joins the scripts of a build. Small ones spare a download, but a phone has them all, and opening each costs time. */
export async function joinScripts(folder: string): Promise<void> {
  const page = `${folder}/index.html`;
  const html = readFileSync(page, 'utf8');
  const main = /<script src="([^"]+)"/.exec(html)?.[1];
  const groupOf = new Map<string, string>();
  const bundle = await rolldown({
    input: `${folder}/${main}`,
    preserveEntrySignatures: 'allow-extension',
    plugins: [
      {
        name: 'groups',
        buildEnd() {
          const add = (id: string, group: string): void => {
            if (groupOf.has(id)) return;
            groupOf.set(id, group);
            for (const needed of this.getModuleInfo(id)?.importedIds ?? []) add(needed, group);
          };
          const scripts = [...this.getModuleIds()];
          for (const id of scripts) if (this.getModuleInfo(id)?.isEntry) add(id, 'main');
          for (const [group, names] of Object.entries(groups)) {
            for (const name of names) {
              const script = scripts.find((id) => this.getModuleInfo(id)?.exports.includes(name));
              if (!script) throw new Error(`No script brings ${name}: mend scripts/phone/join.ts.`);
              add(script, group);
            }
          }
        },
      },
    ],
  });
  const { output } = await bundle.generate({
    minify: { mangle: false, compress: false },
    // A module runs when it is asked for, whatever lies beside it.
    strictExecutionOrder: true,
    codeSplitting: {
      includeDependenciesRecursively: false,
      groups: [{ debugName: 'groups', name: (id) => groupOf.get(id) ?? null }],
    },
    entryFileNames: '[name].js',
    chunkFileNames: '[name]-[hash].js',
  });
  for (const file of await bundle.watchFiles) rmSync(file);
  await bundle.close();
  const early: string[] = [];
  for (const script of output) {
    if (script.type !== 'chunk') continue;
    writeFileSync(`${folder}/${script.fileName}`, script.code);
    if (script.isEntry) early.push(...script.imports);
    if (script.name === 'pin') early.push(script.fileName);
  }
  const links = early.map((file) => `<link rel="modulepreload" href="${file}" />\n`).join('');
  writeFileSync(page, html.replace(/<link rel="modulepreload"[^>]*>\s*/g, '').replace('</head>', `${links}</head>`));
}
