/**
 * Enter that is held presses once: the browser repeats it, and would press again what it has opened, closed or paid.
 * Elsewhere than in a text of several lines, nobody holds it on purpose.
 */
function ignoreHeldEnter(event: KeyboardEvent): void {
  if (event.key !== 'Enter' || !event.repeat || (event.target as Element).matches('textarea')) return;
  event.preventDefault();
  event.stopImmediatePropagation();
}

export function watchKeys(): void {
  document.addEventListener('keydown', ignoreHeldEnter, { capture: true });
}
