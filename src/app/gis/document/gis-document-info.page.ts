import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { GisDocumentInfoState } from '../gis.types';
import { GisDocumentInfoComponent } from '../shared/gis-document-info.component';
import { gisInvoiceInfoFields } from '../shared/info-items';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/gis-document-info': GisDocumentInfoState;
  }
}

/** Everything that is known of a charge. */
@Component({
  selector: 'page-gis-document-info',
  imports: [GisDocumentInfoComponent, PageComponent],
  template: `
    <app-page backBtn noScroll title="Реквизиты">
      <app-gis-document-info [document]="state?.document" [info]="info" [withSbpLogo]="state?.withSbpLogo ?? true" />
    </app-page>
  `,
})
export class GisDocumentInfoPage extends BasePage {
  protected readonly state = inject(NavigationService).state<'payment/gis-document-info'>();
  protected readonly info = this.state?.info ?? gisInvoiceInfoFields();
}
