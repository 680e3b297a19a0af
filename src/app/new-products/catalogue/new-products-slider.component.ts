import { Component, computed, inject, input, signal, viewChild } from '@angular/core';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { SliderComponent } from '@app/shared/components/slider/slider.component';
import { NewCardService } from '../new-card.service';
import { NewDepositService } from '../new-deposit.service';
import type { NewProductBanner } from './banner.types';

/** Each catalogue counts its ids by itself, so a slide is known by the banner's type and id. */
interface Slide {
  readonly id: string;
  readonly banner: NewProductBanner;
}

/** The bank's offers. A tap opens the form of the one in view. */
@Component({
  selector: 'app-new-products-slider',
  imports: [SliderComponent],
  template: `
    @if (slides().length) {
      <app-slider
        noIndent
        noAdditionalSlidesStyling
        [padding]="0"
        [slides]="slides()"
        (change)="activeId.set($event.item.id)"
      >
        <ng-template let-slide>
          @let banner = bannerOf(slide);
          <button type="button" class="banner" [style.--picture]="banner.bgImage" (click)="goToProduct(banner)">
            <span class="caption">{{ banner.caption }}</span>
            <span class="description">{{ banner.description }}</span>
          </button>
        </ng-template>
      </app-slider>
      <div class="dots">
        @for (slide of slides(); track slide.id) {
          <button
            type="button"
            class="dot"
            [class.now]="slide.id === activeId()"
            [attr.aria-label]="slide.banner.caption"
            [attr.aria-current]="slide.id === activeId()"
            (click)="selectBanner(slide)"
          ></button>
        }
      </div>
    }
  `,
  styleUrl: './new-products-slider.component.css',
})
export class NewProductsSliderComponent {
  readonly #cards = inject(NewCardService);
  readonly #deposits = inject(NewDepositService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);

  readonly banners = input<readonly NewProductBanner[]>();

  protected readonly slides = computed(() =>
    (this.banners() ?? []).map((banner): Slide => ({ id: `${banner.type} ${banner.id}`, banner })),
  );
  protected readonly activeId = signal<string | undefined>(undefined);
  protected readonly slider = viewChild<SliderComponent<Slide>>(SliderComponent);

  /** Gives the slide a type, which it lacks inside the slider's template. */
  protected bannerOf = ({ banner }: Slide): NewProductBanner => banner;

  protected selectBanner({ id }: Slide): void {
    this.slider()?.setSlideById(id, true);
  }

  protected readonly goToProduct = oneAtATime(async (banner: NewProductBanner) => {
    try {
      await this.#openForm(banner);
    } catch {
      // The offer could not be loaded: the banner stays.
    }
  });

  /** Opens nothing when the offer has left the catalogue. */
  async #openForm({ type, id }: NewProductBanner): Promise<void> {
    if (type === 'credit') {
      await this.#navigation.forward('product/new-product/credit-form', { id: String(id) });
    } else if (type === 'card') {
      const card = await this.#find(this.#cards.getCardById(Number(id)));
      if (card) await this.#navigation.forward('product/new-product/card-form', { card });
    } else {
      const deposit = await this.#find(this.#deposits.getDepositById(Number(id)));
      if (deposit) await this.#navigation.forward('product/new-product/deposit-form', { deposit });
    }
  }

  #find<T>(offer: Promise<T>): Promise<T> {
    return this.#here(this.#loader.during(offer));
  }
}
