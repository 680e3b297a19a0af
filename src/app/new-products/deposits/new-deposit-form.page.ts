import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { DepositOffer } from './deposit.types';
import { NewDepositFormComponent } from './new-deposit-form.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/new-product/deposit-form': { readonly deposit: DepositOffer; readonly title?: string };
  }
}

@Component({
  selector: 'page-new-deposit-form',
  imports: [NewDepositFormComponent, PageComponent],
  template: `
    <app-page backBtn noScroll [defaultPadding]="false" [title]="state ? state.title : 'Загрузка'">
      @if (state) {
        <app-new-deposit-form [deposit]="state.deposit" />
      }
    </app-page>
  `,
})
export class NewDepositFormPage extends BasePage {
  readonly #navigation = inject(NavigationService);
  protected readonly state = this.#navigation.state<'product/new-product/deposit-form'>();

  /** An old address, opened without a deposit, has nothing to show. */
  ionViewDidEnter(): void {
    if (!this.state) void this.#navigation.leave();
  }
}
