import { afterRenderEffect, Component, DestroyRef, ElementRef, inject, input, signal } from '@angular/core';
import { watchDrags } from '@app/shared/components/drag';

/** A row that scrolls sideways and fades out at the edges beyond which it goes on. */
@Component({
  selector: 'app-scroll-row',
  template: '<ng-content />',
  styles: `
    :host {
      --start-fade: 0px;
      --end-fade: 0px;

      position: relative;
      display: flex;
      overflow: auto hidden;
      overscroll-behavior-x: contain;
      /* above --steady nothing fades: there the row hangs over the edge of a green band */
      mask:
        linear-gradient(#000 0 0) 0 0 / 100% var(--steady, 0) no-repeat,
        linear-gradient(90deg, #0000, #000 var(--start-fade) calc(100% - var(--end-fade)), #0000);
      scrollbar-width: none;
      transition:
        opacity 600ms,
        --start-fade 150ms,
        --end-fade 150ms;
    }
    /* iOS before 18.2 knows no scrollbar-width */
    :host::-webkit-scrollbar {
      display: none;
    }
    :host(.left-fade) {
      --start-fade: var(--fade, 24px);
    }
    :host(.right-fade) {
      --end-fade: var(--fade, 24px);
    }
  `,
  host: {
    '[attr.data-mark]': "before() ? 'edge-pulls' : null",
    '[class.left-fade]': 'before()',
    '[class.right-fade]': 'after()',
    '(scroll)': 'measure()',
  },
})
export class ScrollRowComponent {
  readonly #row = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** What the row shows: it is measured again when that changes. */
  readonly content = input<unknown>();

  protected readonly before = signal(false);
  protected readonly after = signal(false);

  constructor() {
    afterRenderEffect(() => {
      this.content();
      this.measure();
    });
    const sizes = new ResizeObserver(() => this.measure());
    sizes.observe(this.#row);
    inject(DestroyRef).onDestroy(() => sizes.disconnect());
    if (matchMedia('(pointer: fine)').matches) this.#followMouse();
  }

  protected measure(): void {
    const { scrollLeft, clientWidth, scrollWidth } = this.#row;
    this.before.set(scrollLeft > 0);
    this.after.set(scrollWidth - scrollLeft - clientWidth >= 1);
  }

  /** A mouse without a sideways wheel would never reach the end. */
  #followMouse(): void {
    let start = 0;
    const stop = watchDrags(this.#row, {
      axis: 'x',
      claim: () => {
        start = this.#row.scrollLeft;
        return this.#row.scrollWidth > this.#row.clientWidth;
      },
      move: (distance) => (this.#row.scrollLeft = start - distance),
      end: () => undefined,
    });
    inject(DestroyRef).onDestroy(stop);
  }
}
