import { Directive, effect, ElementRef, inject, input } from '@angular/core';
import { safeHtml } from '@app/core/utils/safe-html';
import { openOutside } from '@app/platform/browser';

/** Shows formatted text from the bank: `<div [appSafeHtml]="text"></div>`. Its links open outside the app. */
@Directive({
  selector: '[appSafeHtml]',
  // `contain` keeps the text within its element, however its own styles position it.
  host: {
    class: 'app-formatted',
    '[style.display]': '"block"',
    '[style.contain]': '"paint"',
    '(click)': 'follow($event)',
  },
})
export class SafeHtmlDirective {
  readonly appSafeHtml = input<string | null>();

  readonly #element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    effect(async (onCleanup) => {
      let current = true;
      onCleanup(() => (current = false));
      const content = await safeHtml(this.appSafeHtml() ?? '');
      if (current) this.#element.replaceChildren(content);
    });
  }

  protected follow(event: Event): void {
    const link = (event.target as Element).closest('a');
    if (!link) return;
    event.preventDefault();
    void openOutside(link.href);
  }
}
