import { Component, inject, input, type OnInit } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { masks } from '@app/core/utils/masks';
import { readDecimal } from '@app/core/utils/money';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { FormInputComponent } from '@app/shared/components/form-input/form-input.component';
import { FormSelectComponent, type SelectOption } from '@app/shared/components/form-select/form-select.component';
import { ModalComponent } from '@app/shared/components/modal/modal.component';
import type { ChosenFilters, OperationsFilters } from '../operations.types';

/** Window that narrows a list of operations: it answers with `ChosenFilters` and applies nothing itself. */
@Component({
  selector: 'app-operations-filters',
  imports: [ButtonComponent, FormInputComponent, FormSelectComponent, ModalComponent, ReactiveFormsModule],
  template: `
    <app-modal (close)="close()">
      <header>
        <h2>Фильтры</h2>
        <button type="button" (click)="reset()">Сбросить</button>
      </header>
      <form [formGroup]="operationsFiltersForm">
        <div class="amounts">
          <app-form-input
            formControlName="amountFrom"
            label="Сумма от"
            numericMode
            [TextMask]="amountMask"
            (keydown.enter)="submit()"
            (keydown.shift.enter)="submit()"
          />
          <app-form-input
            formControlName="amountTo"
            label="Сумма до"
            numericMode
            [TextMask]="amountMask"
            (keydown.enter)="submit()"
            (keydown.shift.enter)="submit()"
          />
        </div>
        @if (categoriesName(); as types) {
          <app-form-select formControlName="types" label="Тип операций" [multiSelect]="!pfm()" [options]="types" />
        } @else if (accounts(); as accounts) {
          <app-form-select formControlName="accounts" label="Выберите счета" multiSelect [options]="accounts" />
        }
        @if (filters().operationsTypes; as types) {
          <app-form-select formControlName="operationsTypes" label="Тип операций" [options]="types" />
        }
      </form>
      <app-button padding margin shadow (buttonClicked)="submit()">Применить</app-button>
    </app-modal>
  `,
  styles: `
    header {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      padding: 0 8px 0 16px;
    }
    h2 {
      margin: 0;
      font: var(--app-type-section);
    }
    header button {
      min-height: var(--app-target);
      margin-inline-start: auto;
      padding: 0 8px;
      border: 0;
      background: none;
      color: var(--app-green-text);
      font: var(--app-type-body);
    }
    form {
      padding: 8px 16px 16px;
    }
    /* side by side, unless large text would cut off their labels */
    .amounts {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(calc(100 * var(--app-letter-px)), 1fr));
      gap: 0 16px;
    }
  `,
})
export class OperationsFiltersComponent implements OnInit {
  readonly #modalController = inject(ModalController);

  readonly filters = input.required<OperationsFilters>();
  readonly accounts = input<readonly SelectOption[]>();
  /** Spending statistics are on: operations have one type at a time. */
  readonly pfm = input(false);
  /** The types of operations. They take the place of the accounts. */
  readonly categoriesName = input<readonly SelectOption[]>();

  protected readonly amountMask = { mask: masks.amount };
  protected readonly operationsFiltersForm = new FormGroup({
    amountFrom: new FormControl(''),
    amountTo: new FormControl(''),
    accounts: new FormControl<readonly string[]>([], { nonNullable: true }),
    types: new FormControl<string | readonly string[] | null>(null),
    operationsTypes: new FormControl<string | null>(null),
  });

  ngOnInit(): void {
    const { amountFrom, amountTo, accounts, types, selectedType } = this.filters();
    this.operationsFiltersForm.patchValue({
      ...(amountFrom && { amountFrom: String(amountFrom) }),
      ...(amountTo && { amountTo: String(amountTo) }),
      ...(accounts?.length && { accounts }),
      ...(types?.length && { types }),
      ...(selectedType && { operationsTypes: selectedType }),
    });
  }

  protected reset(): void {
    this.operationsFiltersForm.setValue({
      amountFrom: '',
      amountTo: '',
      accounts: [],
      types: this.pfm() ? 'all' : [],
      operationsTypes: this.filters().operationsTypes?.[0] ?? null,
    });
  }

  protected submit(): void {
    const value = this.operationsFiltersForm.getRawValue();
    const [from, to] = [readDecimal(value.amountFrom) || 0, readDecimal(value.amountTo) || 0];
    const [amountFrom, amountTo] = to && from > to ? [to, from] : [from, to];
    void this.#modalController.dismiss({ ...value, amountFrom, amountTo } satisfies ChosenFilters);
  }

  protected close(): void {
    void this.#modalController.dismiss();
  }
}
