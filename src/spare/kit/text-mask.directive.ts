/*
 * Attaches a Maskito mask to an input that is a direct child of the host, and exchanges it when
 * the given mask changes.
 */
import { afterRenderEffect, Directive, ElementRef, inject, input } from '@angular/core';
import { Maskito } from '@maskito/core';
import { maskitoOptions } from '@app/core/utils/mask-input';
import type { InputMask } from '@app/core/utils/masks';

/** Puts a mask on the first input among the children of its element. */
@Directive({ selector: '[appTextMask]' })
export class TextMaskDirective {
  readonly TextMask = input<InputMask>();

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Waits for rendering, because the children don't exist yet while the constructor runs.
    afterRenderEffect((onCleanup) => {
      const options = maskitoOptions({ mask: this.TextMask() ?? false });
      const element = [...host.children].find((child) => child instanceof HTMLInputElement);
      if (!options || !element) return;
      const mask = new Maskito(element, options);
      // Runs before the next pass and on destruction, so two masks don't work on one input.
      onCleanup(() => mask.destroy());
    });
  }
}
