import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { InfoListComponent } from '@app/shared/components/info-list/info-list.component';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { InvoicesRequisitesState } from '../gis.types';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/invoices/requisites': InvoicesRequisitesState;
  }
}

/** One of several charges that are paid together, in rows that the payment has made. */
@Component({
  selector: 'page-invoices-requisites',
  imports: [InfoListComponent, PageComponent],
  template: `
    <app-page backBtn noScroll title="Реквизиты">
      <app-info-list closeBtn [info]="requisites" />
    </app-page>
  `,
  styles: `
    /* without the logo's band the list leaves its margins to the page */
    app-info-list:not(.sbp) {
      padding-inline: 16px;
    }
  `,
})
export class InvoicesRequisitesPage extends BasePage {
  protected readonly requisites = inject(NavigationService).state<'payment/invoices/requisites'>()?.requisites ?? [];
}
