import { booleanAttribute, Component, inject, input, linkedSignal, output } from '@angular/core';
import { ModalsService } from '@app/core/alerts/modals.service';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { OperationsService } from '../operations.service';
import type { ChosenFilters, OperationsFilters } from '../operations.types';
import type { ChosenPeriod } from './operations-dateselect.component';
import { OperationsFiltersComponent } from './operations-filters.component';
import { PeriodChoiceService } from './period-choice.service';
import { countDates, type DateRange, type OperationsPeriod, periodLabels } from './periods';

interface ShownPeriod {
  /** Undefined after the window was closed without a choice, so that the next choice counts even if it is the same. */
  code?: ChosenPeriod;
  label: string;
  dates: DateRange;
}

/** The band above a list of operations: its period, and the way to another one. */
@Component({
  selector: 'app-operations-summary',
  imports: [SvgIconComponent],
  template: `
    <button type="button" (click)="selectPeriod()">
      <app-svg-icon icon="calendar" />
      <span>{{ period().label }}</span>
      <app-svg-icon class="caret" icon="select" />
    </button>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      color: #fff;
    }
    :host(.centered) {
      justify-content: center;
    }
    button {
      display: flex;
      gap: 8px;
      align-items: center;
      min-width: 0;
      height: var(--app-target);
      padding: 0 16px;
      border: 0;
      background: none;
      color: inherit;
      font: var(--app-type-tab);
      /* two days stay whole on a small phone */
      font-size: min(calc(14 * var(--app-px)), 6vw / var(--app-letters));
    }
    span {
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    app-svg-icon {
      --icon-size: 20px;
    }
    .caret {
      --icon-size: 16px;
    }
  `,
  host: { '[class.expanded]': 'expandedMode()', '[class.centered]': '!product() && !usePFM()' },
})
export class OperationsSummaryComponent {
  readonly #modals = inject(ModalsService);
  readonly #operations = inject(OperationsService);
  readonly #periods = inject(PeriodChoiceService);

  readonly defaultPeriod = input<OperationsPeriod | undefined>('3months');
  readonly expandedMode = input(false);
  readonly usePFM = input(false);
  /** On the page of one product. */
  readonly product = input(false, { transform: booleanAttribute });
  readonly filters = input<OperationsFilters>();

  /** First day, and the last one with its end. */
  readonly datesChanged = output<DateRange>();
  readonly filtersChanged = output<ChosenFilters>();

  protected readonly period = linkedSignal<ShownPeriod>(() => {
    const code = this.defaultPeriod();
    return { code, label: (code && periodLabels[code]) ?? '', dates: countDates(code ?? '3months') };
  });

  async selectPeriod(): Promise<void> {
    const { code, dates } = this.period();
    const chosen = await this.#periods.ask(dates);
    if (!chosen) return this.period.update((shown) => ({ ...shown, code: undefined }));
    if (chosen.code === code && code !== 'dates') return;
    this.period.set(chosen);
    const [from, to] = chosen.dates;
    this.datesChanged.emit([from, `${to}T23:59:59`]);
  }

  /** False when there is nothing to filter by. */
  async openFilters(): Promise<boolean> {
    const filters = this.filters();
    if (!filters) return false;
    const pfm = this.#operations.usePFM();
    const chosen = await this.#modals.showModal<ChosenFilters>(OperationsFiltersComponent, {
      filters: { ...filters, ...(pfm && !filters.types?.length && { types: 'all' }) },
      accounts: filters.accounts,
      pfm,
      categoriesName: this.#operations.getSelectOperationTypes(),
    });
    if (chosen) this.filtersChanged.emit(chosen);
    return true;
  }
}
