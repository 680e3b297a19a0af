import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  effect,
  type ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { FailedAnswer } from '@app/core/api/api.types';
import { isSilent } from '@app/core/api/silent-errors';
import { somethingCame } from '@app/core/navigation/deaf-place';
import { readStep } from '@app/core/navigation/headings';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { AttachmentService } from '@app/core/utils/attachment.service';
import { failureText } from '@app/core/utils/errors';
import { ModalsService } from '@app/core/alerts/modals.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { SearchFieldComponent } from '@app/shared/components/search-field/search-field.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { OperationsService, OperationsView } from '../operations.service';
import type { ChosenFilters, OperationsDirection } from '../operations.types';
import type { OperationsExportResult } from '../shared/operations-export.component';
import { OperationsFiltersComponent } from '../shared/operations-filters.component';
import { OperationsListComponent } from '../shared/operations-list.component';
import { OperationsSummaryComponent } from '../shared/operations-summary.component';
import type { DateRange } from '../shared/periods';
import { OperationsGroupsComponent } from './operations-groups.component';
import { OperationsHeaderComponent } from './operations-header.component';
import { OperationsPieComponent } from './operations-pie.component';

/** The history of all products: its period, its search, and with spending statistics its chart. */
@Component({
  selector: 'app-desktop-operations',
  imports: [
    NgTemplateOutlet,
    OperationsGroupsComponent,
    OperationsHeaderComponent,
    OperationsListComponent,
    OperationsPieComponent,
    OperationsSummaryComponent,
    SearchFieldComponent,
    SvgIconComponent,
  ],
  templateUrl: './desktop-operations.component.html',
  styleUrls: ['../shared/operations-sheet.css', './desktop-operations.component.css'],
})
export class DesktopOperationsComponent {
  readonly #attachments = inject(AttachmentService);
  readonly #here = untilLeft();
  readonly #injector = inject(Injector);
  readonly #loader = inject(LoaderControlService);
  readonly #modals = inject(ModalsService);
  protected readonly service = inject(OperationsService);

  protected readonly showChart = signal(false);
  protected readonly exportLoading = signal(false);
  protected readonly list = viewChild.required(OperationsListComponent);
  protected readonly searchRow = viewChild<ElementRef<HTMLElement>>('searchRow');

  readonly #view = new OperationsView();
  #hasChosenPeriod = false;

  constructor() {
    this.service.clearOperationsLimit();
    this.service.show(this.#view);
    // Where the bank has statistics, each visit begins with what was spent.
    effect(() => {
      if (!this.service.usePFM() || this.#view.grouping().direction) return;
      this.#view.grouping.set({ direction: 'costs' });
      // He may have begun to search before the bank has told whether there are any.
      this.#view.filters.update(({ search }) => ({ search }));
    });
    const inView = inject(NavigationService).watchView();
    this.service.notRefreshed$.pipe(takeUntilDestroyed()).subscribe(() => {
      // When he comes back they are loaded once more.
      if (inView()) void this.#toast('Не удалось обновить операции', 'warning');
    });
  }

  /**
   * Also runs when the customer comes back: he may have paid something since. He finds the period, the filters and the
   * slice that he has left, also when he has looked at one product alone meanwhile.
   */
  load(): void {
    this.service.show(this.#view);
    const [from, to] = this.service.countDates('3months');
    const end = `${to}T23:59:59`;
    // The usual period ends today, also after midnight: what he has just paid must stand in it.
    if (!this.#hasChosenPeriod && this.#view.search.endDate !== end) this.service.searchOperations(from, end);
  }

  /** Without dates the same period again. */
  searchOperations(from?: string, to?: string): void {
    this.service.clearGrouping();
    this.service.searchOperations(from, to);
  }

  protected setChart(on: boolean): void {
    this.showChart.set(on);
    this.scrollToTop();
  }

  /** Scrolls up once the list has been redrawn. */
  scrollToTop(): void {
    afterNextRender(() => this.list().area().nativeElement.scrollTo(0, 0), { injector: this.#injector });
  }

  /** Scrolls the search field to the top, so that the results have the rest of the page. */
  protected startSearch(): void {
    // The operations scroll under the finger.
    somethingCame();
    const top = this.showChart() ? this.searchRow()?.nativeElement.offsetTop : 0;
    this.list()
      .area()
      .nativeElement.scrollTo(0, top ?? 0);
  }

  protected onSearch(search: string): void {
    this.service.updateFilters({ search });
  }

  protected async openFilters(): Promise<void> {
    const [accounts, filters] = [this.service.accounts(), this.service.filters()];
    if (!accounts) return;
    const props = { accounts, filters };
    const chosen = await this.#here(this.#modals.showModal<ChosenFilters>(OperationsFiltersComponent, props));
    if (!chosen) return;
    this.service.updateFilters(chosen);
    this.scrollToTop();
  }

  protected setDirection(direction: OperationsDirection): void {
    this.service.setDirection(direction);
    this.scrollToTop();
  }

  protected changeDates(dates: DateRange): void {
    this.#hasChosenPeriod = true;
    this.searchOperations(...dates);
    this.scrollToTop();
  }

  protected selectGroup(id: string): void {
    if (id === 'others') this.service.toggleGroupsLimit();
    else this.service.selectGroup(id);
    this.scrollToTop();
    void readStep();
  }

  protected return(): void {
    this.service.return();
    this.scrollToTop();
    void readStep();
  }

  protected async onExport(result: OperationsExportResult | undefined): Promise<void> {
    if (!result) return;
    this.exportLoading.set(true);
    if (result.mode === 'save') await this.saveOperations(result.type);
    else await this.sendOperations(result.email, result.type);
    this.exportLoading.set(false);
  }

  async saveOperations(type: string): Promise<void> {
    try {
      const file = await this.#here(this.service.saveOperationsReport(type));
      await this.#attachments.extractAttachment(file, `File.${type}`, type);
    } catch (error) {
      if (!isSilent(error)) await this.#toast('Произошла ошибка при открытии файла', 'warning');
    }
  }

  async sendOperations(email: string, type: string): Promise<void> {
    try {
      await this.#here(this.service.sendEmail(email, type));
      await this.#toast('Операции успешно отправлены!', 'success');
    } catch (error) {
      if (isSilent(error)) return;
      const text = (error as FailedAnswer | null)?.status === 500 ? 'Ошибка сервера' : failureText(error);
      await this.#toast(text, 'warning');
    }
  }

  #toast(text: string, kind: 'success' | 'warning'): Promise<void> {
    return this.#loader.showToast(text, 3000, kind, 'Закрыть');
  }
}
