import { Component } from '@angular/core';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';

/** What became of several charges. Its content is yet to come. */
@Component({
  selector: 'page-invoices-result',
  imports: [PageComponent],
  template: `<app-page backBtn />`,
})
export class InvoicesResultPage extends BasePage {}
