import { Component, computed, inject, input, type OnInit } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { FormCheckboxComponent } from '@app/shared/components/form-checkbox/form-checkbox.component';
import { FormSelectComponent } from '@app/shared/components/form-select/form-select.component';
import { ModalComponent } from '@app/shared/components/modal/modal.component';
import type { DepositProduct, WindowFilters } from './deposit.types';
import { paymentPercentScheduleOptions, percentPaymentsOptions, untouchedFilters } from './filters';

/** The less common filters for deposits, in a window. Closes with `WindowFilters`, or with nothing when unchanged. */
@Component({
  selector: 'app-new-deposit-filters',
  imports: [ButtonComponent, FormCheckboxComponent, FormSelectComponent, ModalComponent, ReactiveFormsModule],
  template: `
    <app-modal noHeightAdjust (close)="close()">
      <header>
        <h2>Фильтры</h2>
        <button type="button" (click)="reset()">Сбросить</button>
      </header>
      <form [formGroup]="filtersForm">
        <div class="boxes">
          <app-form-checkbox formControlName="demandOnly" option="Только до востребования" />
          <app-form-checkbox formControlName="move" option="Пополнение" />
          <app-form-checkbox formControlName="remove" option="Снятие" />
        </div>
        <app-form-select
          label="Периодичность выплаты процентов"
          formControlName="paymentPercentSchedule"
          [options]="schedules()"
        />
        <app-form-select label="Выплата процентов" formControlName="percentPayment" [options]="payments" />
      </form>
      <app-button padding margin (buttonClicked)="submit()">Применить</app-button>
    </app-modal>
  `,
  styles: `
    header {
      display: flex;
      flex-wrap: wrap;
      justify-content: space-between;
      align-items: center;
      padding: 8px 16px;
    }
    h2 {
      margin: 0;
      font: var(--app-type-section);
    }
    button {
      min-height: var(--app-target);
      margin: 0 -8px 0 0;
      padding: 0 8px;
      border: 0;
      background: none;
      color: var(--app-green-text);
      font: var(--app-type-tab);
    }
    form {
      display: grid;
      gap: 16px;
      padding: 8px 16px 16px;
    }
    .boxes {
      display: flex;
      flex-wrap: wrap;
      gap: 12px 24px;
    }
  `,
})
export class NewDepositFiltersComponent implements OnInit {
  readonly #modalController = inject(ModalController);

  readonly filters = input.required<WindowFilters>();
  readonly deposits = input.required<readonly DepositProduct[]>();

  protected readonly schedules = computed(() => paymentPercentScheduleOptions(this.deposits()));
  protected readonly payments = percentPaymentsOptions;
  readonly filtersForm = new FormGroup({
    demandOnly: new FormControl(false, { nonNullable: true }),
    move: new FormControl(false, { nonNullable: true }),
    remove: new FormControl(false, { nonNullable: true }),
    paymentPercentSchedule: new FormControl<WindowFilters['paymentPercentSchedule']>('irrelevant', {
      nonNullable: true,
    }),
    percentPayment: new FormControl<WindowFilters['percentPayment']>('irrelevant', { nonNullable: true }),
  });

  ngOnInit(): void {
    this.filtersForm.patchValue(this.filters());
  }

  protected close(): void {
    void this.#modalController.dismiss();
  }

  protected reset(): void {
    void this.#modalController.dismiss(untouchedFilters);
  }

  protected submit(): void {
    void this.#modalController.dismiss(this.filtersForm.getRawValue());
  }
}
