import { Component, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { BasePage } from '@app/shared/components/page/base-page';
import {
  TransferMenuComponent,
  type TransferMenuItem,
} from '@app/shared/components/transfer-menu/transfer-menu.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/yourself': undefined;
  }
}

type Item = TransferMenuItem<'current' | 'another'>;

/** The menu of transfers to the customer's own accounts. */
@Component({
  selector: 'page-yourself',
  imports: [TransferMenuComponent],
  template: `<app-transfer-menu title="Себе" [actions]="actions()" (choose)="clickItem($event)" />`,
})
export class YourselfPage extends BasePage {
  readonly #navigation = inject(NavigationService);
  readonly #settings = inject(ServerSettingsService);

  readonly actions = signal<readonly Item[]>([
    { title: 'На свой счёт/карту', icon: 'exchange', type: 'current' },
    { title: 'На счёт в другом банке', icon: 'rub-coin', type: 'another' },
  ]);

  constructor() {
    super();
    void this.#hideSwitchedOff();
  }

  clickItem({ type }: Item): void {
    void this.#navigation.forward('payment/selffree', { type });
  }

  async #hideSwitchedOff(): Promise<void> {
    const isOn = await this.#settings.isEnabledSetting('SERVICES/FL', 'PAY/SELF_FREE').catch(() => true);
    if (!isOn) this.actions.update((actions) => actions.filter(({ type }) => type !== 'current'));
  }
}
