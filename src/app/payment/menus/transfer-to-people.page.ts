import { Component, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { checkDocSetting } from '@app/core/utils/values';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { RurService } from '../rur.service';
import {
  TransferMenuComponent,
  type TransferMenuItem,
} from '@app/shared/components/transfer-menu/transfer-menu.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/transfer': undefined;
  }
}

type Item = TransferMenuItem<'phone' | 'bankCard' | 'bankAccount' | 'anotherBankAccount'>;

const byPhone: Item = { title: 'По номеру телефона', icon: 'phone', type: 'phone' };
const always: readonly Item[] = [
  { title: 'На карту банка', icon: 'credit-card', type: 'bankCard' },
  { title: 'На счёт банка', icon: 'account', type: 'bankAccount' },
  { title: 'На счёт в другой банк', icon: 'rub-coin', type: 'anotherBankAccount' },
];

/** The menu of ruble transfers to people. */
@Component({
  selector: 'page-transfer-to-people',
  imports: [TransferMenuComponent],
  template: `<app-transfer-menu title="Людям в рублях" [actions]="actions()" (choose)="clickItem($event)" />`,
})
export class TransferToPeoplePage extends BasePage {
  readonly #alerts = inject(AlertsService);
  readonly #navigation = inject(NavigationService);
  readonly #rurService = inject(RurService);
  readonly #here = untilLeft();

  readonly actions = signal<readonly Item[]>([]);

  constructor() {
    super();
    void this.#load();
  }

  clickItem({ type }: Item): void {
    void this.#navigation.forward('payment/rur', { type });
  }

  async #load(): Promise<void> {
    try {
      const { docSettings } = await this.#here(this.#rurService.getRurData());
      this.actions.set(checkDocSetting(docSettings, 'SHOW_PHONE_DIRECTION') ? [byPhone, ...always] : always);
    } catch (error) {
      this.actions.set(always);
      await this.#alerts.showFailure(error);
    }
  }
}
