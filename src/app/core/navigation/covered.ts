import { isSignIn, type NavigationService } from './navigation.service';

/** The page in view; both pages while one replaces the other. */
export const visiblePages = 'ion-router-outlet > .ion-page:not(.ion-page-hidden)';

/** The page that holds an element. Nothing for what stands in a window. */
const pageOf = (element: Element): Element | null => element.closest('ion-router-outlet > *');

/** The page is new and hasn't come in yet: Ionic hasn't taken it up, or still hides it. */
const isComing = (page: Element): boolean => !page.matches('.ion-page:not(.ion-page-invisible)');

/** Whether another page lies over the one that holds the element. */
export const isCovered = (element: Element): boolean => !!pageOf(element)?.classList.contains('ion-page-hidden');

/** Resolves at once, or as soon as the customer has come back to the element's page. */
export async function uncovered(element: Element): Promise<void> {
  if (!isCovered(element)) return;
  await new Promise<unknown>((resolve) =>
    pageOf(element)?.addEventListener('ionViewWillEnter', resolve, { once: true }),
  );
}

/**
 * For what counts as told once the customer sees it. Resolves when he has both the app and the element's page in front of
 * him; false when by then the lock has fallen over them, he has been signed out, or is already leaving a page that has
 * only just come.
 */
export async function comesIntoView(
  navigation: Pick<NavigationService, 'current' | 'isChanging' | 'locked'>,
  element?: Element,
): Promise<boolean> {
  const page = element && pageOf(element);
  if (page && isComing(page)) {
    await new Promise((resolve) => page.addEventListener('ionViewDidEnter', resolve, { once: true }));
    if (navigation.isChanging()) return false;
  }
  while (document.hidden || (element && isCovered(element))) {
    if (element) await uncovered(element);
    if (document.hidden)
      await new Promise((resolve) => document.addEventListener('visibilitychange', resolve, { once: true }));
  }
  return !navigation.locked() && !isSignIn(navigation.current());
}
