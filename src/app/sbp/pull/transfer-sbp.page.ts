import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import {
  TransferMenuComponent,
  type TransferMenuItem,
} from '@app/shared/components/transfer-menu/transfer-menu.component';
import { BasePage } from '@app/shared/components/page/base-page';

const byPhone: TransferMenuItem = { title: 'По номеру телефона', icon: 'phone', type: 'sbp' };
const fromAnotherBank: TransferMenuItem = { title: 'Пополнить из другого банка', icon: 'sbp', type: 'sbp-pull' };

/** What the customer can order through fast payments. */
@Component({
  selector: 'page-transfer-sbp',
  imports: [TransferMenuComponent],
  template: `
    <app-transfer-menu title="Система быстрых платежей" [actions]="actions" (choose)="onActionClick($event)" />
  `,
})
export class TransferSbpPage extends BasePage {
  readonly #navigation = inject(NavigationService);

  readonly actions = this.#navigation.state<{ isSbpPhone?: boolean }>()?.isSbpPhone
    ? [byPhone, fromAnotherBank]
    : [fromAnotherBank];

  onActionClick({ type }: TransferMenuItem): void {
    void this.#navigation.forward(`payment/${type}`);
  }
}
