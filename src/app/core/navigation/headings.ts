import { visiblePages } from './covered';
import { overlayIsOpen, overlaysGone } from './overlays';

/** The focus goes to the result that the page tells, or to its heading: from there screen readers and keys go on. */
function read(page: HTMLElement): void {
  // A page that is still loading may have no heading yet: it is read from its beginning.
  const heading = page.querySelector<HTMLElement>('[role=status] h2') ?? page.querySelector('h1, ion-modal h2') ?? page;
  heading.tabIndex = -1;
  heading.focus({ preventScroll: true });
}

/** Screen readers tell that the page has changed, unless the page has put the focus elsewhere. */
export function readHeadings(): void {
  const enter = ({ target }: Event): void => {
    const page = target as HTMLElement;
    if (overlayIsOpen()) void readStep();
    else if (!page.contains(document.activeElement)) read(page);
  };
  // Ionic's events of a page don't bubble.
  document.addEventListener('ionViewDidEnter', enter, { capture: true });
  // A window has the name of its page. By then Ionic knows where the focus was, to give it back.
  document.addEventListener('ionModalDidPresent', ({ target }) =>
    setTimeout(() => {
      if (document.activeElement === target) read(target as HTMLElement);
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
