import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { GisDocumentState } from '../gis.types';
import { CardPaymentComponent } from '../shared/card-payment.component';
import { ChargeActions } from '../shared/charge-actions';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/gis-document': GisDocumentState;
  }
}

/** A charge that was found by its number or its code. */
@Component({
  selector: 'page-gis-document',
  imports: [CardPaymentComponent, PageComponent],
  template: `
    <app-page backBtn defaultPadding title="Оплата начислений">
      <app-card-payment
        [document]="document"
        (submitted)="actions.showOptions($event)"
        (iconClicked)="actions.openRequisites($event)"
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
  protected readonly actions = new ChargeActions();
  protected readonly document = inject(NavigationService).state<'payment/gis-document'>()?.document;
}
