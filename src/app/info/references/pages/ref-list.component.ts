import { Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonInfiniteScroll } from '@ionic/angular/ion-infinite-scroll';
import { IonInfiniteScrollContent } from '@ionic/angular/ion-infinite-scroll-content';
import type { ViewWillEnter } from '@ionic/angular/common';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';
import { FormSelectComponent } from '@app/shared/components/form-select/form-select.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderControlService } from '@app/shared/components/loader/loader-control.service';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { RefreshEvent } from '@app/shared/components/page/page.types';
import { CapitalizePipe } from '@app/shared/pipes/capitalize.pipe';
import { DcService } from '../../dc.service';
import type { DcListItem } from '../../dc.types';
import { addDocItems, type DcListGroup, type DcPeriodCode, periodDates, periods } from './dc-periods';

type ScrollEvent = CustomEvent & { readonly target: HTMLIonInfiniteScrollElement };

/** The references and applications that the customer has ordered. */
@Component({
  selector: 'app-ref-list',
  imports: [
    CapitalizePipe,
    FormSelectComponent,
    FormsModule,
    IonInfiniteScroll,
    IonInfiniteScrollContent,
    LoadAgainComponent,
    PageComponent,
  ],
  templateUrl: './ref-list.component.html',
  styleUrl: './ref-list.component.css',
})
export class RefListComponent implements ViewWillEnter {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(DcService);

  protected readonly periods = periods;
  /** The period of the list on screen. */
  protected readonly period = signal<DcPeriodCode>('month');
  protected readonly dcGroups = signal<readonly DcListGroup[] | undefined>(undefined);
  protected readonly failed = signal(false);

  #page = 0;
  /** Of answers that overlap only those to the newest list are shown. */
  #request?: object;

  ionViewWillEnter(): void {
    void this.getDcGroups();
  }

  async getDcGroups(period = this.period()): Promise<void> {
    const request = (this.#request = {});
    this.failed.set(false);
    try {
      const list = await this.#here(this.#loader.during(this.#service.getDcList(periodDates(period))));
      if (request !== this.#request) return;
      this.#page = 0;
      this.period.set(period);
      this.dcGroups.set(addDocItems([], list));
    } catch (error) {
      if (request !== this.#request) return;
      // The list and its period stay; the select shows the period again.
      const shown = this.period();
      this.period.set(period);
      queueMicrotask(() => this.period.set(shown));
      if (this.dcGroups()) await this.#alerts.showFailure(error);
      else this.failed.set(true);
    }
  }

  protected async doRefresh(event: RefreshEvent): Promise<void> {
    await this.getDcGroups();
    await event.target.complete();
  }

  protected async loadOperation(event: Event): Promise<void> {
    const request = this.#request;
    try {
      const list = await this.#here(this.#service.getDcList(periodDates(this.period()), this.#page + 1));
      if (request === this.#request) {
        this.#page += 1;
        this.dcGroups.update((groups = []) => addDocItems(groups, list));
      }
    } catch (error) {
      console.debug('A further page did not come', error);
    } finally {
      await (event as ScrollEvent).target.complete();
    }
  }

  protected onRightIconClick(): void {
    void this.#navigation.forward('references/new');
  }

  protected openDocumentActions(item: DcListItem): void {
    void this.#navigation.forward('references/actions', { item });
  }
}
