import { Component, inject } from '@angular/core';
import type { ViewDidLeave, ViewWillEnter } from '@ionic/angular/common';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { SuccessfulPaymentState } from '../documents.types';
import { SuccessfulPaymentComponent } from '../shared/success/successful-payment.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/successful-payment': SuccessfulPaymentState;
  }
}

/** The success view as a page, for screens that confirm their document themselves. */
@Component({
  selector: 'page-successful-payment',
  imports: [PageComponent, SuccessfulPaymentComponent],
  template: `
    <app-page noScroll [title]="state?.pageTitle ?? ''" [backBtn]="false">
      @if (state) {
        <app-successful-payment
          [id]="state.successfulPaymentId"
          [successRedirect]="state.successRedirect"
          [repeat]="state.repeat"
          [customContinue]="state.isCustomContinue"
          [sendOnly]="state.isSendOnly"
        />
      }
    </app-page>
  `,
})
export class SuccessfulPaymentPage extends BasePage implements ViewDidLeave, ViewWillEnter {
  readonly #navigation = inject(NavigationService);

  protected readonly state = this.#navigation.state<'payment/successful-payment'>();

  ionViewWillEnter(): void {
    if (!this.state) void this.#navigation.root('home');
  }

  /** Restores the leave flag: on a return to this page, only its buttons lead away from it. */
  ionViewDidLeave(): void {
    this.setPageCanLeave(false);
  }
}
