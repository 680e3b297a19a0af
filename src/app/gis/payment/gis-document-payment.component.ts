import {
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  type OnInit,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import type { ClientInfo } from '@app/core/customer/user-data.types';
import { UserDataService } from '@app/core/customer/user-data.service';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { masks } from '@app/core/utils/masks';
import { readDecimal, sumMoney, toDecimals } from '@app/core/utils/money';
import { amountNotNull } from '@app/core/utils/validators';
import { sumLimit } from '@app/documents/document-settings.service';
import type { OrderSummary } from '@app/documents/documents.types';
import { paymentFormField } from '@app/documents/payment-form.types';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import { Commission, withoutFee } from '@app/documents/shared/commission';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import type { OrderedDocument, OrderFailure } from '@app/documents/shared/document-flow.types';
import { followDocuments } from '@app/documents/shared/follow-documents';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { ScannedCodes } from '@app/documents/shared/scanned-codes';
import { ProductsService } from '@app/accounts/products.service';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { SbpAgreementCheckboxComponent } from '@app/sbp/shared/sbp-agreement-checkbox.component';
import { SbpService } from '@app/sbp/sbp.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ModalsService } from '@app/core/alerts/modals.service';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { PlaceholderLoadingComponent } from '@app/shared/components/placeholder-loading/placeholder-loading.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { unbrokenSum } from '@app/shared/pipes/formats';
import { GisService } from '../gis.service';
import type { GisCommissionRequest, GisInitData, GisPayment, QrInvoice } from '../gis.types';
import type { GisInvoice } from '../invoices.types';
import { GisDocumentInfoComponent, summaryOf } from '../shared/gis-document-info.component';
import { amountTitle, gisInvoiceInfoFields, isOpenSum, qrSbpInvoiceInfoFields } from '../shared/info-items';
import { PayingAccounts } from '../shared/paying-accounts';
import { PaymentEndService, untilCharged } from '../shared/payment-end.service';
import { SbpDefaultPayComponent } from '../shared/sbp-default-pay.component';
import { tollRoadInformTexts } from './toll-road-texts';

/** Pays one charge: from an account, through fast payments, or by a government QR code. */
@Component({
  selector: 'app-gis-document-payment',
  imports: [
    AgreeRulesComponent,
    AmountComponent,
    ButtonComponent,
    GisDocumentInfoComponent,
    LoadAgainComponent,
    PaymentFormComponent,
    PlaceholderLoadingComponent,
    ProductsSliderComponent,
    SbpAgreementCheckboxComponent,
    SbpDefaultPayComponent,
    SvgIconComponent,
  ],
  templateUrl: './gis-document-payment.component.html',
  styleUrl: './gis-document-payment.component.css',
})
export class GisDocumentPaymentComponent implements OnInit {
  readonly #alerts = inject(AlertsService);
  readonly #end = inject(PaymentEndService);
  readonly #flow = new DocumentFlow();
  readonly #follow = followDocuments();
  readonly #gis = inject(GisService);
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);
  readonly #sbp = inject(SbpService);
  readonly #scans = inject(ScannedCodes);
  readonly #userData = inject(UserDataService);

  readonly document = input.required<GisInvoice | QrInvoice>();
  readonly clientInfo = input<ClientInfo>();
  readonly isSbp = input(false);
  readonly isQrSbp = input(false);

  readonly productsLoaded = output<boolean>();
  /** The bank has the code, or may have it: from here on a step back leads to the payments. */
  readonly taken = output<void>();

  protected readonly accounts = new PayingAccounts(() => this.#load());
  readonly agreeRulesForm = new FormGroup({ agreeRules: new FormControl(false) });
  readonly newAmountFormGroup = new FormGroup({
    amount: new FormControl<string | null>(null, [Validators.required, amountNotNull]),
  });
  readonly #rules = controlSignals(this.agreeRulesForm);
  readonly #typed = controlSignals(this.newAmountFormGroup);
  readonly #amount = computed(() => readDecimal(this.#typed.value().amount) || 0);

  readonly amountFieldListItem = paymentFormField({
    title: 'Сумма платежа',
    controlName: 'amount',
    type: 'amount',
    textMask: masks.amount,
    removeSpaces: true,
    icon: 'edit',
  });
  protected readonly fields = [this.amountFieldListItem];
  protected readonly showForm = computed(() => !this.isQrSbp() || isOpenSum(this.document()));
  protected readonly currency = computed(() => this.document().currCodeIso || this.document().currCode);

  /** The step editor writes every digit into the form: what it costs is asked when the customer is done. */
  readonly #isEdited = toSignal(inject(ModalsService).modalOpen, { initialValue: false });
  protected readonly commission = new Commission({
    request: () => {
      const [accId, amount] = [this.accounts.chosenId(), this.#amount()];
      return accId && amount && !this.#isEdited() ? { accId, amount } : undefined;
    },
    load: (payment) => this.#gis.withLimit(this.#ask(payment), payment, this.#docType()),
    debounceMs: 100,
  });
  /** None before he has said how much he pays. While the fee isn't known, the sum without it, and the note says so. */
  protected readonly total = computed(() =>
    this.#hasHadAmount() ? sumMoney(this.#amount(), this.commission.fee()?.amount) : '—',
  );
  protected readonly feeNote = computed(() => {
    if (!this.#amount()) return '';
    const fee = this.commission.fee();
    if (!fee) return withoutFee;
    return Number(fee.amount) ? `с комиссией ${unbrokenSum(fee.amount, this.currency())}` : 'без комиссии';
  });
  protected readonly accLimitsError = computed(() => this.commission.answer()?.limitError);

  readonly #hasHadAmount = linkedSignal<number, boolean>({
    source: this.#amount,
    computation: (amount, before) => !!amount || !!before?.value,
  });
  /** A copy of the charge with its fee: the original belongs to the page that opened this one. */
  protected readonly shown = computed(() => {
    // Who has emptied the field pays nothing. Who hasn't said yet how much he pays is told no fee.
    const isEmptied = this.#hasHadAmount() && !this.#amount();
    return { ...this.document(), comissionAmount: isEmptied ? '0' : (this.commission.fee()?.amount ?? '—') };
  });
  protected readonly info = computed(() =>
    this.isQrSbp() ? qrSbpInvoiceInfoFields(this.document()) : gisInvoiceInfoFields(),
  );
  protected readonly informText = computed(() => tollRoadInformTexts[this.document().category ?? '']);

  protected readonly isAgree = signal(false);
  protected readonly isDisabledSubmitButton = computed(
    () =>
      !this.accounts.chosenId() ||
      !this.#typed.valid() ||
      !this.#rules.valid() ||
      (this.isSbp() && !this.isAgree()) ||
      this.commission.asking() ||
      !!this.accLimitsError(),
  );

  /** A wrong amount disables "Оплатить", and the customer isn't typing just now. */
  readonly #isAmountWrong = computed(() => !!this.accounts.chosenId() && !this.#typed.valid() && !this.#isEdited());
  protected readonly amountField = viewChild('amountField', { read: ElementRef<HTMLElement> });
  protected readonly bottom = viewChild.required<ElementRef<HTMLElement>>('bottom');

  readonly #docType = computed(() => {
    if (this.isQrSbp()) return 'doc_invoice_qr_sbp';
    return this.isSbp() ? 'doc_invoice_sbp' : 'doc_invoice';
  });
  /** The payment whose outcome the bank is being asked for: the page shows it in place of the form. */
  readonly followed = signal<(OrderSummary & { readonly note?: string }) | undefined>(undefined);
  /** Kept so that a return to the filled form shows the result, and offers no second payment. */
  #paid?: OrderedDocument;

  constructor() {
    this.#pointAtWrongAmount();
    // The lock may fall before the answer to the code.
    inject(DestroyRef).onDestroy(() => {
      if (this.#flow.busy()) this.#end.taken([this.document()]);
    });
  }

  ngOnInit(): void {
    this.amountFieldListItem.title.update((title) => amountTitle(title, this.document()));
    const amount = readDecimal(this.document().amount);
    if (amount) this.newAmountFormGroup.setValue({ amount: toDecimals(amount, 2) });
    void this.getProducts();
  }

  async getProducts(): Promise<void> {
    await this.accounts.load();
    this.productsLoaded.emit(!!this.accounts.products().length);
    if (this.showForm()) this.parseAmountLimits();
  }

  /** The limits apply only when both are set. */
  parseAmountLimits(): void {
    const [min, max] = ['AMOUNT_LIMIT/MIN_VALUE', 'AMOUNT_LIMIT/MAX_VALUE'].map((name) =>
      sumLimit(this.accounts.docSettings(), name),
    );
    if (!min || !max) return;
    this.amountFieldListItem.tip.set(this.#sbp.getAmountTip({ min, max }));
    const { amount } = this.newAmountFormGroup.controls;
    amount.addValidators([Validators.min(min), Validators.max(max)]);
    amount.updateValueAndValidity();
  }

  readonly submit = oneAtATime(async () => {
    // An order that may be done is only asked about: it has used up the account's limit.
    const isNew = !this.#paid && !this.#flow.mayBeDone();
    const late = isNew && !this.commission.fee() ? await this.commission.askAgain() : undefined;
    // A fee that has come only now changes the total: the customer sees it first, and taps again.
    const isSeen = !Number(late?.amount);
    if (isSeen && !this.isDisabledSubmitButton()) await this.#pay();
  });

  openInformPlate({ title, long }: { title: string; long: readonly string[] }): void {
    void this.#alerts.showAlert({
      header: title,
      message: long.map((paragraph, index) => `${index + 1}. ${paragraph}`).join('<br/><br/>'),
      cssClass: 'invoice-inform-alert',
      buttons: [{ text: 'Понятно', role: 'close' }],
    });
  }

  /** The field stands below all rows of the charge, where nobody would look for what keeps the button off. */
  #pointAtWrongAmount(): void {
    effect(() => {
      const { error, tip } = this.amountFieldListItem;
      const isWrong = this.#isAmountWrong();
      error.set(isWrong ? tip() : undefined);
      if (isWrong) untracked(() => this.newAmountFormGroup.markAllAsTouched());
    });
    afterRenderEffect((onCleanup) => {
      const field = this.amountField()?.nativeElement;
      if (!field || !this.#isAmountWrong()) return;
      // Agreements come into the footer later, and it grows over the field.
      const footer = new ResizeObserver(() => field.scrollIntoView({ block: 'nearest' }));
      footer.observe(this.bottom().nativeElement);
      onCleanup(() => footer.disconnect());
    });
  }

  async #load(): Promise<GisInitData> {
    if (!this.clientInfo()) await this.#userData.getClientInfo(true);
    if (this.isQrSbp()) return this.#gis.getQrSbpInvoiceSettings();
    return this.isSbp() ? this.#gis.getSbpInvoiceProducts() : this.#gis.getInvoiceProducts();
  }

  #ask(payment: GisCommissionRequest): ReturnType<GisService['calculateInvoiceCommission']> {
    const { id, invoiceIdentifier } = this.document();
    if (this.isQrSbp()) return this.#gis.calculateInvoiceQrSbpCommission({ ...payment, id });
    if (this.isSbp()) return this.#gis.calculateSbpInvoiceCommission([{ ...payment, invoiceIdentifier }]);
    return this.#gis.calculateInvoiceCommission({ ...payment, ...(id ? { id } : { invoiceIdentifier }) });
  }

  #prepareParameters(): GisPayment {
    const { id, invoiceIdentifier } = this.document();
    const [accId, amount] = [this.accounts.chosenId()!, this.#amount()];
    if (!this.isQrSbp()) return { invoiceIdentifier, accId, amount };
    return { id, accId, ...(isOpenSum(this.document()) && { amount }) };
  }

  async #pay(): Promise<void> {
    const request = this.#prepareParameters();
    const body = { ...(this.#rules.value().agreeRules && { agreeRules: true }), ...request };
    this.#paid ??= await this.#flow.run({
      request,
      pays: { title: 'Оплата начисления', sum: this.total(), currency: this.currency() },
      // For a QR code the scan has already created the document.
      edits: this.isQrSbp(),
      create: () =>
        this.isQrSbp()
          ? this.#scans.complete(request.id, (id) => this.#gis.payGisPayment({ ...body, id }, true, true))
          : this.#gis.payGisPayment(body, this.isSbp()),
      tell: (failure) => this.#tell(failure),
    });
    if (this.#paid) await this.#showResult(this.#paid);
  }

  #tell({ text, perhapsDone }: OrderFailure): Promise<void> {
    if (perhapsDone) this.#setTaken();
    return this.#alerts.showErrorAlert(text);
  }

  #setTaken(): void {
    this.#end.taken([this.document()]);
    this.taken.emit();
  }

  async #showResult(paid: OrderedDocument): Promise<void> {
    this.#setTaken();
    const note = this.commission.fee() ? undefined : withoutFee;
    this.followed.set({ ...summaryOf(this.document()), sum: this.total(), currency: this.currency(), note });
    const { document } = await this.#follow(paid, untilCharged);
    this.#products.resetProductsCacheTimer();
    if (!document) {
      const text = 'Актуальный статус платежей будет доступен в Истории';
      await this.#alerts.showInfoAlert(text, undefined, this.#end.leave);
      return;
    }
    const [isSbp, isQrSbp] = [this.isSbp(), this.isQrSbp()];
    await this.#navigation.forward('payment/gis-document-payment-result', { document, isSbp, isQrSbp });
    this.followed.set(undefined);
  }
}
