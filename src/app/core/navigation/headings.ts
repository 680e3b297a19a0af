import { overlayIsOpen } from './overlays';

/** Screen readers tell that the page has changed: the focus goes to its heading, unless the page has put it elsewhere. */
export function readHeadings(): void {
  const read = ({ target }: Event): void => {
    const page = target as HTMLElement;
    if (overlayIsOpen() || page.contains(document.activeElement)) return;
    // A page that is still loading may have no heading yet: it is read from its beginning.
    const heading = page.querySelector('h1') ?? page;
    heading.tabIndex = -1;
    heading.focus({ preventScroll: true });
  };
  // Ionic's events of a page don't bubble.
  document.addEventListener('ionViewDidEnter', read, { capture: true });
}
