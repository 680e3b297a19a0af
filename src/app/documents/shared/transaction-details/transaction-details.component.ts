import { Component, computed, inject, input } from '@angular/core';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { InfoListComponent } from '@app/shared/components/info-list/info-list.component';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import { PageComponent } from '@app/shared/components/page/page.component';

/** A window with all details of one document. */
@Component({
  selector: 'app-transaction-details',
  imports: [InfoListComponent, PageComponent],
  template: `
    <app-page title="Детали" backBtn [customBackBtnFunction]="back" [defaultPadding]="!isSbp()">
      <app-info-list [info]="details()" />
    </app-page>
  `,
})
export class TransactionDetailsComponent {
  readonly #modalController = inject(ModalController);

  readonly details = input<readonly InfoListItem[]>([]);

  /** The list draws the logo of fast payments across the whole width. */
  protected readonly isSbp = computed(() => this.details()[0]?.title === 'sbp');

  readonly back = (): void => this.close();

  close(): void {
    void this.#modalController.dismiss();
  }
}
