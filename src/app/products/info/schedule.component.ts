import { Component, computed, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { formatShortDate, unbrokenSum } from '@app/shared/pipes/formats';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { FormToggleComponent } from '@app/shared/components/form-toggle/form-toggle.component';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { NothingHereComponent } from '@app/shared/components/nothing-here/nothing-here.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { ProductInfoService } from '../product-info.service';

/** The payments of a credit: those to come and, when asked for, those made. */
@Component({
  selector: 'app-schedule',
  imports: [
    AmountComponent,
    FormToggleComponent,
    FormsModule,
    LoadAgainComponent,
    NothingHereComponent,
    SvgIconComponent,
  ],
  templateUrl: './schedule.component.html',
  styleUrl: './schedule.component.css',
})
export class ScheduleComponent {
  readonly #info = inject(ProductInfoService);

  /** The credit. */
  readonly id = input.required<string>();
  readonly showToggle = input(true);

  protected readonly loading = new ScreenLoading(() => this.#info.generateCreditPaymentSchedule(this.id()), {
    alert: false,
  });
  protected readonly credit = this.loading.data;
  protected readonly showFactPayments = signal(false);
  protected readonly payments = computed(() => {
    const { schedule = [], currencyCode = '' } = this.credit() ?? {};
    return schedule
      .filter(({ type }) => type === 'plan' || this.showFactPayments())
      .map(({ type, payDate, amount, ...parts }) => ({
        type,
        date: formatShortDate(payDate),
        amount,
        parts: [
          { title: 'Основной долг', value: unbrokenSum(parts.principal, currencyCode) },
          { title: 'Проценты', value: unbrokenSum(parts.percent, currencyCode) },
          { title: 'Остаток', value: unbrokenSum(parts.rest, currencyCode) },
        ],
      }));
  });
}
