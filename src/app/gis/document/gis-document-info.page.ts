import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import type { GisDocumentInfoState } from '../gis.types';
import { GisDocumentInfoComponent } from '../shared/gis-document-info.component';
import { gisInvoiceInfoFields } from '../shared/info-items';

/** Everything that is known of a charge. */
@Component({
  selector: 'page-gis-document-info',
  imports: [GisDocumentInfoComponent, PageComponent, SbpLogoComponent],
  template: `
    <app-page backBtn noScroll title="Реквизиты">
      <div class="whole">
        @if (state?.withSbpLogo ?? true) {
          <app-sbp-logo noMarginTop />
        }
        <app-gis-document-info [document]="state?.document" [info]="info" />
      </div>
    </app-page>
  `,
  styles: `
    .whole {
      display: flex;
      flex-direction: column;
      height: 100%;
    }
    app-gis-document-info {
      flex: 1;
      min-height: 0;
    }
  `,
})
export class GisDocumentInfoPage extends BasePage {
  protected readonly state = inject(NavigationService).state<GisDocumentInfoState>();
  protected readonly info = this.state?.info ?? gisInvoiceInfoFields();
}
