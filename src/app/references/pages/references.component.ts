import { Component, inject, signal } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular/common';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { Anew } from '@app/core/navigation/page-states';
import { untilLeft } from '@app/core/navigation/until-left';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ListEndComponent } from '@app/shared/components/list-end/list-end.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { NothingHereComponent } from '@app/shared/components/nothing-here/nothing-here.component';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { RefreshEvent } from '@app/shared/components/page/page.types';
import { CapitalizePipe } from '@app/shared/pipes/capitalize.pipe';
import { DcService, pageSize } from '../dc.service';
import type { DcListItem, DcPeriod } from '../dc.types';
import { type DcListGroup, type DcPeriodCode, periodDates, prepareDocItems } from './dc-periods';
import { PeriodSelectComponent } from './period-select.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/references': Anew | undefined;
  }
}

/** The list on the screen: the filters it was loaded with, and its last loaded page. */
interface ShownList {
  readonly period: DcPeriodCode;
  readonly dates: DcPeriod;
  page: number;
}

/** The references and applications that the customer has ordered. */
@Component({
  selector: 'app-references',
  imports: [
    CapitalizePipe,
    ListEndComponent,
    LoadAgainComponent,
    LoaderComponent,
    NothingHereComponent,
    PageComponent,
    PeriodSelectComponent,
  ],
  templateUrl: './references.component.html',
  styleUrl: './references.component.css',
})
export class ReferencesComponent implements ViewWillEnter {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(DcService);

  protected readonly period = signal<DcPeriodCode>('month');
  protected readonly dcGroups = signal<readonly DcListGroup[] | undefined>(undefined);
  protected readonly failed = signal(false);
  /** What is known of the next page: full ones before it make it likely. */
  protected readonly next = signal<'likely' | 'unlikely' | 'coming' | 'failed'>('unlikely');

  #shown?: ShownList;
  /** Of lists that were asked for one after the other only the last is shown. */
  #wanted?: ShownList;

  ionViewWillEnter(): void {
    void this.getDcGroups();
  }

  protected async getDcGroups(period = this.period()): Promise<void> {
    this.period.set(period);
    const wanted = (this.#wanted = { period, dates: periodDates(period), page: 0 });
    this.failed.set(false);
    try {
      const list = await this.#here(this.#loader.during(this.#service.getDcList(wanted.dates)));
      if (wanted !== this.#wanted) return;
      this.#shown = wanted;
      this.dcGroups.set(prepareDocItems(list));
      this.#expectNext();
    } catch (error) {
      if (wanted !== this.#wanted) return;
      this.failed.set(true);
      if (!this.#shown) return;
      this.period.set(this.#shown.period);
      await this.#alerts.showFailure(error);
    }
  }

  protected async doRefresh(event: RefreshEvent): Promise<void> {
    await this.getDcGroups();
    await event.target.complete();
  }

  protected async loadOperation(): Promise<void> {
    const shown = this.#shown!;
    this.next.set('coming');
    try {
      const list = await this.#service.getDcList(shown.dates, shown.page + 1);
      if (shown !== this.#shown) return;
      shown.page += 1;
      this.dcGroups.update((groups) => prepareDocItems(list, groups));
      this.#expectNext();
    } catch (error) {
      console.debug('A further page did not come', error);
      if (shown === this.#shown) this.next.set('failed');
    }
  }

  protected onRightIconClick(): void {
    void this.#navigation.forward('references/new');
  }

  protected openDocumentActions(item: DcListItem): void {
    void this.#navigation.forward('references/actions', { item });
  }

  /** Counts what is shown: a page that brings nothing new must not lead to the next at once. */
  #expectNext(): void {
    const rows = this.dcGroups()!.flatMap(({ items }) => items).length;
    this.next.set(rows < pageSize * (this.#shown!.page + 1) ? 'unlikely' : 'likely');
  }
}
