import { Component } from '@angular/core';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';

/** The charges that the state has found. Its content is yet to come. */
@Component({
  selector: 'page-invoices',
  imports: [PageComponent],
  template: `<app-page backBtn title="Оплата начислений" />`,
})
export class InvoicesPage extends BasePage {}
