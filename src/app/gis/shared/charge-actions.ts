import { inject } from '@angular/core';
import type { ClientInfo } from '@app/core/customer/user-data.types';
import { UserDataService } from '@app/core/customer/user-data.service';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ModalsService } from '@app/core/alerts/modals.service';
import type { GisInvoice } from '../invoices.types';
import { PaymentButtonsComponent } from './payment-buttons.component';

/** What the customer can do with the card of a charge. One for each page that shows such cards. */
export class ChargeActions {
  readonly #modals = inject(ModalsService);
  readonly #navigation = inject(NavigationService);

  /** The customer's current record. Without it, only paying from an account is offered. */
  #clientInfo?: ClientInfo;

  constructor() {
    inject(UserDataService)
      .getClientInfo(true)
      .then(
        (clientInfo) => (this.#clientInfo = clientInfo),
        () => undefined,
      );
  }

  readonly showOptions = oneAtATime((document: GisInvoice) =>
    this.#modals.showModal(PaymentButtonsComponent, { document, clientInfo: this.#clientInfo }),
  );

  async openRequisites(document: GisInvoice): Promise<void> {
    await this.#navigation.forward('payment/gis-document-info', { document, withSbpLogo: false });
  }
}
