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
