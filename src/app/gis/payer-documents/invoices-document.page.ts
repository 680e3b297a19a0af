import { Component } from '@angular/core';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';

/** The number of one paper. Its content is yet to come. */
@Component({
  selector: 'page-invoices-document',
  imports: [PageComponent],
  template: `<app-page backBtn title="Редактирование" />`,
})
export class InvoicesDocumentPage extends BasePage {}
