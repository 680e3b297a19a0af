/** The iPhone SE of 2020 and of 2022. */
const withHomeButton = ['iPhone12,8', 'iPhone14,6'];
const iPhoneX = ['iPhone10,3', 'iPhone10,6'];

/** The iPhone X, and every later one without a home button, also those yet to come. */
export function isNotched(model: string): boolean {
  const generation = Number(/^iPhone(\d+),/.exec(model)?.[1]);
  return generation > 10 ? !withHomeButton.includes(model) : iPhoneX.includes(model);
}

/**
 * Reports whether the page lies under the phone's status bar. On Android that depends on the web view, which learns of it
 * only after the first page has been shown.
 */
export function watchStatusBar(report: (isAbovePage: boolean) => void): void {
  const probe = document.createElement('div');
  probe.style.cssText = 'position: fixed; visibility: hidden; width: 1px; height: env(safe-area-inset-top)';
  document.body.append(probe);
  new ResizeObserver((entries) => report(entries.some(({ contentRect }) => contentRect.height > 0))).observe(probe);
}
