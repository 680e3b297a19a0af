import { booleanAttribute, Component, input, output } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { SliderComponent } from '@app/shared/components/slider/slider.component';
import type { SliderChange } from '@app/shared/components/slider/slider.types';
import type { RfclDocument } from '../cash-loan.types';
import type { ProductCard, ShortProductCard } from '../products.types';
import { ProductCardComponent } from './product-card.component';
import { ShortProductCardComponent } from './short-product-card.component';

/**
 * Chooses a product by swiping through the cards. Tells the id of the one in front: when the cards come, when another
 * list of them comes, and after each swipe.
 */
@Component({
  selector: 'app-products-slider',
  imports: [ProductCardComponent, ShortProductCardComponent, SliderComponent],
  template: `
    <app-slider
      noAdditionalSlidesStyling
      [slides]="cards()"
      [initialId]="initialId() ?? control()?.value"
      [initialIndex]="initialIndex()"
      [disabled]="disabled()"
      [attr.aria-label]="label() ?? (shortType() ? 'Счет списания' : null)"
      (change)="settled($event)"
    >
      <ng-template let-card>
        @if (shortType()) {
          <app-short-product-card
            [item]="card"
            [fullProductNumberInfo]="fullProductNumberInfo()"
            [cardNumberAlias]="cardNumberAlias()"
          />
        } @else {
          <app-product-card [item]="card" [rfcl]="rfcl()" [sbpMode]="sbpMode()" />
        }
      </ng-template>
    </app-slider>
  `,
  styles: ':host { display: block; }',
})
export class ProductsSliderComponent {
  /** `ShortProductCard`s with `shortType`, else `ProductCard`s. */
  readonly cards = input<readonly (ProductCard | ShortProductCard)[] | null>();
  /** What screen readers call the choice. Short cards mostly choose the account that pays, and are called so. */
  readonly label = input<string>();
  readonly shortType = input(false, { transform: booleanAttribute });
  readonly fullProductNumberInfo = input(false, { transform: booleanAttribute });
  readonly cardNumberAlias = input<string>();
  /** The product shown first; without it, the one that `control` holds already, or the one at `initialIndex`. */
  readonly initialId = input<string>();
  readonly initialIndex = input(0);
  /** Gets the id of the product in front. */
  readonly control = input<AbstractControl | null>();
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly sbpMode = input(false, { transform: booleanAttribute });
  readonly rfcl = input<RfclDocument>();

  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly change = output<string>();

  protected settled({ item }: SliderChange<ProductCard | ShortProductCard>): void {
    this.control()?.setValue(item.id);
    this.change.emit(item.id);
  }
}
