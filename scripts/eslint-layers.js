import { posix } from 'node:path';

/**
 * The folders below src/app, from the lowest to the highest: each imports only from those before it. Every folder after
 * `shared` is an area. From another area one takes its services, its types, its routes, its guards and what lies in its
 * folder `shared`; the rest is the area's own business.
 */
const order = [
  'platform',
  'core',
  'shared',
  'accounts',
  'documents',
  'dynamic-forms',
  'sbp',
  'new-products',
  'payment',
  'gis',
  'operations',
  'products',
  'home',
  'info',
  'references',
  'other',
  'shell',
];
const open = /\.(service|types|routes|guard)$|^shared\//;

/** The few ways up that are meant: the importing file, and what it may take. */
const exceptions = [
  // The tab bar counts what waits behind its tabs.
  [/^shared\/components\/tab-bar\//, /^(gis|info)\/[\w-]+\.service$/],
  // The tab "Ещё" signs the customer out, and its settings change his PIN.
  [/^other\//, /^shell\/.+\.service$/],
  // A test may borrow the records of those who use the tool.
  [/\.spec$/, /\.types$/],
];

/** Fields that no screen uses. They are loaded through the registry alone, so that no page downloads them. */
const registry = 'dynamic-forms/engine/component-registry';

export const layersRule = {
  meta: {
    type: 'problem',
    schema: [],
    messages: {
      up: '"{{path}}" lies above "{{home}}": folders import downwards only, in the order of scripts/eslint-layers.js.',
      inside: '"{{path}}" is an inside of another area: take its service, its types or its folder "shared".',
      spare: 'No screen uses what lies in src/spare: only the component registry loads it.',
    },
  },
  create(context) {
    const app = /^.*\/src\/app\/(.+\/.+)\.ts$/.exec(context.filename.replaceAll('\\', '/'));
    if (!app) return {};
    const [, file] = app;
    const home = file.split('/')[0];
    const isArea = (folder) => order.indexOf(folder) > order.indexOf('shared');
    const check = (node) => {
      const from = String(node.source?.value ?? '');
      let path;
      if (from.startsWith('@app/')) path = from.slice('@app/'.length);
      else if (from.startsWith('@spare/')) path = from.replace('@', '../');
      else if (from.startsWith('.')) path = posix.join(posix.dirname(file), from);
      else return;
      if (path.startsWith('../spare/') && file !== registry) context.report({ node, messageId: 'spare' });
      const area = path.split('/')[0];
      if (path.startsWith('..') || area === home || exceptions.some(([who, what]) => who.test(file) && what.test(path)))
        return;
      if (order.indexOf(area) > order.indexOf(home)) context.report({ node, messageId: 'up', data: { path, home } });
      else if (isArea(area) && !open.test(path.slice(area.length + 1)))
        context.report({ node, messageId: 'inside', data: { path } });
    };
    return {
      ImportDeclaration: check,
      ImportExpression: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
    };
  },
};
