import { Component, inject } from '@angular/core';
import type { ClientInfo } from '@app/core/customer/user-data.types';
import { UserDataService } from '@app/core/customer/user-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ModalsService } from '@app/shared/components/alerts/modals.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { GisDocumentInfoState, GisDocumentState } from '../gis.types';
import type { GisInvoice } from '../invoices.types';
import { CardPaymentComponent } from '../shared/card-payment.component';
import { PaymentButtonsComponent } from '../shared/payment-buttons.component';

/** A charge that was found by its number or its code. */
@Component({
  selector: 'page-gis-document',
  imports: [CardPaymentComponent, PageComponent],
  template: `
    <app-page backBtn defaultPadding title="Оплата начислений">
      <app-card-payment
        [document]="document"
        (submitted)="showOptions($event)"
        (iconClicked)="showRequisites($event)"
      />
    </app-page>
  `,
  styles: `
    app-card-payment {
      margin-top: 16px;
    }
  `,
})
export class GisDocumentPage extends BasePage {
  readonly #modals = inject(ModalsService);
  readonly #navigation = inject(NavigationService);

  protected readonly document = this.#navigation.state<GisDocumentState>()?.document;
  #clientInfo?: ClientInfo;

  constructor() {
    super();
    // Without the record the customer is offered to pay from an account.
    inject(UserDataService)
      .getClientInfo(true)
      .then(
        (clientInfo) => (this.#clientInfo = clientInfo),
        () => undefined,
      );
  }

  protected showOptions(document: GisInvoice): void {
    void this.#modals.showModal(PaymentButtonsComponent, { document, clientInfo: this.#clientInfo });
  }

  protected showRequisites(document: GisInvoice): void {
    const state: GisDocumentInfoState = { document, withSbpLogo: false };
    void this.#navigation.forward('payment/gis-document-info', state);
  }
}
