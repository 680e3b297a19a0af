import { Component, Injector, afterNextRender, computed, effect, inject, signal, viewChild } from '@angular/core';
import { ReactiveFormsModule, Validators } from '@angular/forms';
import type { ViewDidLeave, ViewWillEnter } from '@ionic/angular/common';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { controlSignals, laterSignals } from '@app/core/forms/control-signals';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { readDecimal } from '@app/core/utils/money';
import { generateDetailsForPayment } from '@app/core/utils/payment-details';
import { amountNotNull } from '@app/core/utils/validators';
import { removeEmptyObjectProps } from '@app/core/utils/values';
import { settingNumber } from '@app/documents/document-settings.service';
import type { ConfirmPaymentState, PaymentInitData, SbpSubSettings } from '@app/documents/documents.types';
import type { PaymentFormField } from '@app/documents/payment-form.types';
import { PaymentsService } from '@app/documents/payments.service';
import { Commission, withoutFee } from '@app/documents/shared/commission';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { ScannedCodes } from '@app/documents/shared/scanned-codes';
import { ProductsService } from '@app/accounts/products.service';
import { payerRow } from '@app/accounts/shared/picked-name';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { FormCheckboxComponent } from '@app/shared/components/form-checkbox/form-checkbox.component';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { SbpService } from '../sbp.service';
import type { QrDataResponse, SbpQrUpdateState } from '../sbp.types';
import { AccountInFront } from '../shared/account-in-front';
import { QrScanService } from '../shared/qr-scan.service';
import { SbpFormComponent } from '../shared/sbp-form.component';
import { longestPurpose, type SbpSubForm, SbpUtilsService } from '../shared/sbp-utils.service';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/sbp-qr-payment': QrPaymentState;
  }
}

type QrPaymentState =
  | { readonly template: QrDataResponse; readonly updateState?: never }
  | { readonly updateState: SbpQrUpdateState; readonly template?: never };

/** Pays the code of a shop, and binds the account to it when both sides wish. */
@Component({
  selector: 'page-sbp-qr-payment',
  imports: [
    ButtonBlockComponent,
    FormCheckboxComponent,
    PageComponent,
    PaymentFormComponent,
    ProductsSliderComponent,
    ReactiveFormsModule,
    SbpFormComponent,
    SbpLogoComponent,
  ],
  templateUrl: './sbp-qr-payment.page.html',
  styleUrl: './sbp-qr-payment.page.css',
})
export class SbpQrPaymentPage extends BasePage implements ViewWillEnter, ViewDidLeave {
  readonly #alerts = inject(AlertsService);
  readonly #injector = inject(Injector);
  readonly #navigation = inject(NavigationService);
  readonly #payments = inject(PaymentsService);
  readonly #sbp = inject(SbpService);
  readonly #scan = inject(QrScanService);
  readonly #scans = inject(ScannedCodes);
  readonly #settings = inject(ServerSettingsService);
  readonly #utils = inject(SbpUtilsService);
  readonly #here = untilLeft();
  readonly #state = this.#navigation.state<'payment/sbp-qr-payment'>();

  protected readonly updateState = signal(this.#state?.updateState);
  protected readonly template = signal(this.#state?.template);
  protected readonly loading = new ScreenLoading(
    async () => {
      // Lets the account cards mark the account that is bound.
      this.#payments.sbpSubscriptionId$.next(this.template()?.sbpSubscriptionId);
      const [canBind, initData] = await Promise.all([
        this.#settings.isEnabledSetting('SERVICES/FL', 'SBP/LINK_PAY'),
        this.#sbp.getSbpQrSettings(),
      ]);
      const settings = this.#bindingOffer(initData, canBind);
      const binding = settings.enabled ? await this.#sbp.getSbpSubSettings(isAfterPay(settings)) : undefined;
      return { initData, settings, binding };
    },
    { atOnce: false, show: ({ initData, settings, binding }) => this.#open(initData, settings, binding) },
  );
  protected readonly account = new AccountInFront();

  protected readonly initData = computed(() => this.loading.data()?.initData);
  readonly #selectedId = inject(ProductsService).getSelectedProductId();
  /** The account that is bound to this shop already, or else the product from which the customer came. */
  protected readonly initialAccId = computed(
    () => this.initData()?.accIdProducts.findLast(({ sbpSubscriptionId }) => sbpSubscriptionId)?.id ?? this.#selectedId,
  );
  protected readonly paymentForm = viewChild(PaymentFormComponent);
  protected readonly form = this.#utils.generateSbpQrFormGroup();
  protected readonly formFields = this.#utils.generateSbpQrFormFields();
  readonly #form = controlSignals(this.form);

  protected readonly sbpSubSettings = signal<SbpSubSettings | undefined>(undefined);
  protected readonly sub = signal<SbpSubForm | undefined>(undefined);
  readonly #subFormValid = laterSignals(() => this.sub()?.form).valid;
  protected readonly showSubBlock = computed(() => {
    const { enabled, type } = this.sbpSubSettings() ?? {};
    return !!enabled && type === 'BEFORE_PAY' && !this.account.isBound();
  });
  protected readonly showSubForm = computed(
    () => this.showSubBlock() && !!this.#form.value().enableSub && !!this.sub(),
  );

  readonly #commission = new Commission({
    request: () => {
      const [id, { accId, amount }] = [this.template()?.id, this.#form.value()];
      return id && accId && readDecimal(amount) > 0
        ? { id, accId: Number(accId), amount: readDecimal(amount) }
        : undefined;
    },
    load: (request) => this.#sbp.getSbpQrCommission(request),
    debounceMs: 500,
  });
  /** While the commission isn't known, a tap asks for it again; the payment goes on without it, too. */
  protected readonly isNextActive = computed(
    () =>
      this.#form.valid() &&
      !this.#commission.asking() &&
      !(this.account.asking() && this.#form.value().enableSub) &&
      (!this.showSubForm() || this.#subFormValid()),
  );

  /** Of the purpose or the sum. The editor tells them too, but never opens for a sum that the code settles. */
  protected readonly brokenLimits = computed(() => {
    const tip = this.#field('amount').tip();
    const hasAmount = !!this.#form.value().amount;
    if (this.form.controls.description.invalid)
      return `Назначение платежа не должно быть длиннее ${longestPurpose} символов`;
    return hasAmount && this.form.controls.amount.invalid ? tip : undefined;
  });

  constructor() {
    super();
    const { commission } = this.form.controls;
    commission.clearValidators();
    effect(() => commission.setValue(this.#commission.fee()?.amount ?? '—'));
  }

  ionViewWillEnter(): void {
    if (this.template()) void this.loading.load();
  }

  ionViewDidLeave(): void {
    this.#payments.sbpSubscriptionId$.next(undefined);
  }

  protected accChange(accId: string): void {
    const { amount, enableSub } = this.form.controls;
    const { allSettings = {}, accIdProducts = [] } = this.initData() ?? {};
    this.form.controls.accId.setValue(accId);
    const { amountValidators = [Validators.required, amountNotNull], tip } =
      this.#utils.generateAmountValidatorsAndTip(
        accIdProducts.find(({ id }) => id === accId)?.balance,
        settingNumber(allSettings, 'AMOUNT_LIMIT/MIN_VALUE'),
        settingNumber(allSettings, 'AMOUNT_LIMIT/MAX_VALUE'),
      ) ?? {};
    amount.setValidators(amountValidators);
    amount.updateValueAndValidity();
    this.#field('amount').tip.set(tip);
    const template = this.template()!;
    if (!template.subscriptionPurpose) return;
    void this.account.check(accId, template).then(() => {
      if (this.account.isBound()) enableSub.setValue(false);
    });
  }

  protected async submit(): Promise<void> {
    if (!this.isNextActive()) return;
    const fee = this.#commission.fee() ?? (await this.#commission.askAgain());
    // The form may have changed while the bank was asked.
    if (this.isNextActive()) await this.#navigation.forward('confirm', this.#confirmation(fee?.amount));
  }

  protected async update({ base64QR, errorText }: SbpQrUpdateState): Promise<void> {
    try {
      const found = await this.#here(this.#scan.getDocumentByBase64(base64QR));
      if (found.status?.toLowerCase() === 'update') {
        this.updateState.update((state) => state && { ...state, message: found.message });
      } else if (found.docType === 'doc_sbp_transferbyqrcode') {
        this.template.set(found);
        this.updateState.set(undefined);
        void this.loading.load();
      } else {
        await this.#scan.navigateByDocType(found);
      }
    } catch (error) {
      await this.#scan.showRefusal(error, errorText);
    }
  }

  /** False: there is nothing to pay from. */
  #open({ accIdProducts }: PaymentInitData, settings: SbpSubSettings, binding: PaymentInitData | undefined): boolean {
    if (!accIdProducts.length) {
      void this.#alerts.noPaymentAccs();
      return false;
    }
    this.#offerBinding(settings, binding);
    this.#fill(this.template()!);
    this.#askForSum();
    return true;
  }

  #bindingOffer({ allSettings }: PaymentInitData, canBind: boolean): SbpSubSettings {
    const { sbpQrcTypeCode, subscriptionPurpose } = this.template()!;
    const text = (name: string) => (typeof allSettings[name] === 'string' ? allSettings[name] : undefined);
    return {
      enabled: canBind && sbpQrcTypeCode === '02' && !!subscriptionPurpose,
      hint: text('LINK_PAY/HINT'),
      type: text('LINK_PAY/SHOW_CHECK_BOX'),
    };
  }

  #offerBinding(settings: SbpSubSettings, binding: PaymentInitData | undefined): void {
    const { allSettings = {}, accIdProducts } = binding ?? {};
    const [maxAmountEnabled, subscriptionNameEnabled] = ['SHOW/MAX_AMOUNT', 'SHOW/SUBSCRIPTION_NAME'].map(
      (name) => allSettings[name] === true,
    );
    const hasForm = maxAmountEnabled || subscriptionNameEnabled;
    this.sbpSubSettings.set({
      ...settings,
      ...(binding && isAfterPay(settings) && { productCards: accIdProducts }),
      ...(hasForm && { maxAmountEnabled, subscriptionNameEnabled }),
    });
    const isOffered = hasForm && settings.type === 'BEFORE_PAY';
    const isNamed = !!this.template()!.sbpSubscriptionName;
    // On the return from the confirmation the tick is still set, so the maximum typed with it must be kept, too.
    const typed = this.sub()?.form.value ?? {};
    this.sub.set(
      isOffered ? this.#utils.generateSbpSub(allSettings, isNamed, { anyAccount: true, short: true }) : undefined,
    );
    this.sub()?.form.patchValue(typed);
  }

  /** What the code settles can't be changed; what it leaves open stays as the customer has filled it in. */
  #fill(template: QrDataResponse): void {
    const { sbpQrcTypeCode, amount, description, sbpSubscriptionName: subscriptionName } = template;
    const isPriced = sbpQrcTypeCode === '02' || (sbpQrcTypeCode === '01' && readDecimal(amount) > 0);
    for (const [name, isSettled] of [
      ['amount', isPriced],
      ['description', !!description],
    ] as const) {
      this.#field(name).fakeDsbl.set(isSettled);
      this.#field(name).onlyMainForm.set(isSettled);
    }
    const { corrBrandname, corrBankName, corrFullname, merchantCountryCode, merchantCity, merchantInn, merchantUrl } =
      template;
    const shop = {
      corrBrandname,
      corrBankName,
      corrFullname,
      merchantCountryCode,
      merchantCity,
      merchantInn,
      merchantUrl,
    };
    // Empty rows would push the sum out of sight.
    for (const [name, value] of Object.entries(shop)) this.#field(name).isHidden.set(!value);
    // A till's code says "0.00" for no sum.
    const takesAmount = isPriced || (readDecimal(amount) > 0 && !this.form.value.amount);
    const known = { ...shop, ...(takesAmount && { amount }), description, subscriptionName };
    removeEmptyObjectProps(known);
    // Nobody could shorten a purpose that the shop has written.
    if (description) this.form.controls.description.clearValidators();
    this.form.patchValue(known);
    if (subscriptionName) this.sub()?.form.patchValue({ subscriptionName });
    if (takesAmount) this.form.controls.amount.markAsTouched();
  }

  /** Only the sum is missing then, so its editor opens by itself. */
  #askForSum(): void {
    if (this.form.value.amount || this.#field('amount').fakeDsbl()) return;
    afterNextRender(() => void this.paymentForm()?.edit('amount'), { injector: this.#injector });
  }

  #confirmation(commission: string | undefined): ConfirmPaymentState {
    const template = this.template()!;
    const { accId, amount, agreeRules, description, subscriptionName } = this.form.getRawValue();
    const params = {
      id: template.id,
      accId: Number(accId),
      amount,
      agreeRules: this.initData()?.agreeSettings.enabled ? !!agreeRules : undefined,
      sbpComment: description,
      sbpSubscriptionName: subscriptionName,
      ...this.#utils.getMerchantInfo(template),
    };
    removeEmptyObjectProps(params);
    const binding = this.#chosenBinding(template);
    const isBound = binding.checked && binding.type === 'BEFORE_PAY';
    const source = { id: template.id, accId, agreeRules, sbpQrcTypeCode: template.sbpQrcTypeCode };
    const { details, totalAmount } = generateDetailsForPayment(
      this.formFields,
      { ...this.form.value, commission },
      [
        { controlName: 'amount', currencyCode: '810', total: true },
        { controlName: 'commission', currencyCode: '810' },
      ],
      undefined,
      'commission',
    );
    const card = this.initData()?.accIdProducts.find(({ id }) => id === accId);
    return {
      details: [...payerRow(card), ...details],
      totalAmount: totalAmount && (commission ? totalAmount : { ...totalAmount, name: `Итого ${withoutFee}` }),
      params,
      create: (bound) =>
        this.#scans.complete(params.id, (id) =>
          this.#sbp.updateSbpQrDoc({ ...params, id, ...(bound && { isLinkPay: true }) }),
        ),
      ...(isBound && {
        bind: () => this.#sbp.createSbpSub(this.#utils.prepareSubData(source, template, binding)),
      }),
      docModule: 'tarnisfl',
      docType: 'doc_sbp_transferbyqrcode',
      title: 'Оплата по QR-коду',
      type: 'sbp-qr',
      customRedirect: 'sbp-details',
      payee: template.corrBrandname,
      qrDataResponse: template,
      sbpSubSettings: binding,
      confirmText: 'Оплатить',
      maxReqWaitSec: 15,
    };
  }

  #chosenBinding({ sbpSubscriptionName }: QrDataResponse): SbpSubSettings {
    const checked = this.showSubBlock() && !!this.form.value.enableSub;
    const { maxAmount, subscriptionName } = (checked && this.sub()?.form.value) || {};
    const name = subscriptionName || undefined;
    return {
      ...this.sbpSubSettings(),
      checked,
      isExistSub: this.account.isBound() && !this.account.asking(),
      maxAmount: maxAmount || undefined,
      ...(sbpSubscriptionName ? { sbpSubscriptionName: name } : { subscriptionName: name }),
    };
  }

  #field(name: string): PaymentFormField {
    return this.formFields.find(({ controlName }) => controlName === name)!;
  }
}

/** The binding is offered on the result page. */
const isAfterPay = ({ type }: SbpSubSettings): boolean => type === 'AFTER_PAY';
