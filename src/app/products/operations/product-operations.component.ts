import { Component, inject, input, signal, viewChild } from '@angular/core';
import { ScreenLoading, withoutOverlays } from '@app/core/loader/screen-loading';
import { OperationsService, OperationsView } from '@app/operations/operations.service';
import { OperationsListComponent } from '@app/operations/shared/operations-list.component';
import { OperationsSummaryComponent } from '@app/operations/shared/operations-summary.component';
import type { OperationsPeriod } from '@app/operations/shared/periods';
import { SearchFieldComponent } from '@app/shared/components/search-field/search-field.component';
import { ProductsService } from '@app/accounts/products.service';

/** What the history tells of one product. */
@Component({
  selector: 'app-product-operations',
  imports: [OperationsListComponent, OperationsSummaryComponent, SearchFieldComponent],
  template: `
    <app-operations-summary
      product
      [usePFM]="service.usePFM()"
      [defaultPeriod]="defaultPeriod()"
      [filters]="service.filters()"
      (datesChanged)="searchOperations($event[0], $event[1])"
      (filtersChanged)="service.updateFilters($event)"
    />
    <div class="sheet">
      <app-search-field [text]="service.filters().search ?? ''" (searchInput)="onSearch($event)" />
      <app-operations-list
        [operationsByDate]="searched() ? service.operationsByDate() : loading.failed() ? [] : undefined"
        [failed]="loading.failed() || service.failed()"
        [cut]="service.isCut()"
        (again)="again()"
      />
    </div>
  `,
  styleUrl: '../../operations/shared/operations-sheet.css',
})
export class ProductOperationsComponent {
  readonly #products = inject(ProductsService);
  protected readonly service = inject(OperationsService);

  readonly id = input.required<string>();

  readonly summary = viewChild.required(OperationsSummaryComponent);

  protected readonly defaultPeriod = signal<OperationsPeriod>('3months');
  /** Until the first search the service's list is that of another screen. */
  protected readonly searched = signal(false);
  protected readonly loading = new ScreenLoading(() => this.#products.getProduct(this.id()), {
    ...withoutOverlays,
    show: (product) => {
      this.defaultPeriod.set(product?.productType === 'card' ? 'month' : '3months');
      this.initialSearch();
    },
  });

  constructor() {
    this.service.show(new OperationsView());
    this.service.clearOperationsLimit();
  }

  initialSearch(): void {
    const [from, to] = this.service.countDates(this.defaultPeriod());
    this.searchOperations(from, `${to}T23:59:59`);
  }

  searchOperations(from: string, to: string): void {
    this.service.clearGrouping(true);
    this.service.searchOperations(from, to, [this.id()]);
    this.searched.set(true);
  }

  protected onSearch(search: string): void {
    this.service.updateFilters({ search });
  }

  protected again(): void {
    if (this.searched()) this.service.searchAgain();
    else void this.loading.load();
  }
}
