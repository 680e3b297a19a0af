import { booleanAttribute, Component, input, output } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import type { ShortProductCard } from '../products.types';

/** Chooses a product by swiping through its card. */
@Component({
  selector: 'app-products-slider',

  template: '',
})
export class ProductsSliderComponent {
  readonly cards = input<readonly ShortProductCard[]>([]);
  readonly shortType = input<unknown>();
  readonly fullProductNumberInfo = input<unknown>();
  readonly cardNumberAlias = input<string>();
  readonly initialId = input<string>();
  readonly initialIndex = input(0);
  readonly control = input<AbstractControl | null>();
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly sbpMode = input<unknown>();
  readonly rfcl = input<unknown>();
  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly change = output<string>();
}
