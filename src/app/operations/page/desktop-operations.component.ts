import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  Injector,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import type { FailedAnswer } from '@app/core/api/api.types';
import { isSilent } from '@app/core/api/silent-errors';
import { untilLeft } from '@app/core/navigation/until-left';
import { AttachmentService } from '@app/core/utils/attachment.service';
import { failureText } from '@app/core/utils/errors';
import { keyboard } from '@app/platform/keyboard';
import { ModalsService } from '@app/core/alerts/modals.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { SearchFieldComponent } from '@app/shared/components/search-field/search-field.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { OperationsService } from '../operations.service';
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

  #dates?: DateRange;

  constructor() {
    this.service.clearOperationsLimit();
    this.service.clearFilters();
    this.service.clearGrouping(true);
    // Where the bank has statistics, each visit begins with what was spent.
    effect(() => {
      if (!this.service.usePFM() || this.service.direction()) return;
      untracked(() => {
        // He may have begun to search before the bank has told whether there are any.
        this.#keepSearch(() => this.service.setDirection('costs'));
      });
    });
    void keyboard.leaveRoomToPage(true);
    inject(DestroyRef).onDestroy(() => void keyboard.leaveRoomToPage(false));
  }

  /** Also runs when the customer comes back: he may have paid something since, or looked at one product alone. */
  load(): void {
    // Filters that he has forgotten would hide it.
    this.#keepSearch(() => this.service.clearFilters());
    const [from, to] = this.service.countDates('3months');
    this.searchOperations(...(this.#dates ?? [from, `${to}T23:59:59`]));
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
    this.#dates = dates;
    this.searchOperations(...dates);
    this.scrollToTop();
  }

  protected selectGroup(id: string): void {
    if (id === 'others') this.service.toggleGroupsLimit();
    else this.service.selectGroup(id);
    this.scrollToTop();
  }

  protected return(): void {
    this.service.return();
    this.scrollToTop();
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

  /** Unlike the other filters, the search is always in view. */
  #keepSearch(clear: () => void): void {
    const { search } = this.service.filters();
    clear();
    this.service.updateFilters({ search });
  }

  #toast(text: string, kind: 'success' | 'warning'): Promise<void> {
    return this.#loader.showToast(text, 3000, kind, 'Закрыть');
  }
}
