/**
 * Enter that is held presses once: the browser repeats it, and would press again what it has opened, closed or paid.
 * Elsewhere than in a text of several lines, nobody holds it on purpose.
 */
function ignoreHeldEnter(event: KeyboardEvent): void {
  if (event.key !== 'Enter' || !event.repeat || (event.target as Element).matches('textarea')) return;
  event.preventDefault();
  event.stopImmediatePropagation();
}

/** Watches the customer's keyboard. The buttons' focus ring is for who moves by keys, not for who taps or clicks. */
export function watchKeys(): void {
  const options = { capture: true };
  const { classList } = document.documentElement;
  document.addEventListener('keydown', ignoreHeldEnter, options);
  document.addEventListener('keydown', ({ key }) => key === 'Tab' && classList.remove('by-pointer'), options);
  document.addEventListener('pointerdown', () => classList.add('by-pointer'), options);
}
