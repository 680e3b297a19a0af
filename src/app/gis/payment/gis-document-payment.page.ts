import { Component } from '@angular/core';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';

/** Pays one charge. Its content is yet to come. */
@Component({
  selector: 'page-gis-document-payment',
  imports: [PageComponent],
  template: `<app-page backBtn title="Оплата начислений" />`,
})
export class GisDocumentPaymentPage extends BasePage {}
