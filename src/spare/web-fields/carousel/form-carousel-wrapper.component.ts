import { Component } from '@angular/core';
import type { CodedItem } from '@app/dynamic-forms/field-config.types';
import { CodedFieldComponent } from '@app/dynamic-forms/engine/coded-field';
import { FormCarouselComponent } from './form-carousel.component';

/** A choice of one code from a row of pictures. */
@Component({
  selector: 'app-form-carousel-wrapper',
  imports: [FormCarouselComponent],
  template: `
    <app-form-carousel
      role="group"
      [attr.aria-label]="component().title"
      [slides]="items()"
      [initialIndex]="chosenIndex()"
      [disabled]="locked()"
      (selectSlide)="write($event.code)"
    />
  `,
})
export class FormCarouselWrapperComponent extends CodedFieldComponent {
  items(): readonly CodedItem[] {
    return this.config().carousel.items();
  }
}
