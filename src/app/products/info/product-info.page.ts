import { Component, computed, inject, signal } from '@angular/core';
import type { ViewDidEnter } from '@ionic/angular/common';
import { isSilent } from '@app/core/api/silent-errors';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okLatin } from '@app/core/utils/button-texts';
import { failureText } from '@app/core/utils/errors';
import { DocumentService } from '@app/documents/document.service';
import { files } from '@app/platform/files';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { InfoListComponent } from '@app/shared/components/info-list/info-list.component';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { ProductInfoState } from '@app/accounts/product-info.types';
import { ProductsService } from '@app/accounts/products.service';
import { cardInfoItems } from '../product-info';
import { ProductInfoService } from '../product-info.service';
import { ScheduleComponent } from './schedule.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/info': ProductInfoState;
    'product/tariff': ProductInfoState;
    'product/schedule': ProductInfoState;
  }
}

/** What there is to read about a product: its details, its tariff, or the payments of a credit. */
@Component({
  selector: 'page-product-info',
  imports: [InfoListComponent, PageComponent, ScheduleComponent],
  template: `
    <app-page
      backBtn
      defaultPadding
      [title]="state.title"
      [subtitle]="state.subtitle"
      [iconBtns]="state.iconBtns"
      (iconClicked)="onRightIconClick()"
    >
      @if (state.scheduleMode) {
        <app-schedule [id]="state.id ?? ''" />
      } @else {
        <app-info-list [info]="rows()" />
      }
    </app-page>
  `,
  // The page scrolls, not the list in it.
  styles: 'app-info-list { height: auto; }',
})
export class ProductInfoPage extends BasePage implements ViewDidEnter {
  readonly #alerts = inject(AlertsService);
  readonly #documents = inject(DocumentService);
  readonly #here = untilLeft();
  readonly #info = inject(ProductInfoService);
  readonly #loader = inject(LoaderControlService);
  readonly #products = inject(ProductsService);

  protected readonly state = inject(NavigationService).state<'product/info'>() ?? {};
  /** The settlement period of a card. */
  readonly #cardRows = signal<readonly InfoListItem[]>([]);
  protected readonly rows = computed(() => [...(this.state.data ?? []), ...this.#cardRows()]);

  ionViewDidEnter(): void {
    const { type, id } = this.state;
    if (type === 'card' && id) void this.#loadCardRows(id);
  }

  protected async onRightIconClick(): Promise<void> {
    const problem = await this.#here(this.#loader.during(this.#openSchedule(this.state.id ?? '')));
    if (problem) await this.#alerts.showAlert({ ...problem, buttons: [{ text: okLatin, role: 'cancel' }] });
  }

  async #loadCardRows(id: string): Promise<void> {
    // Without an answer the page is still worth reading.
    const info = await this.#loader.during(this.#info.getCardInfo(id, true)).catch(() => null);
    if (info) this.#cardRows.set(cardInfoItems(this.#products.getProductById(id), info));
  }

  /** Opens the schedule as a file in the phone's viewer. Returns the alert's texts when there is no file. */
  async #openSchedule(id: string): Promise<{ header: string; message?: string } | undefined> {
    let pdf: Blob;
    try {
      pdf = (await this.#documents.getSchedulePdf(id)).body;
    } catch (error) {
      return isSilent(error) ? undefined : { header: 'Ошибка', message: failureText(error) };
    }
    try {
      const path = await files.write(`schedule_${Date.now()}.pdf`, pdf, 'data');
      await files.open(path).catch(() => undefined);
      return undefined;
    } catch {
      return { header: 'Ошибка при загрузке документа' };
    }
  }
}
