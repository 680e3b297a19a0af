import { booleanAttribute, Component, computed, input } from '@angular/core';
import { currencySymbol } from '@app/core/utils/currencies';
import { readSum } from '@app/core/utils/money';
import { formatAmount } from '@app/shared/pipes/formats';

const nbsp = '\u00a0';

/** An amount of which the eye catches the whole part: kopecks and currency are smaller. A sum that can't be read is "—". */
@Component({
  selector: 'app-amount',
  template: `{{ parts()[0] }}<small>{{ parts()[1] }}</small>`,
  styles: `
    small {
      font-size: 0.76em;
      font-weight: 500;
    }
  `,
  host: { class: 'app-sum' },
})
export class AmountComponent {
  readonly value = input<unknown>();
  /** Numeric code or letters. */
  readonly currency = input<string | number | null>();
  /** Money that came or went: its sign stands apart. */
  readonly signed = input(false, { transform: booleanAttribute });

  protected readonly parts = computed(() => {
    const value = readSum(this.value());
    if (Number.isNaN(value)) return ['—', ''];
    const amount = formatAmount(value, 2, nbsp);
    const [whole, decimals] = (this.signed() ? withSign(amount) : amount).split(',');
    return [`${whole},`, [decimals, currencySymbol(this.currency())].filter(Boolean).join(nbsp)];
  });
}

function withSign(amount: string): string {
  if (amount.startsWith('-')) return `-${nbsp}${amount.slice(1)}`;
  return /[1-9]/.test(amount) ? `+${nbsp}${amount}` : amount;
}
