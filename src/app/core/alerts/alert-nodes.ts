/**
 * Words that stand out in the text of an alert. Everything there is text: nothing of it is read as markup.
 * @spare
 */
export const bold = (text: string): HTMLElement => element('b', text);
export const red = (text: string): HTMLElement => element('em', text);

function element(tag: string, text: string): HTMLElement {
  const made = document.createElement(tag);
  made.textContent = text;
  return made;
}
