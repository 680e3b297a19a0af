import type { Locator, Page } from '@playwright/test';

/** Of an element that has come to rest. */
export async function middleOf(element: Locator): Promise<{ x: number; y: number }> {
  await element.click({ trial: true });
  const { x, y, width, height } = (await element.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

/** Two quick taps. The second may meet what the first has brought, and doesn't hit quite the same point. */
export async function tapTwice(element: Locator): Promise<void> {
  const page = element.page();
  const { x, y } = await middleOf(element);
  // Until a customer would have seen what came, the place of the last tap ignores him.
  await page.waitForTimeout(1000);
  // A finger doesn't wait until a busy phone has heard its first tap.
  const first = page.touchscreen.tap(x, y);
  await page.waitForTimeout(150);
  await Promise.all([first, page.touchscreen.tap(x + 3, y + 2)]);
}

/** A finger on the glass. Unlike the mouse's, its events all go to the element that it came down on. */
export async function finger(page: Page) {
  const browser = await page.context().newCDPSession(page);
  let at = { x: 0, y: 0 };
  const touch = async (type: 'touchStart' | 'touchMove' | 'touchEnd'): Promise<void> => {
    await browser.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : [at] });
    await page.evaluate(() => new Promise(requestAnimationFrame));
  };
  return {
    /** On the middle of the element, once it has come to rest, or at `x` there; without one, where it was lifted. */
    async down(element?: Locator, x?: number): Promise<void> {
      if (element) at = await middleOf(element);
      if (x !== undefined) at.x = x;
      await touch('touchStart');
    },
    async move(right: number, down: number): Promise<void> {
      const steps = 8;
      for (let step = 0; step < steps; step++) {
        at = { x: at.x + right / steps, y: at.y + down / steps };
        await touch('touchMove');
      }
    },
    up: () => touch('touchEnd'),
  };
}

/** Slides a row open, to the options at its end. */
export async function slideOpen(row: Locator): Promise<void> {
  const hand = await finger(row.page());
  await hand.down(row);
  await hand.move(-120, 0);
  await hand.up();
}
