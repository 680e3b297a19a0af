import { Component } from '@angular/core';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';

/** Pays several charges at once. Its content is yet to come. */
@Component({
  selector: 'page-invoices-payment',
  imports: [PageComponent],
  template: `<app-page backBtn title="Оплата" />`,
})
export class InvoicesPaymentPage extends BasePage {}
