/** XML as plain values: attributes as "@name", repeated elements as lists, an empty element as null. */
export function parseXMLresponse(xml: string): Record<string, unknown> {
  const { documentElement: root } = new DOMParser().parseFromString(xml, 'text/xml');
  // Browsers answer broken XML with a document that tells the error.
  if (root.getElementsByTagName('parsererror').length || root.nodeName === 'parsererror') {
    throw new Error('The answer is no readable XML');
  }
  return { [root.nodeName]: valueOf(root) };
}

function valueOf(element: Element): unknown {
  const attributes = Object.fromEntries(Array.from(element.attributes, ({ name, value }) => [`@${name}`, value]));
  if (!element.childNodes.length) return element.attributes.length ? attributes : null;
  const nodes = [...element.childNodes];
  // A no-break space is a text.
  const texts = nodes.filter((node) => node.nodeType === Node.TEXT_NODE && /[^ \f\n\r\t\v]/.test(node.nodeValue ?? ''));
  const data = nodes.filter((node) => node.nodeType === Node.CDATA_SECTION_NODE);
  const mixed = texts.length > 1 || data.length > 1 || (texts.length > 0 && !element.children.length);
  if (mixed) {
    const text = texts.length === nodes.length ? element.textContent : element.innerHTML;
    return element.attributes.length ? { ...attributes, '#text': text } : text;
  }
  const value: Record<string, unknown> = attributes;
  for (const { nodeValue } of texts) value['#text'] = nodeValue;
  for (const { nodeValue } of data) value['#cdata'] = nodeValue;
  for (const one of element.children) {
    const name = one.nodeName;
    const same = Array.from(element.children).filter((child) => child.nodeName === name);
    value[name] ??= same.length > 1 ? same.map(valueOf) : valueOf(one);
  }
  return value;
}
