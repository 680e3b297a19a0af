import { Component, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { ServerSettingKey } from '@app/core/settings/server-setting-keys';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { HomeButtonComponent } from './home-button.component';

/** The button is shown when any of these switches is on. */
const settings: readonly ServerSettingKey<'SERVICES/FL'>[] = [
  'REQUEST/OPEN_ACC',
  'REQUEST/OPEN_CARD',
  'REQUEST/OPEN_CONTR',
  'REQUEST/OPEN_CREDIT',
];

/** The way to a new card, account, deposit or credit, where the bank opens any through the app. */
@Component({
  selector: 'app-new-product-btn',
  imports: [HomeButtonComponent],
  template: `
    @if (showBtn()) {
      <app-home-button title="Новый продукт" icon="plus" (tapped)="open()" />
    }
  `,
})
export class NewProductBtnComponent {
  readonly #navigation = inject(NavigationService);
  readonly #settings = inject(ServerSettingsService);

  protected readonly showBtn = signal(false);

  constructor() {
    this.load();
  }

  /** Asks the bank only while its switches have not come. */
  load(): void {
    this.#settings.getBooleanSettings('SERVICES/FL', settings).then(
      (switches) => this.showBtn.set(Object.values(switches).includes(true)),
      () => undefined,
    );
  }

  protected open(): void {
    void this.#navigation.forward('product/new-product');
  }
}
