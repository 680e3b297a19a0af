import { visiblePages } from './covered';
import { overlayIsOpen, overlaysGone } from './overlays';

/** The result that the page or window tells, or its heading: from there screen readers and keys go on. */
const headingOf = (place: HTMLElement): HTMLElement | null =>
  place.querySelector<HTMLElement>('[role=status] h2') ?? place.querySelector(':is(h1, ion-modal h2):not(:empty)');

/** A page without a title, or one that is still loading, has nothing in its heading: it is read from its beginning. */
function read(page: HTMLElement): void {
  const start = headingOf(page) ?? page;
  start.tabIndex = -1;
  start.focus({ preventScroll: true });
}

/** On each page the control that was pressed last. On an iPhone it doesn't get the focus. */
const pressed = new WeakMap<Element, HTMLElement>();

function notePressed({ target }: Event): void {
  const control = (target as Element).closest<HTMLElement>('button, [role=button], a, ion-item');
  const page = control?.closest('ion-router-outlet > .ion-page');
  if (page) pressed.set(page, control!);
}

/** Who steps back goes on where he has left the page, not at the top of a long list. */
function goOn(page: HTMLElement): boolean {
  const control = pressed.get(page);
  // Ionic's rows have their button within.
  (control?.shadowRoot?.querySelector('button') ?? control)?.focus({ preventScroll: true });
  return page.contains(document.activeElement);
}

/**
 * Screen readers tell that the page has changed, unless the page has put the focus elsewhere. `hasReturned` tells a step
 * back from other ways to a page that Ionic has kept.
 */
export function readHeadings(hasReturned: () => boolean): void {
  const enter = ({ target }: Event): void => {
    const page = target as HTMLElement;
    if (overlayIsOpen()) void readStep();
    else if (!page.contains(document.activeElement) && !(hasReturned() && goOn(page))) read(page);
  };
  document.addEventListener('click', notePressed, { capture: true });
  // Ionic's events of a page don't bubble.
  document.addEventListener('ionViewDidEnter', enter, { capture: true });
  // A window has the name of its page: without a heading it keeps the focus, so that its name is told. By then Ionic knows
  // where the focus was, to give it back.
  document.addEventListener('ionModalDidPresent', ({ target }) =>
    setTimeout(() => {
      const modal = target as HTMLElement;
      if (document.activeElement === modal && headingOf(modal)) read(modal);
    }),
  );
}

/**
 * The page stays, but goes on to another step, in which `changed` stands. What had the focus may have gone with the last
 * one. Who types, or is elsewhere on the page, is left there.
 */
export async function readStep(changed?: Element): Promise<void> {
  // By then the step is drawn, and a window that led to it, like the one for the code, has closed.
  await new Promise(requestAnimationFrame);
  await overlaysGone();
  const [page, another] = document.querySelectorAll<HTMLElement>(visiblePages);
  // Of two pages one is coming in, and will be read then. What stands in a window is in neither.
  if (!page || another || (changed && !page.contains(changed))) return;
  if (document.activeElement?.matches('body, :disabled, .ion-page, h1')) read(page);
}
