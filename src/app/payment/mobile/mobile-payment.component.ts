import { Component, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, type ValidatorFn, Validators } from '@angular/forms';
import { distinctUntilChanged, map } from 'rxjs';
import { controlSignals } from '@app/core/forms/control-signals';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { type ContactListItem, contactName, contactSuggestions } from '@app/core/utils/contacts';
import { isAnswer } from '@app/core/utils/errors';
import { conformToMask, masks } from '@app/core/utils/masks';
import { readDecimal, sumMoney } from '@app/core/utils/money';
import { removeAllButNumbers } from '@app/core/utils/text';
import { getDocSetting, isFilled, isTrue } from '@app/core/utils/values';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import { paymentFormField } from '@app/documents/payment-form.types';
import { PaymentsService } from '@app/documents/payments.service';
import { Commission } from '@app/documents/shared/commission';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import type { ShortProductCard } from '@app/accounts/products.types';
import { payerRow } from '@app/accounts/shared/picked-name';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { FormCheckboxComponent } from '@app/shared/components/form-checkbox/form-checkbox.component';
import { PlaceholderLoadingComponent } from '@app/shared/components/placeholder-loading/placeholder-loading.component';
import { TransferArrowComponent } from '@app/shared/components/transfer-arrow/transfer-arrow.component';
import { BasePaymentComponent } from '../base-payment.component';
import { type MobileOperator, MobilePaymentService, type MobilePaymentRequest } from '../mobile-payment.service';
import { ServicePaymentService } from '../service-payment.service';
import { MobileOperatorComponent } from './mobile-operator.component';

const phoneTip = "Номер телефона вводится без '8'\n";
const rubles = '810';

const notFound = 'Оператор не найден. Проверьте правильность ввода номера телефона';

const digitsOf = (phone: unknown): string => removeAllButNumbers(String(phone ?? ''));

const phoneIsWhole: ValidatorFn = ({ value }) => (digitsOf(value).length < 11 ? { phoneInvalid: true } : null);

/** The form of a top-up. */
@Component({
  selector: 'app-mobile-payment',
  imports: [
    ButtonBlockComponent,
    FormCheckboxComponent,
    MobileOperatorComponent,
    PaymentFormComponent,
    PlaceholderLoadingComponent,
    ProductsSliderComponent,
    ReactiveFormsModule,
    TransferArrowComponent,
  ],
  template: `
    @if (data(); as accounts) {
      <app-button-block
        footerShadow
        [buttonText]="submitButtonText()"
        [buttonDisabled]="!ready()"
        (buttonClicked)="onSubmit()"
      >
        <app-products-slider shortType [cards]="accounts" [control]="mobileForm.controls.accId" />
        <app-transfer-arrow />
        <app-mobile-operator-component [item]="currentOperator()" />
        <app-payment-form termsCode="doc_service" [formGroup]="mobileForm" [formFieldsList]="fields" />
        @if (agreeRules() !== undefined) {
          <app-form-checkbox
            bottomContent
            grayMode
            class="rules"
            [formControl]="mobileForm.controls.agreeRules"
            [option]="agreeRules()"
          />
        }
      </app-button-block>
    } @else {
      <app-placeholder-loading [fields]="['slider', 'arrow', 'slider', 'input', 'input']" />
    }
  `,
  styleUrl: '../payment-screen.css',
})
export class MobilePaymentComponent extends BasePaymentComponent<readonly ShortProductCard[]> {
  readonly #accounts = inject(ServicePaymentService);
  readonly #mobile = inject(MobilePaymentService);
  readonly #payments = inject(PaymentsService);
  /** Choosing an operator opens another page over this one. */
  readonly #inView = this.navigation.watchView();

  /** The operator chosen in the list, or only the picture and name of the group. */
  readonly operatorData = input.required<MobileOperator>();

  readonly mobileForm = new FormGroup({
    phone: new FormControl<string | null>(null, [Validators.required, phoneIsWhole]),
    amount: new FormControl<string | null>(null, Validators.required),
    agreeRules: new FormControl({ value: false, disabled: true }, Validators.requiredTrue),
    accId: new FormControl<string | null>(null),
  });
  readonly #form = controlSignals(this.mobileForm);
  readonly #phoneField = paymentFormField({
    title: 'Номер телефона',
    controlName: 'phone',
    type: 'autocomplete',
    tip: phoneTip,
    textMask: { mask: masks.phone, guide: false },
    removeSpaces: true,
    removeSpacesOrDots: true,
    options: [],
    listLength: 500,
    fieldType: 'phone',
  });
  protected readonly fields = [
    this.#phoneField,
    paymentFormField({ title: 'Сумма платежа', controlName: 'amount', type: 'amount' }),
  ];
  /** What the customer has to agree to. */
  protected readonly agreeRules = signal<string | undefined>(undefined);

  /** The operator of the number in the form, once the bank has found it. */
  readonly #operator = signal<MobileOperator | undefined>(undefined);
  protected readonly currentOperator = computed(() => this.#operator() ?? this.operatorData());
  /** The latest search for the operator: only its answer counts. */
  #search?: Promise<unknown>;
  /** The search got no answer: the next tap asks again. */
  readonly #searchFailed = signal(false);
  readonly #isFilled = computed(() => this.#form.valid() && readDecimal(this.#form.value().amount) > 0);
  /** The request for the top-up, once the operator is known. */
  readonly #request = computed((): MobilePaymentRequest | undefined => {
    const { phone, amount, accId, agreeRules } = this.#form.value();
    const { id: serviceId, providerId } = this.#operator() ?? {};
    if (!this.#isFilled() || !serviceId || !providerId || !phone || !amount || !accId) return undefined;
    return { phone: digitsOf(phone).slice(1), amount, accId, providerId, serviceId, ...(agreeRules && { agreeRules }) };
  });
  readonly #commission = new Commission({
    request: this.#request,
    load: async ({ providerId, serviceId, amount }) => {
      const answer = await this.#mobile.getServiceCommission(providerId, serviceId, amount);
      return { amount: answer?.commissionAmount };
    },
    button: okCyrillicSmall,
  });
  protected readonly ready = computed(() => !!this.#request() || (this.#searchFailed() && this.#isFilled()));
  #contactList: readonly ContactListItem[] = [];

  constructor() {
    super();
    const { phone } = this.mobileForm.controls;
    phone.addValidators(() => (this.#phoneField.error() ? { phoneInvalid: true } : null));
    this.mobileForm.valueChanges.pipe(takeUntilDestroyed()).subscribe((value) => {
      if (this.#inView()) this.#mobile.mobileData$.next(value);
    });
    phone.valueChanges
      .pipe(map(digitsOf), distinctUntilChanged(), takeUntilDestroyed())
      .subscribe(() => void this.searchOperator());
  }

  protected load(): Promise<readonly ShortProductCard[]> {
    return this.#accounts.getAccounts();
  }

  protected open(accounts: readonly ShortProductCard[]): boolean {
    const kept = this.#mobile.mobileData$.value;
    const accId = this.firstOffered(accounts, kept?.['accId']);
    if (!accId) return this.noAccounts();
    const settings = this.#accounts.mobileSettings$.value;
    if (isTrue(getDocSetting(settings, 'AGREE_RULES/SHOW_CHECKBOX'))) {
      this.agreeRules.set(getDocSetting(settings, 'AGREE_RULES/TEXT') ?? '');
      this.mobileForm.controls.agreeRules.enable();
    }
    this.mobileForm.patchValue({ ...kept, accId });
    void this.#suggestContacts();
    return true;
  }

  /** The top-up is opened as the only page: there is none to go back to. */
  protected override leave(): Promise<unknown> {
    return this.navigation.root('payments', undefined, { returns: true });
  }

  /** Finds the operator of the number in the form. Only the bank's own word says that there is none. */
  async searchOperator(underLoader = false): Promise<void> {
    const digits = digitsOf(this.mobileForm.controls.phone.value);
    this.#showOperator(undefined);
    this.#searchFailed.set(false);
    const search = digits.length === 11 ? this.#mobile.searchOperatorByPhone(digits.slice(1)) : undefined;
    this.#search = search;
    if (!search) return;
    try {
      const found = await this.here(underLoader ? this.loader.during(search) : search);
      if (search !== this.#search) return;
      this.#showOperator(isFilled(found) ? { ...found, image: this.#payments.getPaymentImage(found.image) } : null);
    } catch (error) {
      if (search !== this.#search) return;
      if (isAnswer(error)) return this.#showOperator(null);
      this.#searchFailed.set(true);
      await this.alerts.showFailure(error, okCyrillicSmall);
    }
  }

  /** Null: the bank doesn't know the number. */
  #showOperator(operator: MobileOperator | null | undefined): void {
    this.#operator.set(operator ?? undefined);
    this.#phoneField.error.set(operator === null ? notFound : undefined);
    this.#phoneField.tip.set(operator === null ? undefined : phoneTip);
    this.mobileForm.controls.phone.updateValueAndValidity();
  }

  /** This form edits no templates: those of top-ups are edited in the form for providers. */
  protected rewrite(): Promise<void> {
    return this.pay();
  }

  protected async pay(): Promise<void> {
    if (this.#searchFailed()) await this.searchOperator(true);
    const fee = await this.#commission.ask();
    const request = this.#request();
    if (!fee || !request) return;
    const { phone, amount, accId } = request;
    const { name = '' } = this.currentOperator();
    const params: MobilePaymentRequest = { ...request, contactName: contactName(this.#contactList, phone) };
    const state: ConfirmPaymentState = {
      details: [
        ...payerRow(this.products.findProductById(this.data()!, accId)),
        { name: 'Оператор', value: name },
        { name: 'Номер телефона', value: conformToMask(phone, masks.phone) },
        { name: 'Сумма платежа', value: amount, currencyCode: rubles },
        { name: 'Сумма комиссии', value: fee.amount, currencyCode: rubles },
      ],
      totalAmount: { name: 'Итого к списанию', value: sumMoney(amount, fee.amount), currencyCode: rubles },
      create: () => this.#mobile.mobilePayment(params),
      params,
      title: name,
      docType: 'doc_service',
    };
    await this.navigation.forward('payment/confirm', state);
  }

  async #suggestContacts(): Promise<void> {
    this.#contactList = await contactSuggestions();
    this.#phoneField.options.set(this.#contactList);
  }
}
