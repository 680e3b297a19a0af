import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import {
  TransferMenuComponent,
  type TransferMenuItem,
} from '@app/shared/components/transfer-menu/transfer-menu.component';

/** The menu of transfers in foreign currencies. */
@Component({
  selector: 'page-transfer-curr',
  imports: [TransferMenuComponent],
  template: `<app-transfer-menu title="Перевод валюты" [actions]="actions" (choose)="clickItem($event)" />`,
})
export class TransferCurrPage extends BasePage {
  readonly #navigation = inject(NavigationService);

  readonly actions: readonly TransferMenuItem[] = [
    { title: 'На счёт в другой банк', icon: 'dollar-coin', type: 'anotherBankAccount' },
    { title: 'На счёт банка', icon: 'account', type: 'bankAccount' },
  ];

  clickItem({ type }: TransferMenuItem): void {
    void this.#navigation.forward('payment/curr', { type });
  }
}
