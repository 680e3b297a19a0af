import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { ScreenLoading, withoutOverlays } from '@app/core/loader/screen-loading';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { ModalsService } from '@app/core/alerts/modals.service';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { NothingHereComponent } from '@app/shared/components/nothing-here/nothing-here.component';
import { endTyping } from '../controls/end-typing';
import { FormInlineSelectComponent } from '../controls/form-inline-select.component';
import { FormSliderComponent } from '../controls/form-slider.component';
import { NewDepositService } from '../new-deposit.service';
import { getAvailableAmounts } from './amounts';
import type { DepositFilters, DepositOffer, WindowFilters } from './deposit.types';
import { currencyOptions, filterDeposits, firstFilters, getAvailableDays, getFiltersByCurrency } from './filters';
import { NewDepositFiltersComponent } from './new-deposit-filters.component';
import { NewDepositComponent } from './new-deposit.component';
import { amountMask, largestAmount, longestTerm, termMask } from './slider-texts';

/** The deposits that fit the customer's currency, amount and term, with what they bring. */
@Component({
  selector: 'app-new-deposit-list',
  imports: [
    FormInlineSelectComponent,
    FormSliderComponent,
    LoadAgainComponent,
    LoaderComponent,
    NewDepositComponent,
    NothingHereComponent,
    ReactiveFormsModule,
  ],
  template: `
    @if (catalogue(); as catalogue) {
      @if (filters(); as filters) {
        <form [formGroup]="form">
          <app-form-inline-select label="Валюта вклада" formControlName="currency" [options]="currencies()" />
          <app-form-slider
            manual
            label="Сумма вклада"
            formControlName="amount"
            [values]="amounts()"
            [info]="largestAmount()"
            [textMask]="amountMask"
          />
          @if (!filters.demandOnly && days().length) {
            <app-form-slider
              label="Срок вклада"
              formControlName="day"
              [values]="days()"
              [info]="longestTerm()"
              [textMask]="termMask"
            />
          }
        </form>
      }
      @for (deposit of deposits(); track deposit.id) {
        <button type="button" (click)="openDeposit(deposit)">
          <app-new-deposit [deposit]="deposit" [isAnyPeriod]="catalogue.settings.selectAnyPeriod" />
        </button>
      } @empty {
        <app-nothing-here icon="deposit">Вклады не найдены</app-nothing-here>
      }
    } @else if (loading.failed()) {
      <app-load-again (again)="loading.load()" />
    } @else {
      <app-loader />
    }
  `,
  styles: `
    form {
      display: grid;
      gap: 12px;
      padding: 16px 0;
    }
    button {
      display: block;
      width: 100%;
      margin: 0;
      padding: 0;
      border: 0;
      border-radius: var(--app-radius-m);
      background: none;
    }
    button + button {
      margin-top: 16px;
    }
  `,
})
export class NewDepositListComponent {
  readonly #deposits = inject(NewDepositService);
  readonly #here = untilLeft();
  readonly #modals = inject(ModalsService);
  readonly #navigation = inject(NavigationService);

  protected readonly loading = new ScreenLoading(() => this.#deposits.getDeposits(), {
    ...withoutOverlays,
    show: (catalogue) => {
      const filters = firstFilters(catalogue);
      if (filters) this.#show(filters);
    },
  });
  protected readonly catalogue = this.loading.data;
  protected readonly amountMask = amountMask;
  protected readonly termMask = termMask;

  /** Undefined while there is nothing to filter. */
  readonly filters = signal<DepositFilters | undefined>(undefined);
  readonly form = new FormGroup({
    currency: new FormControl('', { nonNullable: true }),
    amount: new FormControl(0, { nonNullable: true }),
    day: new FormControl(0, { nonNullable: true }),
  });

  readonly #currency = computed(() => this.filters()?.currency ?? '');
  protected readonly currencies = computed(() => currencyOptions(this.catalogue()?.deposits ?? []));
  protected readonly amounts = computed(() => getAvailableAmounts(this.#currency(), this.catalogue()?.deposits ?? []));
  protected readonly days = computed(() => {
    const catalogue = this.catalogue();
    return catalogue ? getAvailableDays(this.#currency(), catalogue) : [];
  });
  protected readonly largestAmount = computed(() => largestAmount(this.amounts(), this.#currency()));
  protected readonly longestTerm = computed(() => longestTerm(this.days()));
  readonly deposits = computed(() => {
    const [catalogue, filters] = [this.catalogue(), this.filters()];
    return catalogue && filters ? filterDeposits(catalogue, filters) : [];
  });

  constructor() {
    this.form.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.#change(this.form.getRawValue()));
  }

  async openFilters(): Promise<void> {
    const [catalogue, filters] = [this.catalogue(), this.filters()];
    if (!catalogue || !filters) return;
    const chosen = this.#modals.showModal<WindowFilters>(NewDepositFiltersComponent, {
      filters,
      deposits: catalogue.deposits,
    });
    this.#change((await this.#here(chosen)) ?? {});
  }

  protected openDeposit({ id }: DepositOffer): void {
    endTyping();
    // For the amount that was typed last the offer may have changed, or be gone.
    const deposit = this.deposits().find((offer) => offer.id === id);
    if (!deposit) return;
    void this.#navigation.forward('product/new-product/deposit-form', { deposit, title: 'Открыть вклад' });
  }

  #change(changes: Partial<DepositFilters>): void {
    const [catalogue, before] = [this.catalogue(), this.filters()];
    if (!catalogue || !before) return;
    const filters = { ...before, ...changes };
    const keepsTerm =
      filters.currency === before.currency && getAvailableDays(filters.currency, catalogue).includes(filters.day);
    this.#show(keepsTerm ? filters : getFiltersByCurrency(filters, catalogue));
  }

  #show(filters: DepositFilters): void {
    const { currency, amount, day } = filters;
    this.filters.set(filters);
    this.form.setValue({ currency, amount, day }, { emitEvent: false });
  }
}
