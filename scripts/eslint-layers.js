import { dirname, posix, relative } from 'node:path';

/**
 * Keeps the folders below src/app apart. Layers import downwards only: `platform` < `core` < `shared` < areas. An area
 * takes from another area its services, its types, its routes and what lies in its folder `shared`; the rest is the
 * area's own business.
 */
const layers = ['platform', 'core', 'shared'];
const open = /\.(service|types|routes|guard)$|^shared\//;

/** The few ways up that are meant: the importing file, and what it may take. */
const exceptions = [
  // The tab bar counts what waits behind its tabs.
  [/^shared\/components\/tab-bar\//, /^(gis|info)\/[\w-]+\.service$/],
  // A test may borrow the records of those who use the tool.
  [/\.spec$/, /\.types$/],
];

/**
 * Code that no screen uses. Its classes also gather the functions of core/utils: a page that imported one would download
 * them all.
 */
const library = /^core\/utils\/library\//;
const mayUseLibrary = /^(core\/utils|dynamic-forms\/web-fields)\//;

export const layersRule = {
  meta: {
    type: 'problem',
    schema: [],
    messages: {
      up: '"{{path}}" lies above "{{home}}": layers import downwards only.',
      inside: '"{{path}}" is an inside of another area: take its service, its types or its folder "shared".',
      library: 'Take the function from its file in core/utils.',
    },
  },
  create(context) {
    const app = /^(.*\/src\/app)\/(.+\/.+)\.ts$/.exec(context.filename.replaceAll('\\', '/'));
    if (!app) return {};
    const [, root, file] = app;
    const level = (path) => {
      const at = layers.indexOf(path.split('/')[0]);
      return at < 0 ? layers.length : at;
    };
    const check = (node) => {
      const from = String(node.source?.value ?? '');
      let path;
      if (from.startsWith('@app/')) path = from.slice('@app/'.length);
      else if (from.startsWith('.')) path = relative(root, posix.join(dirname(context.filename), from));
      else return;
      if (path.startsWith('..')) return;
      const [home, area] = [file.split('/')[0], path.split('/')[0]];
      if (library.test(path) && !mayUseLibrary.test(file)) context.report({ node, messageId: 'library' });
      else if (exceptions.some(([who, what]) => who.test(file) && what.test(path))) return;
      else if (level(path) > level(file)) context.report({ node, messageId: 'up', data: { path, home } });
      else if (level(file) === layers.length && level(path) === layers.length && area !== home) {
        if (path.includes('/') && !open.test(path.slice(area.length + 1))) {
          context.report({ node, messageId: 'inside', data: { path } });
        }
      }
    };
    return {
      ImportDeclaration: check,
      ImportExpression: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
    };
  },
};
