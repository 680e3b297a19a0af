import { Component } from '@angular/core';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';

/** The papers by which charges are found. Its content is yet to come. */
@Component({
  selector: 'page-invoices-documents',
  imports: [PageComponent],
  template: `<app-page backBtn title="Документы" />`,
})
export class InvoicesDocumentsPage extends BasePage {}
