import { Component, computed, input } from '@angular/core';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { kindOf } from '../operation-kinds';
import type { Operation } from '../operations.types';
import { OperationStatusIconPipe } from './operation-status-icon.pipe';

/** The amount of an operation. Its sign follows the bank's direction, not the sign of the number. */
@Component({
  selector: 'app-operation-amount',
  imports: [AmountComponent],
  template: `
    @if (operation().amount; as amount) {
      <app-amount [sign]="sign()" [value]="amount.amount" [currency]="amount.currency" />
    }
  `,
  styles: `
    :host {
      white-space: nowrap;
    }
    :host(.income) {
      color: var(--app-green-text);
    }
    :host(.refused) {
      color: var(--app-ink-2);
    }
  `,
  host: { '[class.income]': 'isIncome()', '[class.refused]': 'isRefused()' },
})
export class OperationAmountComponent {
  readonly operation = input.required<Operation>();

  /** The operation was refused: no money has moved. */
  protected readonly isRefused = computed(
    () => new OperationStatusIconPipe().transform(this.operation()) === 'operation-error',
  );

  protected readonly isIncome = computed(() => {
    const { credit, showMinus, transactionInfo } = this.operation();
    const comes = (credit && !showMinus) || kindOf(transactionInfo.tranType).incoming;
    return comes && !this.isRefused();
  });

  protected readonly sign = computed(() => {
    const { showMinus, showPlus } = this.operation();
    return showMinus ? '-\u00a0' : showPlus ? '+\u00a0' : '';
  });
}
