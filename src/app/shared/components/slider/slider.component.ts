import { NgTemplateOutlet } from '@angular/common';
import { booleanAttribute, Component, contentChild, input, output, TemplateRef } from '@angular/core';
import type { SliderChange, SliderItem } from './slider.types';

/**
 * Endless carousel of cards. The template inside draws one card:
 * `<app-slider [slides]="cards()"><ng-template let-card>…</ng-template></app-slider>`.
 */
@Component({
  selector: 'app-slider',
  imports: [NgTemplateOutlet],
  template: `
    @for (item of slides(); track $index) {
      @if (template(); as template) {
        <ng-container *ngTemplateOutlet="template; context: { $implicit: item }" />
      }
    }
  `,
})
export class SliderComponent<T extends SliderItem> {
  readonly slides = input<readonly T[] | null>();
  readonly initialId = input<unknown>();
  readonly initialIndex = input(0);
  readonly disabled = input(false, { transform: booleanAttribute });
  /** Cards as wide as the carousel: no neighbours look in. */
  readonly noIndent = input(false, { transform: booleanAttribute });
  /** Cards without shadow and corners. */
  readonly noAdditionalSlidesStyling = input(false, { transform: booleanAttribute });
  /** Pixels between two cards. */
  readonly padding = input(16);

  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly change = output<SliderChange<T>>();

  protected readonly template = contentChild(TemplateRef);

  /** Shows the first card with that id, or the one to begin with when none has it. */
  setSlideById(_id: unknown, _animate = false): void {
    throw new Error('not built yet');
  }
}
