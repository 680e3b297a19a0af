const tags =
  'a address article aside b blockquote br caption center code col colgroup dd del div dl dt em figcaption font h1 h2 ' +
  'h3 h4 h5 h6 hr i img ins li mark ol p pre q s section small span strike strong sub sup table tbody td tfoot th ' +
  'thead tr u ul';
const addresses = ['href', 'src'];
const attributes = 'align alt color colspan height rowspan size start style title type valign value width'.split(' ');

/**
 * Formatted text from the bank as nodes to put into the page: headings, lists, tables, inline styles and links stay,
 * whatever runs or sends anything goes.
 */
export async function safeHtml(html: string): Promise<DocumentFragment> {
  const { default: purifier } = await import('dompurify');
  const content = purifier.sanitize(html, {
    ALLOWED_TAGS: tags.split(' '),
    ALLOWED_ATTR: [...addresses, ...attributes],
    // Every attribute that isn't listed here has to match the pattern for addresses.
    ADD_URI_SAFE_ATTR: attributes,
    ALLOW_ARIA_ATTR: false,
    ALLOW_DATA_ATTR: false,
    // Full addresses only: a relative one would lead into the app itself.
    ALLOWED_URI_REGEXP: /^(https?|mailto|skype|sms|tel|tg|viber|whatsapp):/i,
    RETURN_DOM_FRAGMENT: true,
  });
  return content ?? document.createDocumentFragment();
}
