import { Component, computed, input } from '@angular/core';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import type { Operation } from '../operations.types';

/** What went or came. The sign is the bank's word, not that of the number. */
@Component({
  selector: 'app-operation-amount',
  imports: [AmountComponent],
  template: `
    @if (operation().amount; as amount) {
      {{ sign() }}<app-amount [value]="amount.amount" [currency]="amount.currency" />
    }
  `,
  styles: `
    :host {
      white-space: nowrap;
    }
  `,
})
export class OperationAmountComponent {
  readonly operation = input.required<Operation>();

  protected readonly sign = computed(() => {
    const { showMinus, showPlus } = this.operation();
    return showMinus ? '-\u00a0' : showPlus ? '+\u00a0' : '';
  });
}
