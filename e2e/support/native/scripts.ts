import { existsSync, readFileSync, readdirSync } from 'node:fs';

export type System = 'android' | 'ios';

interface Plugin {
  name: string;
  methods: { name: string; rtype?: string }[];
}

/** Where the made projects hold the pages. */
const pages = { android: 'android/app/src/main/assets/public', ios: 'ios/App/App/public' };

/** What every plug-in inherits. */
const inherited: Plugin['methods'] = [
  { name: 'addListener' },
  { name: 'removeListener' },
  ...['removeAllListeners', 'checkPermissions', 'requestPermissions'].map((name) => ({ name, rtype: 'promise' })),
];

/** How the native sources name a plug-in and its methods. */
const notation = {
  android: {
    files: /src\/main\/.*\.(java|kt)$/,
    name: /^@CapacitorPlugin\b(?:(?!\bclass\b)[^])*?\bname\s*=\s*"(\w+)"|^@CapacitorPlugin\b[^]*?\bclass\s+(\w+)/m,
    method: /@PluginMethod(?:\(returnType = PluginMethod\.RETURN_(?<type>\w+)\))?[^;{]*?\b(?:void|fun)\s+(?<name>\w+)/g,
  },
  ios: {
    files: /\/Sources\/.*\.(swift|m)$/,
    name: /\bjsName\s*=\s*"(\w+)"|\bCAP_PLUGIN\(\w+,\s*"(\w+)"/,
    method:
      /(?:\((?:name: "|#selector\()|\bCAP_PLUGIN_METHOD\()(?<name>\w+)(?:\)\)|\W+(?:returnType: )?CAPPluginReturn(?<type>\w+))/g,
  },
};

export function filesBelow(folder: string): string[] {
  if (!existsSync(folder)) return [];
  return readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map(({ parentPath, name }) => `${parentPath}/${name}`.replaceAll('\\', '/'));
}

const read = (path: string): string => readFileSync(path, 'utf8');

/** The plug-ins of the installed packages, each with the methods that it really has on this system. */
function installedPlugins(system: System): Plugin[] {
  const { files, name, method } = notation[system];
  const { dependencies } = JSON.parse(read('package.json')) as { dependencies: object };
  const folders = [...Object.keys(dependencies).map((one) => `${one}/${system}`), `@capacitor/${system}`];
  return folders
    .flatMap((folder) => filesBelow(`node_modules/${folder}`))
    .filter((path) => files.test(path))
    .map(read)
    .flatMap((source) => {
      const [, named, byClass] = name.exec(source) ?? [];
      if (!named && !byClass) return [];
      const own = [...source.matchAll(method)].map(({ groups }) => ({
        name: groups!['name'],
        rtype: (groups!['type'] ?? 'promise').toLowerCase(),
      }));
      const further = inherited.filter((one) => !own.some((it) => it.name === one.name));
      return [{ name: named ?? byClass, methods: [...further, ...own] }];
    });
}

/** Everything that the native runtime puts into the page before the page's own scripts, and the way to the phone. */
export function shellScripts(system: System): string {
  const folder = pages[system];
  if (!existsSync(`${folder}/cordova.js`))
    throw new Error('The journeys in a phone’s shell need the native projects: npm run phone');
  const bridge = `node_modules/@capacitor/${system}/${system === 'ios' ? 'Sources/Capacitor' : 'capacitor/src/main'}/assets/native-bridge.js`;
  const older = [`${folder}/cordova.js`, `${folder}/cordova_plugins.js`, ...filesBelow(`${folder}/plugins`)];
  return `
    window.Capacitor = { DEBUG: false, isLoggingEnabled: false, Plugins: {} };
    window.CapacitorNativeConfig = { cookiesEnabled: false, httpEnabled: false };
    window.WEBVIEW_SERVER_URL = location.origin;
    ${
      system === 'ios'
        ? 'window.webkit = { messageHandlers: { bridge: { postMessage: (call) => void callPhone(JSON.stringify(call)) } } };'
        : 'window.androidBridge = { postMessage: (call) => void callPhone(call) };'
    }
    ${read(bridge)}
    window.Capacitor.PluginHeaders = ${JSON.stringify(installedPlugins(system))};
    ${older.map(read).join('\n')}`;
}
