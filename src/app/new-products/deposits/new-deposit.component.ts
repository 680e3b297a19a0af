import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { dateTimeNaming } from '@app/core/utils/words';
import { presence } from '@app/shared/components/page/inputs';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { AmountPartPipe } from '@app/shared/pipes/amount-part.pipe';
import { AmountPipe } from '@app/shared/pipes/amount.pipe';
import { MoneyPipe } from '@app/shared/pipes/money.pipe';
import { formatAmount } from '@app/shared/pipes/formats';
import { NounCasePipe } from '@app/shared/pipes/noun-case.pipe';
import { currencyOf } from '../shared/currency-of';
import type { DepositOffer } from './deposit.types';
import { bestRate } from './income';

/** An offer in the list; small at the head of its form, where the income follows what is chosen there. */
@Component({
  selector: 'app-new-deposit',
  imports: [AmountPartPipe, AmountPipe, MoneyPipe, NgTemplateOutlet, NounCasePipe, SvgIconComponent],
  templateUrl: './new-deposit.component.html',
  styleUrl: './new-deposit.component.css',
  host: { '[class.small]': 'small()' },
})
export class NewDepositComponent {
  readonly deposit = input.required<DepositOffer>();
  readonly small = input(false, { transform: presence });
  /** The customer chooses the term. */
  readonly isAnyPeriod = input(false);

  protected readonly currency = computed(() => currencyOf(this.deposit()));
  protected readonly rate = computed(() => {
    const { percentValue } = this.deposit();
    if (this.deposit().useProgressiveRate) return bestRate(this.deposit()).toFixed(2);
    return this.small() ? (percentValue ?? '') : formatAmount(percentValue);
  });
  protected readonly term = computed(() => {
    const { isDemand, validDay, validDayFrom, validDayTo } = this.deposit();
    if (isDemand) return 'До востребования';
    return this.isAnyPeriod()
      ? `от ${validDayFrom} до ${validDayTo} ${dateTimeNaming(validDayTo, 'day', true)}`
      : `${validDay} ${dateTimeNaming(validDay, 'day')}`;
  });
  protected readonly features = computed(() => [
    { name: 'Пополнение', has: !!this.deposit().move },
    { name: 'Снятие', has: !!this.deposit().remove },
  ]);
}
