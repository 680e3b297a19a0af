import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import {
  TransferMenuComponent,
  type TransferMenuItem,
} from '@app/shared/components/transfer-menu/transfer-menu.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/gis': undefined;
  }
}

type Item = TransferMenuItem<'invoices' | 'gis-search'>;

/** Charges that the state has found, or one that the customer looks up himself. */
@Component({
  selector: 'page-gis',
  imports: [TransferMenuComponent],
  template: `<app-transfer-menu title="Начисления ГИС" [actions]="actions" (choose)="clickItem($event)" />`,
})
export class GisPage extends BasePage {
  readonly #navigation = inject(NavigationService);

  readonly actions: readonly Item[] = [
    { title: 'Оплата начислений', icon: 'gis', type: 'invoices' },
    { title: 'Поиск начислений', icon: 'find-in-page', type: 'gis-search' },
  ];

  clickItem({ type }: Item): void {
    void this.#navigation.forward(`payment/${type}`);
  }
}
