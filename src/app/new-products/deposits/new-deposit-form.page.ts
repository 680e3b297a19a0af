import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { DepositOffer } from './deposit.types';
import { NewDepositFormComponent } from './new-deposit-form.component';

interface NewDepositFormState {
  readonly deposit?: DepositOffer;
  readonly title?: string;
}

@Component({
  selector: 'page-new-deposit-form',
  imports: [NewDepositFormComponent, PageComponent],
  template: `
    <app-page backBtn noScroll [defaultPadding]="false" [title]="state ? state.title : 'Загрузка'">
      @if (state?.deposit; as deposit) {
        <app-new-deposit-form [deposit]="deposit" />
      }
    </app-page>
  `,
})
export class NewDepositFormPage extends BasePage {
  readonly #navigation = inject(NavigationService);
  protected readonly state = this.#navigation.state<NewDepositFormState>();

  /** An old address, opened without a deposit, has nothing to show. */
  ionViewDidEnter(): void {
    if (!this.state?.deposit) void this.#navigation.leave();
  }
}
