import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import {
  TransferMenuComponent,
  type TransferMenuItem,
} from '@app/shared/components/transfer-menu/transfer-menu.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/transfer-curr': undefined;
  }
}

type Item = TransferMenuItem<'anotherBankAccount' | 'bankAccount'>;

/** The menu of transfers in foreign currencies. */
@Component({
  selector: 'page-transfer-curr',
  imports: [TransferMenuComponent],
  template: `<app-transfer-menu title="Перевод валюты" [actions]="actions" (choose)="clickItem($event)" />`,
})
export class TransferCurrPage extends BasePage {
  readonly #navigation = inject(NavigationService);

  readonly actions: readonly Item[] = [
    { title: 'На счёт в другой банк', icon: 'dollar-coin', type: 'anotherBankAccount' },
    { title: 'На счёт банка', icon: 'account', type: 'bankAccount' },
  ];

  clickItem({ type }: Item): void {
    void this.#navigation.forward('payment/curr', { type });
  }
}
