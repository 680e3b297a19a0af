import { afterRenderEffect, Component, computed, DestroyRef, ElementRef, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ApiUrlService } from '@app/core/api/api-url.service';
import { CodedFieldComponent } from '../engine/coded-field';
import type { CodedItem } from '../field-config.types';

/** Not every web view fires `scrollend`. */
const scrollEndMs = 120;

/** A choice among pictures: the one that the customer has moved into the middle, or tapped. */
@Component({
  selector: 'app-mobile-carousel',
  template: `
    @if (hostUrl()) {
      @for (item of items(); track item.code) {
        <button
          type="button"
          role="radio"
          [attr.aria-checked]="isChosen(item)"
          [attr.aria-label]="item.caption || item.code"
          [disabled]="locked()"
          (click)="write(item.code)"
        >
          @if (item.imageUrl) {
            <img [src]="hostUrl() + item.imageUrl" alt="" draggable="false" />
          }
        </button>
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: 10px;
      margin: 8px -16px 0;
      /* an eighth of the whole width, margins included: three quarters are left to each picture */
      padding: 4px calc(12.5% + 4px);
      overflow: auto hidden;
      scroll-snap-type: x mandatory;
      scrollbar-width: none;
    }
    /* iOS before 18.2 knows no scrollbar-width */
    :host::-webkit-scrollbar {
      display: none;
    }
    :host(.locked) {
      opacity: 0.4;
      pointer-events: none;
    }
    button {
      display: grid;
      flex: none;
      align-items: center;
      width: 100%;
      height: 200px;
      padding: 0;
      overflow: hidden;
      border-radius: var(--app-radius-m);
      background: var(--app-mist);
      scroll-snap-align: center;
    }
    [aria-checked='true'] {
      outline: 2px solid var(--app-green);
      outline-offset: 2px;
    }
    :host(.invalid) button {
      outline: 2px solid var(--app-red);
    }
    img {
      display: block;
      width: 100%;
      border-radius: inherit;
    }
  `,
  host: {
    'data-mark': 'edge-pulls',
    role: 'radiogroup',
    '[attr.aria-label]': 'title() + spokenError()',
    '[class.invalid]': 'invalid()',
    '[class.locked]': 'locked()',
    '(pointerdown)': 'byHand = true',
    '(focusin)': 'byHand = false',
    '(click)': 'byHand = false',
    '(wheel)': 'byHand = true',
    '(scroll)': 'moved()',
  },
})
export class MobileCarouselComponent extends CodedFieldComponent {
  readonly #slides = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly hostUrl = toSignal(inject(ApiUrlService).getApiUrl(), { requireSync: true });
  protected override readonly firstShown = 1;

  /** Only a move of the customer's own changes the value, not the browser's to what has the focus. */
  protected byHand = false;
  #scrollEnd?: ReturnType<typeof setTimeout>;

  readonly #chosen = computed(() => this.items().findIndex((item) => this.isChosen(item)));

  constructor() {
    super();
    afterRenderEffect(() => {
      if (this.hostUrl()) this.#showChosen('smooth');
    });
    // A field that was hidden has lost its scroll position.
    const sizes = new ResizeObserver(() => this.#showChosen('instant'));
    sizes.observe(this.#slides);
    inject(DestroyRef).onDestroy(() => {
      sizes.disconnect();
      clearTimeout(this.#scrollEnd);
    });
  }

  items(): readonly CodedItem[] {
    return this.config().carousel.items();
  }

  protected moved(): void {
    clearTimeout(this.#scrollEnd);
    if (this.byHand) this.#scrollEnd = setTimeout(() => this.#changeSlide(), scrollEndMs);
  }

  #changeSlide(): void {
    const item = this.items()[this.#centred()];
    if (item && !this.isChosen(item)) this.write(item.code);
  }

  #showChosen(behavior: ScrollBehavior): void {
    const chosen = this.#chosen();
    if (chosen < 0 || !this.#slides.clientWidth || chosen === this.#centred()) return;
    this.byHand = false;
    clearTimeout(this.#scrollEnd);
    this.#slides.scrollTo({ left: chosen * this.#stride(), behavior });
  }

  #centred(): number {
    return this.#slides.clientWidth ? Math.round(this.#slides.scrollLeft / (this.#stride() || 1)) : -1;
  }

  /** The distance from one slide to the next. */
  #stride(): number {
    const { scrollWidth, clientWidth, childElementCount } = this.#slides;
    return (scrollWidth - clientWidth) / Math.max(1, childElementCount - 1);
  }
}
