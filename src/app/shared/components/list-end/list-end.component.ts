import { Component, effect, ElementRef, inject, input, output } from '@angular/core';

/**
 * Stands after the last row of a list that comes page by page, and asks for the next page when it comes into view.
 * Ionic's infinite scroll waits for a scroll: on a tablet the first page may leave nothing to scroll.
 */
@Component({
  selector: 'app-list-end',
  template: '',
  styles: `
    /* comes into view before the last row does */
    :host {
      display: block;
      height: 100px;
      margin-top: -100px;
      pointer-events: none;
    }
  `,
})
export class ListEndComponent {
  /** The rows so far. With each page the end is looked for anew: it may still be in view. */
  readonly after = input.required<unknown>();
  /** Whether to expect further rows. Without them only a scroll to the end asks, not the end of a short list. */
  readonly likely = input(true);
  readonly reached = output<void>();

  constructor() {
    const host = inject<ElementRef<Element>>(ElementRef).nativeElement;
    effect((onCleanup) => {
      this.after();
      let isScrolled = this.likely();
      const sight = new IntersectionObserver((entries) => {
        if (isScrolled && entries.at(-1)?.isIntersecting) this.reached.emit();
        isScrolled = true;
      });
      sight.observe(host);
      onCleanup(() => sight.disconnect());
    });
  }
}
