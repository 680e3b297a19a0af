import { isSignIn, type NavigationService } from './navigation.service';

/** The page in view; both pages while one replaces the other. */
export const visiblePages = 'ion-router-outlet > .ion-page:not(.ion-page-hidden)';

/** The page that holds an element. Nothing for what stands in a window. */
const pageOf = (element: Element): Element | null => element.closest('ion-router-outlet > .ion-page');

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
 * him; false when by then the lock has fallen over them, or he has been signed out.
 */
export async function comesIntoView(
  navigation: Pick<NavigationService, 'current' | 'locked'>,
  element?: Element,
): Promise<boolean> {
  while (document.hidden || (element && isCovered(element))) {
    if (element) await uncovered(element);
    if (document.hidden)
      await new Promise((resolve) => document.addEventListener('visibilitychange', resolve, { once: true }));
  }
  return !navigation.locked() && !isSignIn(navigation.current());
}
