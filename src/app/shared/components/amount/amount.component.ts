import { booleanAttribute, Component, computed, input } from '@angular/core';
import { isPresent } from '@app/core/utils/values';
import { unknownSum } from '@app/shared/pipes/amount.pipe';
import { unbrokenSum } from '@app/shared/pipes/formats';

const nbsp = '\u00a0';

/**
 * An amount with its kopecks and currency in smaller type. A sum that is missing or can't be read is "—". It shrinks
 * before it would leave the page, or itself where it is a container.
 */
@Component({
  selector: 'app-amount',
  template: `<span [style.--signs]="parts().join('').length"
    >{{ parts()[0] }}<small>{{ parts()[1] }}</small></span
  >`,
  styles: `
    /* Inline it would be two stops for TalkBack, the kopecks being the second. */
    :host {
      display: inline-block;
    }
    span {
      font-size: min(1em, (100cqi - var(--beside, 32px)) / var(--signs) / 0.5 / var(--app-letters));
    }
    small {
      font-size: 0.76em;
      font-weight: 500;
    }
  `,
  // On iPhones VoiceOver would stop before the kopecks.
  host: { class: 'app-sum', role: 'text' },
})
export class AmountComponent {
  readonly value = input<unknown>();
  /** Numeric code or letters. */
  readonly currency = input<string | number | null>();
  /** A plus or minus that doesn't follow from the value. */
  readonly sign = input('');
  /** For money that came in or went out: the plus or minus is set apart. */
  readonly signed = input(false, { transform: booleanAttribute });

  protected readonly parts = computed(() => {
    const value = this.value();
    const sum = this.sign() + unbrokenSum(isPresent(value) ? value : unknownSum, this.currency());
    const [whole, small] = (this.signed() ? withSign(sum) : sum).split(',');
    return small ? [`${whole},`, small] : [whole, ''];
  });
}

function withSign(amount: string): string {
  if (amount.startsWith('-')) return `-${nbsp}${amount.slice(1)}`;
  return /^(0,00|—)/.test(amount) ? amount : `+${nbsp}${amount}`;
}
