import { Component, computed, inject, input, linkedSignal, type OnInit } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { getStatusHighlight } from '@app/core/utils/document-status';
import { fromKopecks, toKopecks } from '@app/core/utils/money';
import { getArray } from '@app/core/utils/values';
import { DocumentService } from '@app/documents/document.service';
import type { DocumentRecord } from '@app/documents/documents.types';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { withDerivedFields } from '../derived-fields';
import type { InvoicesRequisitesState } from '../gis.types';
import { InvoicesService } from '../invoices.service';
import type { GisInvoice } from '../invoices.types';
import { buildInfoItems, gisInvoiceResultFields } from '../shared/info-items';
import { isDeclined } from '../shared/payment-end.service';
import { PaymentRequisitesListComponent } from '../shared/payment-requisites-list.component';

/** The payments that the bank has taken together. */
@Component({
  selector: 'app-invoices-result',
  imports: [AmountComponent, ButtonBlockComponent, PaymentRequisitesListComponent, SbpLogoComponent, SvgIconComponent],
  template: `
    <app-button-block height100 footerShadow buttonText="На главную" (buttonClicked)="navToPayments()">
      <app-sbp-logo noMarginTop />
      @if (status() !== 'Отклонено') {
        <p>
          Общая сумма платежа
          <app-amount currency="810" [value]="paid()" />
        </p>
      }
      <p>
        Статус
        <span>{{ status() }}</span>
      </p>
      @if (status() === 'В обработке') {
        <p class="hint">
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
  /** What the customer has agreed to pay, fees included. */
  readonly amount = input.required<number>();
  /** The payments as the bank told of them last. */
  readonly followed = input<readonly DocumentRecord[]>([]);

  readonly #declined = computed(() => this.followed().filter(isDeclined));
  protected readonly isDeclined = computed(() => {
    const ids = this.#declined().map(({ id }) => id);
    return ({ id }: GisInvoice): boolean => ids.includes(id);
  });
  protected readonly paid = computed(() => {
    const unpaid = this.#declined().map(({ amountAll, amount }) => toKopecks(amountAll ?? amount));
    return fromKopecks(unpaid.reduce((rest, sum) => rest - sum, toKopecks(this.amount())));
  });
  protected readonly status = computed(() => {
    const count = this.ids().length;
    if (this.#declined().length === count) return 'Отклонено';
    const done = this.followed().filter(({ status }) => getStatusHighlight(status, 'doc_invoice_sbp') === 'success');
    return done.length + this.#declined().length === count ? 'Исполнено' : 'В обработке';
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
    const state: InvoicesRequisitesState = { requisites: buildInfoItems(document, gisInvoiceResultFields()) };
    void this.#navigation.forward('invoices/requisites', state);
  }

  async navToPayments(): Promise<void> {
    await this.#navigation.forward('payments', {});
    this.#invoices.searchInvoices(true);
  }
}
