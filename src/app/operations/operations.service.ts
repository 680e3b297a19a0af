import { computed, inject, Injectable, linkedSignal, signal } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { CustomerSession } from '@app/core/customer/customer-session';
import { getArray } from '@app/core/utils/values';
import { ProductsService } from '@app/accounts/products.service';
import { pickedName } from '@app/accounts/shared/picked-name';
import type { SelectOption } from '@app/shared/components/form-select/form-select.component';
import {
  filterOperations,
  getActiveGroup,
  getOperationsAmount,
  groupOperations,
  idsAt,
  levels,
  newestFirst,
  operationsByDate,
  operationsGroups,
  withOthers,
} from './operation-groups';
import { OperationsStore } from './operations-store.service';
import type {
  OperationsDirection,
  OperationsFilters,
  OperationsGrouping,
  OperationsReportRequest,
  OperationsRequest,
} from './operations.types';
import { PrepareOperationsService } from './prepare-operations.service';
import { countDates } from './shared/periods';

const noFilters: OperationsFilters = {};
const noSearch: OperationsRequest = { beginDate: '', endDate: '' };

/** In which order the bank lists the products. */
const productTypes = ['card', 'account', 'deposit', 'credit'] as const;

/** What one screen has chosen to see. It stays with the screen while others use the service. */
export class OperationsView {
  readonly filters = signal(noFilters);
  readonly grouping = signal<OperationsGrouping>({});
  search = noSearch;
}

/** The history as the screens show it: one period, narrowed by filters and by the slices of the chart. */
@Injectable({ providedIn: 'root' })
export class OperationsService {
  readonly #api = inject(ApiService);
  readonly #prepare = inject(PrepareOperationsService);
  readonly #products = inject(ProductsService);
  readonly #store = inject(OperationsStore);

  readonly GROUPS_LIMIT = 8;
  /** The length of the short list; 0: no limit. */
  readonly #operationsLimit = signal(4);
  readonly #view = signal(new OperationsView());
  readonly #grouping = computed(() => this.#view().grouping());

  readonly #grouped = computed(() => {
    const [operations, grouping] = [this.#store.operations(), this.#grouping()];
    return { operations: operations && groupOperations(operations, grouping), grouping };
  });
  /** Each new list is a short one again. */
  readonly #fewOperations = linkedSignal({ source: this.#grouped, computation: () => true });
  readonly #fewGroups = linkedSignal({ source: this.#grouped, computation: () => true });
  /** As the list shows them. For the chart each fee stays where the bank has booked it. */
  readonly #listed = computed(() => {
    const { operations } = this.#grouped();
    return operations && newestFirst(this.#prepare.checkForCommissions(operations));
  });
  readonly #filtered = computed(() => {
    const operations = this.#listed();
    return operations && filterOperations(operations, this.filters());
  });
  readonly #allGroups = computed(() => {
    const { operations, grouping } = this.#grouped();
    return operations ? operationsGroups(operations, grouping) : [];
  });

  /** The list is empty because the request failed; `searchAgain` repeats it. */
  readonly failed = this.#store.failed;
  readonly notRefreshed$ = this.#store.notRefreshed$;
  readonly isCut = this.#store.isCut;
  readonly usePFM = this.#store.usePFM;
  readonly filters = computed(() => this.#view().filters());
  readonly direction = computed(() => this.#grouping().direction);
  readonly hasMoreOperations = computed(() => {
    const limit = this.#fewOperations() && this.#operationsLimit();
    return !!limit && (this.#filtered()?.length ?? 0) > limit;
  });
  /** Nothing while they load. */
  readonly operationsByDate = computed(() => {
    const operations = this.#filtered();
    return (
      operations &&
      operationsByDate(this.hasMoreOperations() ? operations.slice(0, this.#operationsLimit()) : operations)
    );
  });
  readonly operationsGroups = computed(() =>
    this.#fewGroups() ? withOthers(this.#allGroups(), this.GROUPS_LIMIT) : this.#allGroups(),
  );
  /** The list of groups is expanded, and can be collapsed again. */
  readonly showLessGroups = computed(() => !this.#fewGroups() && this.#allGroups().length > this.GROUPS_LIMIT);
  readonly activeGroup = computed(() => {
    const { operations, grouping } = this.#grouped();
    return operations && getActiveGroup(operations, grouping);
  });
  /** The products that the filter offers. Nothing without operations. */
  readonly accounts = computed<readonly SelectOption[] | undefined>(() => {
    const { operations } = this.#grouped();
    if (!operations?.length) return undefined;
    // What is chosen can be seen and undone also in a period without it.
    const used = new Set([...operations.map(({ product }) => product?.id), ...(this.filters().accounts ?? [])]);
    const products = productTypes
      .flatMap((type) => this.#products.getProductsByType(type))
      .filter(({ id }) => used.has(id));
    return this.#products
      .generateShortProductCards(products)
      .map((card) => ({ value: card.id, caption: pickedName(card) ?? '' }));
  });
  /**
   * The total of the period, in the chosen direction.
   * @spare
   */
  readonly summaryAmount = computed(() => {
    const [operations, { direction }] = [this.#store.operations(), this.#grouping()];
    return operations && getOperationsAmount(groupOperations(operations, { direction }), this.#grouping());
  });

  constructor() {
    inject(CustomerSession).ended$.subscribe(() => this.show(new OperationsView()));
  }

  /** For a screen that comes into view. What it has searched for is loaded anew. */
  show(view: OperationsView): void {
    this.#view.set(view);
    if (view.search.beginDate) this.#store.refresh(view.search, true);
  }

  readonly countDates = countDates;

  /** Without dates it is the last period again, whose rows come back if that fails. */
  searchOperations(beginDate?: string, endDate?: string, products?: readonly string[]): void {
    const view = this.#view();
    const { beginDate: lastBegin, endDate: lastEnd } = view.search;
    const period = beginDate || endDate ? [beginDate, endDate] : [lastBegin, lastEnd];
    view.search = { beginDate: period[0] ?? '', endDate: period[1] ?? '', products };
    if (beginDate || endDate) this.searchAgain();
    else this.#store.refresh(view.search, false);
  }

  /** The same once more, after a failure. */
  searchAgain(): void {
    this.#store.getOperations(this.#view().search);
  }

  /** @spare */
  getPfmSetting(): Promise<boolean> {
    return this.#store.getPfmEnabled();
  }

  updateFilters(filters: Omit<OperationsFilters, 'operationsTypes'>): void {
    this.#view().filters.update((current) => ({ ...current, ...filters }));
  }

  clearFilters(): void {
    this.#view().filters.set(noFilters);
  }

  clearGrouping(clearDirection = false): void {
    this.#view().grouping.update(({ direction }) => (clearDirection ? {} : { direction }));
  }

  setDirection(direction: OperationsDirection): void {
    this.clearFilters();
    this.#view().grouping.set({ direction });
  }

  /** One level down, and on through all levels that hold a single slice. */
  selectGroup(id: string): void {
    const { operations, grouping } = this.#grouped();
    let chosen = grouping;
    let next: string | undefined = id;
    for (const [index, level] of levels.entries()) {
      if (chosen[level] !== undefined || next === undefined) continue;
      const deeper = { ...chosen, [level]: next };
      const members = groupOperations(operations ?? [], deeper);
      if (!members.length) return;
      chosen = deeper;
      const nextLevel = levels[index + 1];
      const below = nextLevel ? idsAt(members, nextLevel) : [];
      next = below.length === 1 ? below[0] : undefined;
    }
    this.#view().grouping.set(chosen);
  }

  /** One level up, and on past all levels that hold a single slice. */
  return(): void {
    let left = this.#grouping();
    for (const level of levels.toReversed()) {
      if (left[level] === undefined) continue;
      left = { ...left, [level]: undefined };
      if (idsAt(groupOperations(this.#store.operations() ?? [], left), level).length > 1) break;
    }
    this.#view().grouping.set(left);
  }

  showMoreOperations(): void {
    this.#fewOperations.set(false);
  }

  toggleGroupsLimit(): void {
    this.#fewGroups.update((few) => !few);
  }

  /** Lifts the limit for good: from now on every list is shown whole. */
  clearOperationsLimit(): void {
    this.#operationsLimit.set(0);
  }

  /** What the type filter offers. */
  getSelectOperationTypes(): SelectOption[] {
    if (this.usePFM()) {
      return [
        { caption: 'Все операции', value: 'all' },
        { caption: 'Расходы', value: 'debit' },
        { caption: 'Доходы', value: 'credit' },
      ];
    }
    const names = (this.#grouped().operations ?? []).map(({ noPfmCategoryName }) => noPfmCategoryName);
    const offered = new Set([...names, ...getArray(this.filters().types)]);
    return [...offered].filter((name) => name !== undefined).map((name) => ({ caption: name, value: name }));
  }

  generateDataForOperationsReport(type: string, productId?: string): OperationsReportRequest {
    const { beginDate, endDate } = this.#view().search;
    const { direction, activeCategory, activeSubcategory } = this.#grouping();
    const { amountFrom, amountTo, accounts, types } = this.filters();
    const [categories, subCategories] = [activeCategory, activeSubcategory].map((id) => (id ? [id] : []));
    const filter = {
      onlyDebit: direction === 'costs' || types === 'debit',
      onlyCredit: direction === 'incomes' || types === 'credit',
      ...(!productId && { categories, subCategories }),
      ...(amountFrom && { sumFrom: amountFrom }),
      ...(amountTo && { sumTo: amountTo }),
    };
    const productIdList = productId ? [productId] : accounts;
    return { beginDate, endDate, type, filter, ...(productIdList?.length && { productIdList }) };
  }

  saveOperationsReport(type: string, productId?: string): Promise<Blob> {
    const request = this.generateDataForOperationsReport(type, productId);
    return this.#api.post('rest/personal/pfm/transactions/report', request, { responseType: 'blob' });
  }

  /** Fails with a `FailedAnswer`: its status counts. */
  async sendEmail(email: string, type: string, productId?: string): Promise<void> {
    const reportRequest = this.generateDataForOperationsReport(type, productId);
    const options = { responseType: 'blob', observe: 'response' } as const;
    await this.#api.post('rest/personal/pfm/report/send/email', { reportRequest, email }, options);
  }
}
