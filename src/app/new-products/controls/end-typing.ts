/** A tap leaves the focus where it is on iPhones. A number counts once its field has lost the focus. */
export function endTyping(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
}
