import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import {
  TransferMenuComponent,
  type TransferMenuItem,
} from '@app/shared/components/transfer-menu/transfer-menu.component';

/** Charges that the state has found, or one that the customer looks up himself. */
@Component({
  selector: 'page-gis',
  imports: [TransferMenuComponent],
  template: `<app-transfer-menu title="Начисления ГИС" [actions]="actions" (choose)="clickItem($event)" />`,
})
export class GisPage extends BasePage {
  readonly #navigation = inject(NavigationService);

  readonly actions: readonly TransferMenuItem[] = [
    { title: 'Оплата начислений', icon: 'gis', type: 'invoices' },
    { title: 'Поиск начислений', icon: 'find-in-page', type: 'gis-search' },
  ];

  clickItem({ type }: TransferMenuItem): void {
    void this.#navigation.forward(`payment/${type}`);
  }
}
