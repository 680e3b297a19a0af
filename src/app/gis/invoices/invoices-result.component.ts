import { Component, inject, input, type OnInit, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { getArray } from '@app/core/utils/values';
import { DocumentService } from '@app/documents/document.service';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { withDerivedFields } from '../derived-fields';
import type { InvoicesRequisitesState } from '../gis.types';
import { InvoicesService } from '../invoices.service';
import type { GisInvoice } from '../invoices.types';
import { buildInfoItems, gisInvoiceResultFields } from '../shared/info-items';
import { PaymentRequisitesListComponent } from '../shared/payment-requisites-list.component';

/** The payments that the bank has taken together. */
@Component({
  selector: 'app-invoices-result',
  imports: [AmountComponent, ButtonBlockComponent, PaymentRequisitesListComponent, SbpLogoComponent, SvgIconComponent],
  template: `
    <app-button-block height100 footerShadow buttonText="На главную" (buttonClicked)="navToPayments()">
      <app-sbp-logo noMarginTop />
      <p>
        Общая сумма платежа
        <app-amount currency="810" [value]="amount()" />
      </p>
      <p>
        Статус
        <span>В обработке</span>
      </p>
      <p class="hint">
        <app-svg-icon icon="info" />
        Актуальный статус платежей будет доступен в Истории
      </p>
      <app-payment-requisites-list [invoices]="documents()" (requisiteClicked)="openRequisites($event)" />
    </app-button-block>
  `,
  styles: `
    p {
      display: grid;
      gap: 2px;
      margin: 0;
      padding: 12px 16px;
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    app-amount {
      color: var(--app-ink);
      font: var(--app-type-total);
    }
    span {
      color: var(--app-ink);
      font: var(--app-type-body);
    }
    .hint {
      grid-template-columns: auto 1fr;
      gap: 12px;
      align-items: center;
      margin-top: 8px;
      background: var(--app-mist);
    }
  `,
})
export class InvoicesResultComponent implements OnInit {
  readonly #documents = inject(DocumentService);
  readonly #invoices = inject(InvoicesService);
  readonly #navigation = inject(NavigationService);

  readonly ids = input.required<readonly string[]>();
  readonly amount = input.required<number>();

  protected readonly documents = signal<readonly GisInvoice[]>([]);

  ngOnInit(): void {
    void this.getInvoiceById();
  }

  async getInvoiceById(): Promise<void> {
    try {
      const found = await this.#documents.getDoc<GisInvoice | GisInvoice[]>('tarnisfl', 'doc_invoice_sbp', this.ids());
      this.documents.set(getArray<GisInvoice>(found).map(withDerivedFields));
    } catch (error) {
      console.debug('The payments were not loaded', error);
    }
  }

  openRequisites(document: GisInvoice): void {
    const state: InvoicesRequisitesState = { requisites: buildInfoItems(document, gisInvoiceResultFields()) };
    void this.#navigation.forward('invoices/requisites', state);
  }

  async navToPayments(): Promise<void> {
    await this.#navigation.forward('payments', {});
    this.#invoices.searchInvoices(true);
  }
}
