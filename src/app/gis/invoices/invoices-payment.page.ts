import { Component, inject, viewChild } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { InvoicesPaymentState } from '../gis.types';
import { InvoicesPaymentComponent } from './invoices-payment.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/invoices/payment': InvoicesPaymentState;
  }
}

/** Pays several charges at once. */
@Component({
  selector: 'page-invoices-payment',
  imports: [InvoicesPaymentComponent, PageComponent],
  template: `
    <app-page backBtn noScroll title="Оплата" [customBackground]="form()?.bg()" [customBackBtnFunction]="backStep">
      @if (state) {
        <app-invoices-payment [invoices]="state.invoices" />
      }
    </app-page>
  `,
})
export class InvoicesPaymentPage extends BasePage {
  readonly #navigation = inject(NavigationService);

  protected readonly state = this.#navigation.state<'payment/invoices/payment'>();
  protected readonly form = viewChild(InvoicesPaymentComponent);

  protected readonly backStep = (): unknown => {
    const form = this.form();
    return form ? form.backStep() : this.#navigation.leave();
  };
}
