import { overlayIsOpen } from './overlays';

/** Screen readers tell that the page has changed: the focus goes to its heading, unless the page has put it elsewhere. */
export function readHeadings(): void {
  const read = ({ target }: Event): void => {
    const page = target as Element;
    if (overlayIsOpen() || page.contains(document.activeElement)) return;
    const heading = page.querySelector('h1');
    if (!heading) return;
    heading.tabIndex = -1;
    heading.focus({ preventScroll: true });
  };
  // Ionic's events of a page don't bubble.
  document.addEventListener('ionViewDidEnter', read, { capture: true });
}
