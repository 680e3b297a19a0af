import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import {
  TransferMenuComponent,
  type TransferMenuItem,
} from '@app/shared/components/transfer-menu/transfer-menu.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/transfer-gov': undefined;
  }
}

type Item = TransferMenuItem<'nalog' | 'tamozh' | 'gis_gmp'>;

/** To the budget by the customer's own requisites. */
@Component({
  selector: 'page-transfer-to-government',
  imports: [TransferMenuComponent],
  template: `<app-transfer-menu title="В бюджет" [actions]="actions" (choose)="clickItem($event)" />`,
})
export class TransferToGovernmentPage extends BasePage {
  readonly #navigation = inject(NavigationService);

  readonly actions: readonly Item[] = [
    { title: 'Налоговый орган', icon: 'description', type: 'nalog' },
    { title: 'Таможенный орган', icon: 'bookmark', type: 'tamozh' },
    { title: 'Оплата гос. или муниципальных услуг', icon: 'gis', type: 'gis_gmp' },
  ];

  clickItem({ type }: Item): void {
    void this.#navigation.forward('rur', { mode: type });
  }
}
