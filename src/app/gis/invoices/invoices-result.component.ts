import { Component, computed, inject, input, linkedSignal, type OnInit } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { fromKopecks, toKopecks } from '@app/core/utils/money';
import { getArray } from '@app/core/utils/values';
import { DocumentService } from '@app/documents/document.service';
import type { DocumentRecord, OrderSummary } from '@app/documents/documents.types';
import type { DocumentOutcome } from '@app/documents/shared/document-flow.types';
import { outcomeOfState } from '@app/documents/shared/follow-documents';
import { OrderOutcomeComponent } from '@app/documents/shared/success/order-outcome.component';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { withDerivedFields } from '../derived-fields';
import { InvoicesService } from '../invoices.service';
import type { GisInvoice } from '../invoices.types';
import { buildInfoItems, gisInvoiceResultFields } from '../shared/info-items';
import { isDeclined } from '../shared/payment-end.service';
import { PaymentRequisitesListComponent } from '../shared/payment-requisites-list.component';

/** The payments that the bank has taken together. */
@Component({
  selector: 'app-invoices-result',
  imports: [
    ButtonBlockComponent,
    OrderOutcomeComponent,
    PaymentRequisitesListComponent,
    SbpLogoComponent,
    SvgIconComponent,
  ],
  template: `
    <app-button-block height100 footerShadow buttonText="На главную" (buttonClicked)="navToPayments()">
      <app-order-outcome
        [order]="order()"
        [outcome]="outcome()"
        [note]="order().sum ? 'Общая сумма платежа ' + feeNote() : ''"
      />
      <app-sbp-logo noMarginTop noMarginBottom />
      @if (outcome() === 'waiting') {
        <p>
          <app-svg-icon icon="info" />
          Актуальный статус платежей будет доступен в Истории
        </p>
      }
      <app-payment-requisites-list
        [invoices]="documents()"
        [isDeclined]="isDeclined()"
        (requisiteClicked)="openRequisites($event)"
      />
    </app-button-block>
  `,
  styles: `
    p {
      display: grid;
      grid-template-columns: auto 1fr;
      gap: 12px;
      align-items: center;
      margin: 8px 0 0;
      padding: 12px 16px;
      background: var(--app-mist);
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
  `,
})
export class InvoicesResultComponent implements OnInit {
  readonly #documents = inject(DocumentService);
  readonly #invoices = inject(InvoicesService);
  readonly #navigation = inject(NavigationService);

  readonly ids = input.required<readonly string[]>();
  /** What the customer has agreed to pay. */
  readonly amount = input.required<number>();
  /** What the amount leaves out; without it the fees are included. */
  readonly feeNote = input('');
  /** The payments as the bank told of them last. */
  readonly followed = input<readonly DocumentRecord[]>([]);

  readonly #declined = computed(() => this.followed().filter(isDeclined));
  protected readonly isDeclined = computed(() => {
    const ids = this.#declined().map(({ id }) => id);
    return ({ id }: GisInvoice): boolean => ids.includes(id);
  });
  protected readonly outcome = computed((): DocumentOutcome => {
    const count = this.ids().length;
    if (this.#declined().length === count) return 'refused';
    const done = this.followed().filter(({ status }) => outcomeOfState(status, 'doc_invoice_sbp') === 'success');
    return done.length + this.#declined().length === count ? 'success' : 'waiting';
  });
  /** What is paid: nothing for those that the bank has declined. */
  protected readonly order = computed((): OrderSummary => {
    if (this.outcome() === 'refused') return {};
    const unpaid = this.#declined().map(({ amountAll, amount }) =>
      toKopecks(this.feeNote() ? amount : (amountAll ?? amount)),
    );
    const sum = fromKopecks(unpaid.reduce((rest, sum) => rest - sum, toKopecks(this.amount())));
    return { sum, currency: '810' };
  });

  protected readonly documents = linkedSignal(() => this.followed().map<GisInvoice>(withDerivedFields));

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
    const requisites = buildInfoItems(document, gisInvoiceResultFields());
    void this.#navigation.forward('invoices/requisites', { requisites });
  }

  async navToPayments(): Promise<void> {
    await this.#navigation.forward('payments', {});
    this.#invoices.searchInvoices(true);
  }
}
