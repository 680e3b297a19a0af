import { booleanAttribute, Component, computed, input } from '@angular/core';
import { getProdNumber } from '@app/core/utils/product-number';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { CardNumberPipe } from '@app/shared/pipes/card-number.pipe';
import type { RfclDocument } from '../cash-loan.types';
import { prepareCashLoanDetails } from './cash-loan-details';
import type { ProductCard } from '../products.types';

/** A product as a slide of the products screen. */
@Component({
  selector: 'app-product-card',
  imports: [AmountComponent, CardNumberPipe, SvgIconComponent],
  templateUrl: './product-card.component.html',
  styleUrls: ['./product-card.css', './product-card.component.css'],
  host: { '[class]': 'item().type', '[class.blocked]': 'blocked()' },
})
export class ProductCardComponent {
  readonly item = input.required<ProductCard>();
  /** A loan that waits for its signature: its terms stand in place of a balance. */
  readonly rfcl = input<RfclDocument>();
  /** With the account number, as the Faster Payments System wants it. */
  readonly sbpMode = input(false, { transform: booleanAttribute });

  protected readonly terms = computed(() => {
    const loan = this.rfcl();
    return loan && prepareCashLoanDetails(loan);
  });
  protected readonly blocked = computed(() => this.item().type === 'card' && this.item().status === 'block');
  protected readonly account = computed(() => this.sbpMode() && getProdNumber(true, this.item()));
}
