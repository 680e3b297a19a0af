import { Component, inject, signal, viewChild } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { OrderOutcomeComponent } from '@app/documents/shared/success/order-outcome.component';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { GisPaymentState } from '../gis.types';
import { PaymentEndService } from '../shared/payment-end.service';
import { GisDocumentPaymentComponent } from './gis-document-payment.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/gis-document-payment': GisPaymentState;
  }
}

/** Pays one charge. */
@Component({
  selector: 'page-gis-document-payment',
  imports: [GisDocumentPaymentComponent, OrderOutcomeComponent, PageComponent],
  template: `
    <app-page
      backBtn
      title="Оплата начислений"
      [customBackground]="hasCards() && !payment()?.followed() ? 31 : undefined"
      [customBackBtnFunction]="isTaken() ? leave : undefined"
    >
      @if (state) {
        @if (payment()?.followed(); as order) {
          <app-order-outcome [order]="order" [note]="order.note" />
        }
        <app-gis-document-payment
          [hidden]="!!payment()?.followed()"
          [document]="state.document"
          [clientInfo]="state.clientInfo"
          [isSbp]="state.isSbp"
          [isQrSbp]="!!state.isQrSbp"
          (productsLoaded)="hasCards.set($event)"
          (taken)="isTaken.set(true)"
        />
      }
    </app-page>
  `,
})
export class GisDocumentPaymentPage extends BasePage {
  protected readonly state = inject(NavigationService).state<'payment/gis-document-payment'>();
  protected readonly payment = viewChild(GisDocumentPaymentComponent);
  protected readonly hasCards = signal(true);
  protected readonly isTaken = signal(false);
  protected readonly leave = inject(PaymentEndService).leave;
}
