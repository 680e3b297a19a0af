/**
 * Keeps the folders below src/app apart. The phone layer knows nobody above it. An area takes from another area
 * its services, its types, its routes and what lies in its folder `shared`; the rest is the area's own business.
 */
const common = new Set(['core', 'shared', 'platform']);
const open = /\.(service|types|routes|guard)$|^shared\//;

export const layers = {
  meta: {
    type: 'problem',
    schema: [],
    messages: {
      phone: 'The phone layer imports nothing from the app.',
      inside: '"{{path}}" is an inside of "{{area}}": take its service, its types or its folder "shared".',
    },
  },
  create(context) {
    const home = context.filename.replaceAll('\\', '/').match(/\/src\/app\/([^/]+)\//)?.[1];
    const check = (node) => {
      const found = String(node.source?.value ?? '').match(/^@app\/([^/]+)\/(.+)$/);
      if (!found || !home) return;
      const [, area, path] = found;
      if (home === 'platform' && area !== 'platform') context.report({ node, messageId: 'phone' });
      else if (area !== home && !common.has(area) && !open.test(path)) {
        context.report({ node, messageId: 'inside', data: { path, area } });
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
