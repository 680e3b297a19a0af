import { booleanAttribute, Component, input } from '@angular/core';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { CardNumberPipe } from '@app/shared/pipes/card-number.pipe';
import type { ShortProductCard } from '../products.types';
import { ShortProductNumberPipe } from './short-product-number.pipe';

/** A product in an account picker: what is on it, and its name or account number. */
@Component({
  selector: 'app-short-product-card',
  imports: [AmountComponent, CardNumberPipe, ShortProductNumberPipe, SvgIconComponent],
  template: `
    @let product = item();
    @if (product.type !== 'new') {
      <div class="top">
        @if (product.type === 'info') {
          <span class="choice">{{ product.name }}</span>
        } @else {
          <app-amount [value]="product.balance" [currency]="product.currencyCode" />
          <app-svg-icon class="icon" svgClass="inherit-sizes" [icon]="product.icon" />
        }
      </div>
    }
    @if (product.type !== 'info') {
      <div class="name">
        @if (fullProductNumberInfo()) {
          Счёт: {{ product.number ? (product | shortProductNumber) : '' }}
        } @else {
          {{ product.name }} {{ product.number ? (cardNumberAlias() || product.number | cardNumber) : '' }}
        }
      </div>
    }
  `,
  styleUrls: ['./product-card.css', './short-product-card.component.css'],
  host: { '[class]': 'item().type' },
})
export class ShortProductCardComponent {
  readonly item = input.required<ShortProductCard>();
  /** The account number in place of the name. */
  readonly fullProductNumberInfo = input(false, { transform: booleanAttribute });
  /** Shown in place of the product's own number. */
  readonly cardNumberAlias = input<string>();
}
