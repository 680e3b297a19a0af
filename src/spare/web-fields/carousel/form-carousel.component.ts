import { Component, inject, input, linkedSignal, output } from '@angular/core';
import { ApiUrlService } from '@app/core/api/api-url.service';
import type { CodedItem } from '@app/dynamic-forms/field-config.types';
import { ConfigUtilService } from '../../library/config-util.service';

/** One picture at a time, and a dot for each to call it up. */
@Component({
  selector: 'app-form-carousel',
  template: `
    @for (slide of slides(); track slide.code) {
      @if ($index === activeId() && slide.imageUrl) {
        <img [src]="HOST_URL + slide.imageUrl" [alt]="slide.description ?? ''" />
      }
    }
    <div class="dots">
      @for (slide of slides(); track slide.code) {
        <button
          type="button"
          [attr.aria-label]="slide.description || slide.caption || slide.code"
          [attr.aria-pressed]="$index === activeId()"
          [disabled]="disabled()"
          (click)="activeId.set($index); selectSlide.emit(slide)"
        ></button>
      }
    </div>
  `,
  styleUrl: './form-carousel.component.css',
})
export class FormCarouselComponent {
  readonly slides = input<readonly CodedItem[]>([]);
  /** The slide to show until a dot is tapped or another number comes. With -1 there is none. */
  readonly initialIndex = input(0);
  readonly disabled = input(false);

  readonly selectSlide = output<CodedItem>();

  protected readonly activeId = linkedSignal(this.initialIndex);
  protected readonly HOST_URL = inject(ConfigUtilService).adminConfig?.data?.host ?? inject(ApiUrlService).apiUrl;
}
