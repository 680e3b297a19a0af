import type { Environment, Sources } from '../src/environments/environment.types.ts';

/** Stands for the address that the page itself comes from. */
export const ownOrigin = 'https://own.invalid';

/** An iPhone serves the app's files under a scheme of their own. */
const app = ["'self'", 'capacitor:'];

/** What the page may load and whom it may talk to: the app's own files and the hosts of its settings. */
export function policy({ API_URL, CMS_URL, production, prodMode }: Environment, sources: Sources): string {
  const { content, chat, map } = sources;
  const sockets = chat.map((host) => host.replace(/^http/, 'ws'));
  // Testers enter other servers.
  const hosts = [API_URL, CMS_URL].map((address) => new URL(address).origin).filter((host) => host !== ownOrigin);
  const bank = prodMode ? hosts : ['*'];
  const directives: Record<string, readonly string[]> = {
    'default-src': ["'none'"],
    'script-src': [...app, ...chat],
    // Angular writes the styles of components into the page.
    'style-src': [...app, "'unsafe-inline'", ...chat],
    'img-src': [...app, ...(prodMode ? ['https:'] : ['*']), 'data:', 'blob:'],
    'font-src': [...app, ...chat],
    'media-src': [...app, ...chat],
    'connect-src': [...app, ...bank, ...content, ...chat, ...sockets],
    // On a phone the card provider's page has a window of its own.
    'frame-src': [...(production ? [] : ["'self'"]), ...chat],
    'base-uri': ["'self'"],
    'form-action': ["'none'"],
  };
  return Object.entries(directives)
    .map(([name, allowed]) => [name, ...new Set([...allowed, ...(map[name as keyof typeof map] ?? [])])])
    .filter(([, first]) => first)
    .map((words) => words.join(' '))
    .join('; ');
}
