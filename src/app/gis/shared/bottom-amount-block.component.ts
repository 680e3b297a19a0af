import { Component, computed, input } from '@angular/core';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { unbrokenSum } from '@app/shared/pipes/formats';

/** What several charges cost together, above the controls that pay them. A sum that isn't known is "—". */
@Component({
  selector: 'app-bottom-amount-block',
  imports: [AmountComponent],
  template: `
    <p>{{ text() }}</p>
    <app-amount class="sum" [value]="amount()" [currency]="currency()" />
    @if (note(); as note) {
      <p>{{ note }}</p>
    }
    @if (fee(); as fee) {
      <p>Сумма комиссии: {{ fee }}</p>
    }
    @if (accLimitErrorText(); as error) {
      <p class="error" role="alert">{{ error }}</p>
    }
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      padding-top: 16px;
      text-align: center;
    }
    p {
      margin: 0;
      padding: 0 16px;
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    .sum {
      font: var(--app-type-total);
    }
    .error {
      color: var(--app-red);
    }
  `,
})
export class BottomAmountBlockComponent {
  readonly text = input('');
  readonly amount = input<number | string>();
  readonly currency = input<string>();
  /** What the amount leaves out. */
  readonly note = input('');
  readonly commission = input<{ calculated: boolean; amount: number | string; currency?: string }>();
  readonly accLimitErrorText = input('');

  protected readonly fee = computed(() => {
    const { calculated, amount, currency } = this.commission() ?? {};
    return calculated ? unbrokenSum(amount, currency || 'RUR') : '';
  });
}
