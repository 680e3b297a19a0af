import { Component, inject, viewChild } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular/common';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { PaymentPrefill } from '../base-payment.component';
import { CreditPaymentComponent } from './credit-payment.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/credit': CreditPaymentState;
  }
}

interface CreditPaymentState {
  /** The credit. */
  id?: string;
  /** A template or a finished payment to fill the form with. */
  template?: PaymentPrefill;
  /** When set, the form edits this template and pays nothing. */
  templateId?: string;
}

@Component({
  selector: 'page-credit-payment',
  imports: [CreditPaymentComponent, PageComponent],
  template: `
    <app-page backBtn noScroll title="Внести платеж">
      <app-credit-payment [id]="state.id" [template]="state.template" [templateId]="state.templateId" />
    </app-page>
  `,
})
export class CreditPaymentPage extends BasePage implements ViewWillEnter {
  protected readonly state = inject(NavigationService).state<'payment/credit'>() ?? {};
  protected readonly form = viewChild.required(CreditPaymentComponent);

  ionViewWillEnter(): void {
    void this.form().refresh();
  }
}
