import { Component, computed, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { plural } from '@app/core/utils/words';
import type { DocumentRecord } from '@app/documents/documents.types';
import { followDocuments } from '@app/documents/shared/follow-documents';
import { printForm } from '@app/documents/shared/print-form';
import { OrderOutcomeComponent } from '@app/documents/shared/success/order-outcome.component';
import { tellsOutcome } from '@app/documents/shared/tells-outcome';
import { ProductsService } from '@app/accounts/products.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { InvoicesResultState } from '../gis.types';
import { canPrint, isDeclined, PaymentEndService, untilCharged } from '../shared/payment-end.service';
import { InvoicesResultComponent } from './invoices-result.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/invoices/result': InvoicesResultState;
  }
}

/** Waits for what becomes of several payments, and shows it. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'invoices-result-page',
  imports: [InvoicesResultComponent, OrderOutcomeComponent, PageComponent],
  template: `
    <app-page
      backBtn
      noScroll
      [title]="title()"
      [iconBtns]="printable().length ? ['save'] : []"
      [customBackBtnFunction]="end.leave"
      (iconClicked)="print(printable().join(), 'statement.pdf')"
    >
      @if (state && statusCheckComplete()) {
        <app-invoices-result [ids]="state.ids" [amount]="state.amount" [feeNote]="feeNote" [followed]="followed()" />
      } @else if (state) {
        <app-order-outcome [note]="'Общая сумма платежа ' + feeNote" [order]="{ sum: state.amount, currency: '810' }" />
      }
    </app-page>
  `,
})
export class InvoicesResultPage extends BasePage {
  readonly #follow = followDocuments();
  readonly #products = inject(ProductsService);
  protected readonly end = inject(PaymentEndService);
  protected readonly print = printForm();

  protected readonly state = inject(NavigationService).state<'payment/invoices/result'>();
  protected readonly feeNote = this.state?.feeNote ?? '';
  /** As the bank told of the payments last; empty when nothing could be read. */
  protected readonly followed = signal<readonly DocumentRecord[]>([]);
  protected readonly title = computed(
    () => this.state && generateTitle(this.state.invoices.length, this.followed().filter(isDeclined).length),
  );
  protected readonly statusCheckComplete = signal(false);
  protected readonly printable = signal<readonly string[]>([]);

  constructor() {
    super();
    tellsOutcome(() => (this.followed().length ? this.state?.ids[0] : undefined), this.statusCheckComplete);
    if (this.state) void this.#checkDocsForPrint(this.state);
  }

  async #checkDocsForPrint({ ids }: InvoicesResultState): Promise<void> {
    const [id = ''] = ids;
    const order = { id, ids, docType: 'doc_invoice_sbp' };
    const { documents } = await this.#follow(order, untilCharged);
    this.#products.resetProductsCacheTimer();
    this.printable.set(documents.filter(canPrint).map(({ id }) => id!));
    this.followed.set(documents);
    this.statusCheckComplete.set(true);
  }
}

/** "Принято 3 платежа в бюджет", without those that the bank has declined. */
function generateTitle(count: number, declined: number): string {
  const taken = count - declined;
  const [told, verb] = taken
    ? [taken, plural(taken, ['Принят', 'Принято', 'Принято'])]
    : [declined, plural(declined, ['Отклонен', 'Отклонено', 'Отклонено'])];
  return `${verb} ${told} ${plural(told, ['платеж', 'платежа', 'платежей'])} в бюджет`;
}
