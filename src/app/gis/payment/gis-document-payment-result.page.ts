import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { printForm } from '@app/documents/shared/print-form';
import { tellsOutcome } from '@app/documents/shared/tells-outcome';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { GisPaymentResultState } from '../gis.types';
import { GisDocumentInfoComponent } from '../shared/gis-document-info.component';
import { gisInvoiceResultFields, qrSbpInvoiceResultFields } from '../shared/info-items';
import { canPrint, PaymentEndService } from '../shared/payment-end.service';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/gis-document-payment-result': GisPaymentResultState;
  }
}

/** What became of the payment of one charge. */
@Component({
  selector: 'page-gis-document-payment-result',
  imports: [GisDocumentInfoComponent, PageComponent],
  template: `
    <app-page
      backBtn
      noScroll
      title="Оплата начислений"
      [iconBtns]="iconBtns"
      [customBackBtnFunction]="end.leave"
      (iconClicked)="print(document!.id!, 'statement.pdf')"
    >
      @if (state) {
        <app-gis-document-info
          [document]="state.document"
          [info]="info"
          [withSbpLogo]="state.isSbp"
          [isNavigateRoot]="true"
          [isQrSbp]="state.isQrSbp"
        />
      }
    </app-page>
  `,
})
export class GisDocumentPaymentResultPage extends BasePage {
  protected readonly end = inject(PaymentEndService);
  protected readonly print = printForm();
  protected readonly state = inject(NavigationService).state<'payment/gis-document-payment-result'>();
  protected readonly document = this.state?.document;
  protected readonly info = this.state?.isQrSbp
    ? qrSbpInvoiceResultFields({ sbpScenario: this.document?.['sbpScenario'] })
    : gisInvoiceResultFields();
  protected readonly iconBtns = this.document && canPrint(this.document) ? ['save'] : [];

  constructor() {
    super();
    tellsOutcome(() => this.document?.id);
  }
}
