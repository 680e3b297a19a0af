import { file } from './area.ts';

/** Stands for the bank's own address in its answers: only a request tells where the bank is. */
export const site = 'https://bank.invalid';

/** A link to a document of the bank, or back to a shop. All of them lead to one page, which shows this name. */
export const pageOf = (name: string): string => `${site}/cms/page/${encodeURIComponent(name)}`;

/** A text as a part of HTML or XML. */
export const escaped = (text: string): string => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** What a customer sees outside the app; the content is HTML. */
export const pageWith = (title: string, content: string): Response =>
  file(
    `<!doctype html>
<html lang="ru">
  <meta charset="utf-8">
  <meta name="viewport" content="width=device-width">
  <title>${escaped(title)}</title>
  <body style="max-width: 36em; margin: 2em auto; padding: 0 1em; font: 1em/1.5 sans-serif">
    <h1 style="font-size: 1.5em">${escaped(title)}</h1>
    ${content}
  </body>
</html>`,
    'text/html; charset=utf-8',
  );

/** The answer with the address at which the bank was asked. */
export async function located(answer: Response, { url }: Request): Promise<Response> {
  if (!/json|atom/.test(answer.headers.get('Content-Type') ?? '')) return answer;
  return new Response((await answer.text()).replaceAll(site, new URL(url).origin), answer);
}
