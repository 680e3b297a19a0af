/** Presses a key. False when the page has prevented its default. */
export const press = (element: Element, key: string, modifiers: KeyboardEventInit = {}): boolean =>
  element.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true, ...modifiers }));
