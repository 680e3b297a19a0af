import { Component, inject } from '@angular/core';
import { ApiUrlService } from '@app/core/api/api-url.service';
import type { CodedItem } from '../field-config.types';
import { CodedFieldComponent } from './coded-field';

/** One of several pictures: the one in the middle, or a tapped one. */
@Component({
  selector: 'app-mobile-carousel',
  template: `
    <div class="slides" role="radiogroup" [class.locked]="locked()" [attr.aria-label]="title()">
      @for (item of items(); track item.code) {
        <button
          type="button"
          role="radio"
          [attr.aria-checked]="isChosen(item)"
          [attr.aria-label]="item.caption || item.code"
          [disabled]="locked()"
          (click)="write(item.code)"
        >
          <img [src]="host + item.imageUrl" alt="" />
        </button>
      }
    </div>
  `,
  styles: `
    .slides {
      display: flex;
      gap: 10px;
      margin-inline: -16px;
      padding: 4px 16px;
      overflow: auto hidden;
      scroll-snap-type: x mandatory;
      scrollbar-width: none;
    }
    .locked {
      opacity: 0.4;
    }
    button {
      flex: none;
      width: 75%;
      height: 200px;
      padding: 0;
      overflow: hidden;
      border: 2px solid transparent;
      border-radius: var(--app-radius-m);
      background: var(--app-mist);
      scroll-snap-align: center;
    }
    [aria-checked='true'] {
      border-color: var(--app-green);
    }
    img {
      width: 100%;
    }
  `,
})
export class MobileCarouselComponent extends CodedFieldComponent {
  protected readonly host = inject(ApiUrlService).apiUrl;

  items(): readonly CodedItem[] {
    return this.config().carousel.items();
  }
}
