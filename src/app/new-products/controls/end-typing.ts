/** A typed number counts once its field has lost the focus. On iPhones a tap elsewhere doesn't take the focus away. */
export function endTyping(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
}
