import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import {
  TransferMenuComponent,
  type TransferMenuItem,
} from '@app/shared/components/transfer-menu/transfer-menu.component';
import { BasePage } from '@app/shared/components/page/base-page';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/transfer-sbp': { readonly isSbpPhone: boolean };
  }
}

type Item = TransferMenuItem<'sbp' | 'sbp-pull'>;

const byPhone: Item = { title: 'По номеру телефона', icon: 'phone', type: 'sbp' };
const fromAnotherBank: Item = { title: 'Пополнить из другого банка', icon: 'sbp', type: 'sbp-pull' };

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

  readonly actions = this.#navigation.state<'payment/transfer-sbp'>()?.isSbpPhone
    ? [byPhone, fromAnotherBank]
    : [fromAnotherBank];

  onActionClick({ type }: Item): void {
    void this.#navigation.forward(`payment/${type}`);
  }
}
