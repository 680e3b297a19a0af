import { Component } from '@angular/core';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';

/** The kinds of papers that can be added. Its content is yet to come. */
@Component({
  selector: 'page-invoices-new-document',
  imports: [PageComponent],
  template: `<app-page backBtn title="Добавить документ" />`,
})
export class InvoicesNewDocumentPage extends BasePage {}
