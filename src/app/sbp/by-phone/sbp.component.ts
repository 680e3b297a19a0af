import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type AbstractControl, FormControl, FormGroup, type ValidationErrors, Validators } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import { UserDataService } from '@app/core/customer/user-data.service';
import { readStep } from '@app/core/navigation/headings';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { okLatin } from '@app/core/utils/button-texts';
import { contactSuggestions } from '@app/core/utils/contacts';
import { isAnswer } from '@app/core/utils/errors';
import { toDecimals } from '@app/core/utils/money';
import { generateDetailsForPayment } from '@app/core/utils/payment-details';
import { formatClipboardPhone, getPhoneMask, maskPhoneNumber } from '@app/core/utils/phones';
import { removeAllButNumbers, removeSpaces } from '@app/core/utils/text';
import { amountNotNull } from '@app/core/utils/validators';
import { getArray, getBooleanDocSetting, isTruthy, sortByAlphabet } from '@app/core/utils/values';
import { sumLimit } from '@app/documents/document-settings.service';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import type { PaymentFormField } from '@app/documents/payment-form.types';
import { Commission } from '@app/documents/shared/commission';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { ProductsService } from '@app/accounts/products.service';
import type { ShortProductCard } from '@app/accounts/products.types';
import { payerRow } from '@app/accounts/shared/picked-name';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { SbpHelper } from '../sbp-helper.service';
import { SbpService } from '../sbp.service';
import type {
  SbpClientSearchResult,
  SbpCountryCode,
  SbpInitAnswer,
  SbpMember,
  SbpTransferByPhoneData,
} from '../sbp.types';
import { SbpFormComponent } from '../shared/sbp-form.component';
import { withinBalance } from '../shared/sbp-utils.service';
import { initialCountry, isWholeNumber, readContact } from './phone-countries';
import { refusalText, transferData } from './transfer-data';

const unknownCountry = 'Код номера телефона должен соответствовать одному из значений списка "Код страны"';
/** Keeps only the characters that a message to the payee may hold. */
const messageMask = (text: string): string => text.replace(/[^ -~а-яА-ЯёЁ₽\n]/gu, '');

type Step = 'phone' | 'payee' | 'settled';

interface Setup {
  readonly members: readonly SbpMember[];
  readonly setup: SbpInitAnswer;
  readonly countries: readonly SbpCountryCode[];
}

/** First the payee's phone, by which his banks are found; then the sum, and his name at the chosen bank. */
@Component({
  selector: 'app-sbp',
  imports: [PaymentFormComponent, ProductsSliderComponent, SbpFormComponent, SbpLogoComponent],
  templateUrl: './sbp.component.html',
  styleUrl: './sbp.component.css',
})
export class SbpComponent {
  readonly #alerts = inject(AlertsService);
  readonly #helper = inject(SbpHelper);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #productsService = inject(ProductsService);
  readonly #sbp = inject(SbpService);
  readonly #userData = inject(UserDataService);
  readonly #here = untilLeft();

  /** The product from which the customer came. */
  protected readonly initialId = inject(ProductsService).getSelectedProductId();
  #accId = '';
  #members: readonly SbpMember[] = [];
  #countries: readonly SbpCountryCode[] = [];
  #country?: SbpCountryCode;
  /** A contact's number that belongs to none of the countries. */
  #foreign?: string;
  #step: Step = 'phone';
  #client: SbpClientSearchResult = {};

  protected readonly loading = new ScreenLoading(
    async (): Promise<Setup> => {
      const [members, setup] = await Promise.all([this.#sbp.getMembers(), this.#sbp.getProducts()]);
      const isAbroad = getBooleanDocSetting(setup.docSettings, 'USE_OTHER_COUNTRY_PHONE_CODES');
      return { members, setup, countries: isAbroad ? await this.#sbp.getCountryCodes() : [] };
    },
    { show: (setup) => this.#build(setup) },
  );
  protected readonly docSettings = signal<readonly DocSetting[]>([]);
  protected readonly products = signal<readonly ShortProductCard[]>([]);
  protected readonly formFields = signal<readonly PaymentFormField[]>([]);
  /** Why the payee can't get money at the chosen bank. */
  protected readonly error = signal('');

  protected readonly sbpForm = new FormGroup({
    countryName: new FormControl<string | null>({ value: null, disabled: true }, Validators.required),
    phoneNumber: new FormControl<string | null>(null, [Validators.required, (control) => this.#checkPhone(control)]),
    amount: new FormControl<string | null>(null),
    corrPam: new FormControl<string | null>({ value: null, disabled: true }),
    corrBank: new FormControl<string | null>({ value: null, disabled: true }, Validators.required),
    description: new FormControl<string | null>({ value: null, disabled: true }),
    agreeRules: new FormControl<boolean | null>(false),
  });
  readonly #form = controlSignals(this.sbpForm);
  protected readonly valid = this.#form.valid;
  /** Another account may hold less than the sum that stands there. */
  protected readonly brokenLimits = computed(() =>
    this.#form.value().amount && this.sbpForm.controls.amount.invalid ? this.#field('amount').tip() : undefined,
  );

  /** What is about to be confirmed: its fee is asked for, it is shown, and it is ordered. */
  readonly #transfer = signal<SbpTransferByPhoneData | undefined>(undefined);
  readonly #commission = new Commission({
    request: () => this.#transfer(),
    load: async (transfer) => {
      const answer = await this.#sbp.getCommission(transfer);
      if (!answer) throw new Error('No commission was told');
      return answer;
    },
  });

  constructor() {
    const { countryName, phoneNumber } = this.sbpForm.controls;
    countryName.valueChanges.pipe(takeUntilDestroyed()).subscribe((name) => {
      const country = this.#countries.find((one) => one.countryName === name);
      // Who comes back to the country that was there keeps the number.
      if (country && country !== this.#country) this.#setCountry(country, `+${country.codeE164}`);
    });
    phoneNumber.events.pipe(takeUntilDestroyed()).subscribe(() => {
      const isWrong = phoneNumber.touched && phoneNumber.invalid;
      const notWhole = `Введите номер полностью, без кода +${this.#country?.codeE164 ?? '7'}`;
      const unknown = phoneNumber.getError('countryCodeError') as string | undefined;
      this.#field('phoneNumber').error.set(unknown ?? (isWrong ? notWhole : undefined));
    });
  }

  protected setAcc(accId: string): void {
    this.#accId = accId;
    if (this.#client.err) this.#limitAmount();
  }

  protected async onSubmit(): Promise<void> {
    const { phoneNumber, amount } = this.sbpForm.controls;
    if (this.#step === 'phone') {
      if (phoneNumber.valid && amount.valid) await this.#findClient();
    } else if (this.sbpForm.valid) {
      // Until then the loader keeps the fields from being touched.
      if ((await this.#order()) || this.error()) this.#show('settled');
    }
  }

  protected resetForm(): void {
    this.error.set('');
    this.sbpForm.reset();
    this.#show('phone');
    this.#chooseInitialCountry();
  }

  /** False: there is nothing to pay from. */
  #build({ members, setup, countries }: Setup): boolean {
    const accounts = this.#productsService.prepareProducts(setup.accIdProducts);
    if (!accounts.length) {
      void this.#alerts.noPaymentAccs();
      return false;
    }
    const settings = getArray<DocSetting>(setup.docSettings);
    this.#members = sortByAlphabet([...members], 'memberNameRus');
    this.#countries = countries;
    this.#helper.sbpCountryCodes$.next(countries);
    this.docSettings.set(settings);
    this.products.set(this.#productsService.generateShortProductCards(accounts));
    const { min, max } = this.#limits(false);
    this.formFields.set(this.#sbp.getFields(min, max, countries.length > 0));
    this.#field('description').textMask.set(messageMask);
    this.#field('countryName').options.set(
      countries.map(({ codeE164, countryName }) => ({
        caption: countryName,
        displayValue: `+${codeE164}`,
        value: countryName,
      })),
    );
    this.#field('phoneNumber').selectOption$?.subscribe((phone) => this.#pickContact(phone));
    if (countries.length) this.sbpForm.controls.countryName.enable({ emitEvent: false });
    this.#show('phone');
    this.#chooseInitialCountry();
    void this.#suggestContacts();
    return true;
  }

  /** Suggests the phone's contacts, with the customer's own number first. */
  async #suggestContacts(): Promise<void> {
    const isAbroad = this.#countries.length > 0;
    const contacts = await contactSuggestions(isAbroad);
    const own = this.#userData.userData.clientInfo?.unmaskedPhone ?? '';
    const self = {
      caption: 'На свой счет в другом банке',
      value: formatClipboardPhone(own),
      searchValue: isAbroad ? own : own.slice(1),
      searchText: 'насвойсчетвдругомбанке',
    };
    const options = (own ? [self, ...contacts] : contacts).map((contact) => ({
      ...contact,
      displayValue: this.#written(contact.value),
    }));
    this.#field('phoneNumber').options.set(options);
  }

  /** A contact's number as the field will show it. */
  #written(phone: string): string {
    if (!this.#countries.length) return maskPhoneNumber(phone);
    const { digits, country } = readContact(phone, this.#countries);
    return country && isWholeNumber(digits, country) ? maskPhoneNumber(digits, country, true) : phone;
  }

  #field(name: keyof typeof this.sbpForm.controls): PaymentFormField {
    return this.formFields().find(({ controlName }) => controlName === name)!;
  }

  // Countries

  #chooseInitialCountry(): void {
    const country = initialCountry(this.#countries);
    if (!country) return;
    this.sbpForm.controls.countryName.setValue(country.countryName, { emitEvent: false });
    this.#setCountry(country, `+${country.codeE164} `);
  }

  #setCountry(country: SbpCountryCode, phone: string): void {
    const field = this.#field('phoneNumber');
    this.#country = country;
    field.textMask.set({ mask: getPhoneMask(country), guide: false });
    field.fieldType.set('otherCountryPhone');
    field.codeE164.set(country.codeE164);
    this.sbpForm.controls.phoneNumber.setValue(phone);
  }

  #pickContact(phone: string): void {
    const { digits, country } = readContact(phone, this.#countries, this.#country);
    const { countryName, phoneNumber } = this.sbpForm.controls;
    if (country) {
      countryName.setValue(country.countryName, { emitEvent: false });
      this.#setCountry(country, maskPhoneNumber(digits, country, true));
    } else {
      this.#foreign = phone;
      phoneNumber.setValue(phone);
    }
  }

  #checkPhone({ value }: AbstractControl<string | null>): ValidationErrors | null {
    if (value && value === this.#foreign) return { countryCodeError: unknownCountry, invalidPhone: true };
    return isWholeNumber(removeAllButNumbers(value), this.#country) ? null : { invalidPhone: true };
  }

  /** What can be filled in: first the payee's phone, then all else; nothing once it is settled. */
  #show(step: Step): void {
    const { corrPam, corrBank, description } = this.sbpForm.controls;
    const isFirst = step === 'phone';
    this.#step = step;
    for (const name of ['countryName', 'phoneNumber'] as const) this.#field(name).fakeDsbl.set(!isFirst);
    for (const name of ['amount', 'corrBank', 'description'] as const)
      this.#field(name).fakeDsbl.set(step === 'settled');
    for (const name of ['corrBank', 'description'] as const) this.#field(name).isHidden.set(isFirst);
    for (const control of [corrPam, corrBank, description]) control[isFirst ? 'disable' : 'enable']();
  }

  // Searches

  async #findClient(): Promise<void> {
    const recipientId = removeAllButNumbers(this.sbpForm.value.phoneNumber);
    this.#offerBanks();
    const found = await this.#search({ check: true, accId: this.#accId, recipientId });
    if (!found) return;
    this.#field('amount').isHidden.set(false);
    if (found.err === '0') return this.#showClient(found);
    if (found.err !== '3011') return this.#alerts.showErrorAlert(refusalText(found));
    await this.#alerts.showAlert({
      header: 'Извините',
      message: refusalText(found),
      buttons: [{ text: okLatin, role: 'cancel', handler: () => this.resetForm() }],
    });
  }

  #showClient(client: SbpClientSearchResult): void {
    this.#client = client;
    this.#show('payee');
    const usual = this.#offerBanks(client.bankId);
    // Who pays himself wants the money at another bank, and his usual one may be this.
    this.sbpForm.controls.corrBank.setValue(isTruthy(client.sbpOperationMe2me) ? null : (usual ?? null));
    this.#limitAmount();
    void readStep();
  }

  /** The sum may not exceed the balance: otherwise the bank would refuse it only after the code. */
  #limitAmount(): void {
    const { amount } = this.sbpForm.controls;
    const { min, max } = this.#limits(isTruthy(this.#client.sbpOperationMe2me));
    // The limits themselves are not allowed: the sum must lie strictly between them.
    const allowed = max ? Number(toDecimals(max - 0.01, 2)) : Infinity;
    const most = withinBalance(allowed, this.products().find(({ id }) => id === this.#accId)?.balance);
    this.#field('amount').tip.set(this.#sbp.getAmountTip({ min, max, holds: most < allowed ? most : undefined }));
    amount.setValidators([
      Validators.required,
      amountNotNull,
      ...(min ? [Validators.min(Number(toDecimals(min + 0.01, 2)))] : []),
      Validators.max(most),
    ]);
    amount.updateValueAndValidity();
  }

  /** Offers all banks by name, the payee's default bank first. Returns that bank's id. */
  #offerBanks(memberId?: string): string | undefined {
    const own = memberId ? this.#members.find((member) => member.memberId === memberId) : undefined;
    const others = this.#members.filter((member) => member !== own);
    this.#field('corrBank').options.set([
      ...(own ? [{ value: own.id, caption: `${own.memberNameRus} (по умолчанию)`, returnValue: own.id }] : []),
      ...others.map(({ id, memberNameRus }) => ({ value: id, caption: memberNameRus, returnValue: id })),
    ]);
    return own?.id;
  }

  /** False: the customer stays, and has been told why. */
  async #order(): Promise<boolean> {
    const { phoneNumber, amount, corrBank, description, agreeRules } = this.sbpForm.value;
    const bank = this.#members.find(({ id }) => id === corrBank)!;
    const chosen = {
      accId: this.#accId,
      amount: removeSpaces(amount),
      corrBankId: bank.memberId,
      corrPhone: removeAllButNumbers(phoneNumber),
      sbpComment: description || undefined,
      codeSbpCountryDocId: this.#country?.id,
      agreeRules: !!agreeRules,
    };
    const found = await this.#search({
      check: false,
      recipientId: chosen.corrPhone,
      recipientBankId: chosen.corrBankId,
      accId: chosen.accId,
      amount: chosen.amount,
      controlValue: this.#client.controlValue || undefined,
      fastpaymentMessageId: this.#client.fpMessageId || undefined,
      sbpComment: chosen.sbpComment,
    });
    if (!found) return false;
    if (found.err !== '0' || !found.recipient?.pam) {
      this.error.set(refusalText(found));
      return false;
    }
    this.#client = { ...this.#client, controlValue: found.controlValue };
    this.sbpForm.controls.corrPam.setValue(found.recipient.pam);
    const transfer = transferData(chosen, found);
    this.#transfer.set(transfer);
    const fee = await this.#commission.ask();
    return !!fee && this.#navigation.forward('confirm', this.#confirmation(transfer, fee.amount));
  }

  /** Nothing when the bank did not answer: the customer has been told, and the next tap asks again. */
  async #search(request: Parameters<SbpService['getClienByPhone']>[0]): Promise<SbpClientSearchResult | undefined> {
    try {
      return (await this.#here(this.#loader.during(this.#sbp.getClienByPhone(request)))) ?? {};
    } catch (error) {
      const refusal = error as SbpClientSearchResult | undefined;
      if (refusal?.errMsg || isAnswer(error)) return { errMsg: refusal?.errMsg };
      await this.#alerts.showFailure(error);
      return undefined;
    }
  }

  #limits(toHimself: boolean): { min?: number; max?: number } {
    const limit = (name: string) => sumLimit(this.docSettings(), `AMOUNT_NUMBER/${name}`);
    return { min: limit('MIN_VALUE'), max: limit(toHimself ? 'MAX_VALUE_ME2ME_CATEGORY' : 'MAX_VALUE') };
  }

  #confirmation(transfer: SbpTransferByPhoneData, commission: string): ConfirmPaymentState {
    const card = this.products().find(({ id }) => id === transfer.accId);
    const { details, totalAmount } = generateDetailsForPayment(
      this.formFields(),
      this.sbpForm.value,
      [{ controlName: 'amount', currencyCode: '810', total: true }],
      {
        afterFieldName: transfer.sbpComment ? 'description' : 'amount',
        name: 'Сумма комиссии, ₽',
        amount: commission,
        currencyCode: '810',
      },
    );
    return {
      details: [...payerRow(card), ...details],
      totalAmount,
      params: transfer,
      create: () => this.#sbp.createDoc(transfer),
      docModule: 'tarnisfl',
      docType: 'doc_sbp_transferbyphone',
      title: 'Перевод по номеру телефона',
      type: 'sbp',
      customRedirect: 'sbp-details',
      payee: transfer.corrPam,
      confirmText: 'Перевести',
    };
  }
}
