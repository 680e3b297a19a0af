import { Component, computed, DestroyRef, effect, inject, input, signal } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { somethingCame } from '@app/core/navigation/deaf-place';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { parseAmount, sumMoney } from '@app/core/utils/money';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import { Commission, withoutFee } from '@app/documents/shared/commission';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import type { DocumentOrder, OrderFailure } from '@app/documents/shared/document-flow.types';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { SbpAgreementCheckboxComponent } from '@app/sbp/shared/sbp-agreement-checkbox.component';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { PlaceholderLoadingComponent } from '@app/shared/components/placeholder-loading/placeholder-loading.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { GisService } from '../gis.service';
import type { InvoicesOrder, InvoicesRequisitesState, InvoicesResultState } from '../gis.types';
import { InvoicesService } from '../invoices.service';
import type { InvoiceListItem, InvoicesAlertMessage } from '../invoices.types';
import { BottomAmountBlockComponent } from '../shared/bottom-amount-block.component';
import { buildInfoItems, gisInvoiceInfoFields, gisInvoicePaymentInfoFields } from '../shared/info-items';
import { PayingAccounts } from '../shared/paying-accounts';
import { PaymentEndService } from '../shared/payment-end.service';
import { PaymentRequisitesListComponent } from '../shared/payment-requisites-list.component';
import { SbpDefaultPayComponent } from '../shared/sbp-default-pay.component';
import { chargesToPay } from './charges-to-pay';

/** Pays several charges through fast payments: first the account is chosen, then the total is agreed to. */
@Component({
  selector: 'app-invoices-payment',
  imports: [
    AgreeRulesComponent,
    BottomAmountBlockComponent,
    ButtonComponent,
    LoadAgainComponent,
    PaymentRequisitesListComponent,
    PlaceholderLoadingComponent,
    ProductsSliderComponent,
    SbpAgreementCheckboxComponent,
    SbpDefaultPayComponent,
    SbpLogoComponent,
  ],
  templateUrl: './invoices-payment.component.html',
  styleUrl: './invoices-payment.component.css',
})
export class InvoicesPaymentComponent {
  readonly #alerts = inject(AlertsService);
  readonly #end = inject(PaymentEndService);
  readonly #flow = new DocumentFlow();
  readonly #gis = inject(GisService);
  readonly #invoices = inject(InvoicesService);
  readonly #navigation = inject(NavigationService);

  readonly invoices = input.required<readonly InvoiceListItem[]>();

  protected readonly button = okCyrillicSmall;
  protected readonly accounts = new PayingAccounts(() => this.#gis.getSbpInvoiceProducts(), this.button);
  readonly agreeRulesForm = new FormGroup({ agreeRules: new FormControl(false) });
  readonly #rules = controlSignals(this.agreeRulesForm);

  /** The account is settled. */
  protected readonly isConfirmation = signal(false);
  protected readonly isAgree = signal(false);
  /** Height of the band behind the accounts. */
  readonly bg = computed(() => (this.accounts.mayCome() && !this.isConfirmation() ? 35 : 0));

  /** The identifiers of charges that fast payments don't take. The bank tells them only when the documents are made. */
  readonly #refused = signal<readonly string[]>([]);
  protected readonly isRefused = computed(() => {
    const refused = this.#refused();
    return ({ info }: InvoiceListItem): boolean => refused.includes(info.invoiceIdentifier!);
  });
  readonly #payable = computed(() => this.invoices().filter((invoice) => !this.isRefused()(invoice)));
  protected readonly amountBlockText = computed(() => chargesToPay(this.#payable().length));
  readonly #sum = computed(() => sumMoney(...this.#payable().map(({ info }) => info.amount)));
  readonly #commission = new Commission({
    request: () => {
      const accId = this.accounts.chosenId();
      const charges = this.#payable().map(({ info }) => info.invoiceIdentifier);
      return accId ? { accId, charges, amount: Number(this.#sum()) } : undefined;
    },
    load: (payment) => {
      const payments = this.#payable().map(({ info: { invoiceIdentifier, amount } }) => ({
        accId: payment.accId,
        invoiceIdentifier,
        amount: parseAmount(amount),
      }));
      const asked = this.#gis.calculateSbpInvoiceCommission(payments);
      return this.#gis.withLimit(asked, payment, 'doc_invoice_sbp');
    },
    button: this.button,
  });
  /** While the fee isn't known, the sum without it, and the note says so. */
  protected readonly invoicesAmount = computed(() => sumMoney(this.#sum(), this.#commission.fee()?.amount));
  protected readonly feeNote = computed(() => (this.#commission.fee() ? '' : withoutFee));
  protected readonly commission = computed(() => ({
    calculated: this.isConfirmation(),
    amount: this.#commission.amount(),
  }));
  protected readonly accLimitsError = computed(() => this.#commission.answer()?.limitError ?? '');

  protected readonly isDisabledSubmitButton = computed(
    () =>
      !this.accounts.chosenId() ||
      !this.#rules.valid() ||
      (this.isConfirmation() && (!this.isAgree() || !!this.accLimitsError())),
  );

  /** The bank has the code, or may have it. */
  #isTaken = false;
  /** Kept so that a return to this page shows the result, and offers no second payment. */
  #paid?: InvoicesResultState;

  constructor() {
    // The lock may fall before the answer to the code.
    inject(DestroyRef).onDestroy(() => {
      if (this.#flow.busy()) this.#setTaken();
    });
    // "Оплатить" comes in the place of "Далее".
    effect(() => {
      this.isConfirmation();
      somethingCame();
    });
    void this.accounts.load();
  }

  readonly onClickPayBtn = oneAtATime(() => (this.isConfirmation() ? this.payInvoices() : this.calculateCommission()));

  async calculateCommission(): Promise<void> {
    await this.#commission.ask();
    this.isConfirmation.set(true);
  }

  async payInvoices(): Promise<void> {
    this.#paid ??= await this.#pay();
    if (this.#paid) await this.#navigation.forward('invoices/result', this.#paid);
  }

  openRequisites({ info }: InvoiceListItem): void {
    const accNumber = this.accounts.products().find(({ id }) => id === this.accounts.chosenId())?.accountNumber;
    const requisites = this.isConfirmation()
      ? buildInfoItems({ ...info, accNumber }, gisInvoicePaymentInfoFields())
      : buildInfoItems(info, gisInvoiceInfoFields());
    const state: InvoicesRequisitesState = { requisites };
    void this.#navigation.forward('invoices/requisites', state);
  }

  backStep(): unknown {
    if (this.isConfirmation()) {
      this.#refused.set([]);
      return this.isConfirmation.set(false);
    }
    return this.#isTaken ? this.#end.leave() : this.#navigation.leave();
  }

  /** Creates the documents, which the customer then agrees to and confirms under one code. */
  async #pay(): Promise<InvoicesResultState | undefined> {
    const order = this.#order();
    const created = await this.#flow.create(order);
    if (!created) return undefined;
    this.#refused.set(refusedBy(created));
    // The fee wasn't known before, or was that of charges that aren't paid. An order that may be done has used up the limit.
    if (!this.#commission.fee() && !this.#flow.mayBeDone()) await this.#commission.askAgain();
    if (this.accLimitsError() && !created.confirmed) return undefined;
    const summary = this.#summary(created);
    // An earlier code whose answer was lost has paid them.
    const isAgreed = created.confirmed || (await this.#ask(summary, 'Оплатить'));
    const paid = isAgreed && (await this.#flow.run(order));
    if (!paid) return undefined;
    this.#setTaken();
    const invoices = paid.items.filter(({ docId }) => docId);
    return { invoices, ids: paid.ids ?? [], amount: summary.finalAmount, feeNote: this.feeNote() };
  }

  #order(): DocumentOrder<InvoicesOrder> {
    const accId = this.accounts.chosenId()!;
    const agreeRules = !!this.agreeRulesForm.getRawValue().agreeRules;
    const payments = this.invoices().map(({ info: { invoiceIdentifier } }) => ({
      accId,
      invoiceIdentifier,
      agreeRules,
    }));
    return {
      // The same charges, marked in another order, are the same order.
      request: { accId, charges: payments.map(({ invoiceIdentifier }) => invoiceIdentifier).sort() },
      pays: () => ({ title: 'Оплата начислений', sum: this.invoicesAmount(), currency: '810' }),
      create: () => this.#gis.paySpbInvoices(payments),
      tell: (failure) => this.#tell(failure),
    };
  }

  #summary({ items }: InvoicesOrder): InvoicesAlertMessage {
    const sums = this.invoices().map(({ info }) => info.amount);
    const total = Number(sumMoney(...sums, this.#commission.fee()?.amount));
    return this.#invoices.prepareAlertMessage(total, items, this.invoices(), this.feeNote());
  }

  /** True when the customer taps the button, and doesn't just close the question. */
  async #ask({ message }: InvoicesAlertMessage, text: string): Promise<boolean> {
    const buttons = [{ text, role: 'chosen' }];
    const { role } = await this.#alerts.ask({ header: 'Внимание!', message, buttons, backdropDismiss: true });
    return role === 'chosen';
  }

  async #tell({ error, text, perhapsDone }: OrderFailure): Promise<void> {
    // All charges were refused, each for a reason of its own.
    if (isOrder(error)) {
      await this.#ask(this.#summary(error), 'Закрыть');
      return;
    }
    if (perhapsDone) this.#setTaken();
    await this.#alerts.showInfoAlert(text, this.button);
  }

  #setTaken(): void {
    this.#isTaken = true;
    this.#end.taken(this.invoices().map(({ info }) => info));
  }
}

const refusedBy = ({ items }: InvoicesOrder): string[] =>
  items.flatMap(({ docId, invoiceIdentifier }) => (docId ? [] : (invoiceIdentifier ?? [])));

const isOrder = (error: unknown): error is InvoicesOrder => !!error && typeof error === 'object' && 'items' in error;
