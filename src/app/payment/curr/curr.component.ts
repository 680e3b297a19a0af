import { Component, computed, DestroyRef, effect, inject, input, signal, untracked, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, type ValidatorFn } from '@angular/forms';
import {
  distinctUntilChanged,
  EMPTY,
  filter,
  finalize,
  from,
  map,
  merge,
  type Observable,
  skip,
  startWith,
  Subject,
  switchMap,
} from 'rxjs';
import { controlSignals } from '@app/core/forms/control-signals';
import { UserDataService } from '@app/core/customer/user-data.service';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { isAnswer } from '@app/core/utils/errors';
import { readDecimal, sameCurrency } from '@app/core/utils/money';
import { generateDetailsForPayment } from '@app/core/utils/payment-details';
import { isTrue, isTruthy } from '@app/core/utils/values';
import { DocumentService } from '@app/documents/document.service';
import type { Attachment, ConfirmPaymentState } from '@app/documents/documents.types';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import { Commission } from '@app/documents/shared/commission';
import type { OrderedDocument } from '@app/documents/shared/document-flow.types';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { payerRow, pickedName } from '@app/accounts/shared/picked-name';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { PlaceholderLoadingComponent } from '@app/shared/components/placeholder-loading/placeholder-loading.component';
import { BasePaymentComponent, type PaymentPrefill } from '../base-payment.component';
import { type CurrInitData, CurrService } from '../curr.service';
import type {
  Beneficiary,
  CommissionType,
  Country,
  CurrControl,
  CurrDirection,
  CurrFormValue,
  SwiftBank,
} from '../curr.types';
import { FilledIn } from '../filled-in';
import { noRate } from '../no-rate.component';
import { AttachmentsComponent } from './attachments.component';
import { currControls, currFields, currTitles } from './curr-fields';
import { currSettings, listedFields, requiredFields } from './curr-rules';
import { shortenName } from './shorten-name';

interface CurrData extends CurrInitData {
  readonly currCodes: readonly string[];
  readonly commissionTypes: readonly CommissionType[];
  readonly countries: readonly Country[];
}

type RecipientNumber = 'corrAccNumber' | 'corrCardNumber';
type BankKind = 'corr' | 'intermediary';
/** Puts an answer into the form. */
type Apply = () => void;

const flags: readonly CurrControl[] = [
  'isMultiCurr',
  'isBankCurrRate',
  'beneficiaryResidentRus',
  'beneficiaryLegalEntity',
  'notBusinessActivities',
  'mt103FullPay',
];
const wholeNumber: Partial<Record<CurrControl, number>> = { corrAccNumber: 20, corrCardNumber: 16 };
const shortestSwiftSearch = 3;
const isSame = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other);
const text = (value: unknown): string => String(value ?? '');

/** The form of a transfer in another currency: to a bank abroad, or within this one. */
@Component({
  selector: 'app-curr',
  imports: [
    AgreeRulesComponent,
    AttachmentsComponent,
    ButtonBlockComponent,
    PaymentFormComponent,
    PlaceholderLoadingComponent,
    ProductsSliderComponent,
  ],
  templateUrl: './curr.component.html',
  styleUrl: '../payment-screen.css',
})
export class CurrComponent extends BasePaymentComponent<CurrData> {
  readonly #currService = inject(CurrService);
  readonly #documents = inject(DocumentService);
  readonly #users = inject(UserDataService);
  readonly #destroyRef = inject(DestroyRef);

  readonly corrDirection = input.required<CurrDirection>();
  readonly title = input('');

  readonly attachments = signal<readonly Attachment[]>([]);
  protected readonly picker = viewChild(AttachmentsComponent);

  readonly #fields = currFields();
  readonly formGroup = new FormGroup(
    Object.fromEntries(
      currControls.map((name) => [name, new FormControl<string | boolean | null>(null, this.#check(name))]),
    ) as Record<CurrControl, FormControl<string | boolean | null>>,
  );
  readonly #form = controlSignals(this.formGroup);
  readonly #value = computed<CurrFormValue>(() => this.#form.value());

  readonly #settings = computed(() => currSettings(this.data()?.docSettings, this.corrDirection()));
  /** The number whose look-up got no answer. The next tap asks again, so it doesn't wait for the recipient's name. */
  readonly #unchecked = signal<RecipientNumber | undefined>(undefined);
  readonly #required = computed(
    () =>
      requiredFields(this.#value(), this.corrDirection(), this.#settings()).filter(
        (name) => name !== 'corrFullname' || !this.#unchecked(),
      ),
    { equal: isSame },
  );
  readonly #listed = computed(() => listedFields(this.#value(), this.corrDirection(), this.#settings()), {
    equal: isSame,
  });
  protected readonly formFieldList = computed(() =>
    this.#listed().map((name) => ({ ...this.#fields, ...currTitles })[name]),
  );
  protected readonly formFieldListAdditional = computed(() => {
    const { beneficiaryResidentRus, beneficiaryLegalEntity, notBusinessActivities, mt103FullPay } = this.#fields;
    const payee = this.corrDirection() === 1 ? [] : [beneficiaryResidentRus, beneficiaryLegalEntity];
    return [...payee, notBusinessActivities, mt103FullPay];
  });

  protected readonly accIdCards = computed(() =>
    this.products.generateShortProductCards(this.data()?.accIdProducts ?? []),
  );
  protected readonly initialId = signal<string | undefined>(undefined);
  readonly #debit = computed(() =>
    this.products.findProductById(this.data()?.accIdProducts ?? [], this.#value().accId),
  );

  // The values that each kind of look-up has filled in.
  readonly #counted = new FilledIn();
  readonly #beneficiary = new FilledIn();
  readonly #recipient = new FilledIn();
  /** The payee of the template, until a saved one is chosen in his place. */
  readonly #kept = new FilledIn();
  readonly #banks: Record<BankKind, FilledIn> = { corr: new FilledIn(), intermediary: new FilledIn() };
  /** Set while a saved beneficiary is filled in: his bank comes with him, so no search starts. */
  #isFilling = false;
  #beneficiaries: readonly Beneficiary[] = [];
  readonly #swifts: Record<BankKind, readonly SwiftBank[]> = { corr: [], intermediary: [] };
  /** The number of answers that the form waits for. */
  readonly #awaited = signal(0);
  readonly #askAgain = new Subject<void>();

  /** The values from which the sum debited is worked out, when the transfer has a currency of its own. */
  readonly #conversion = computed(() => {
    const { isMultiCurr, isBankCurrRate, amount, currCode, currRate } = this.#value();
    if (!isMultiCurr) return undefined;
    return isBankCurrRate ? { amount, currCode, accCurr: this.#debit()?.currencyCode } : { amount, currRate };
  });

  readonly #body = computed(() => this.#currService.makeData(this.#value(), this.corrDirection()));
  readonly #commission = new Commission({
    request: this.#body,
    // Asked only to learn of a refusal: the form shows no fee.
    load: (body) => this.loader.during(this.#currService.getCommission(body)).then(() => undefined),
  });

  protected readonly ready = computed(() => {
    const value = this.#value();
    const isFilled = this.#required().every((name) => value[name]);
    return isFilled && this.#form.valid() && readDecimal(value.payAmount) > 0 && !this.#awaited();
  });

  constructor() {
    super();
    effect(() => this.#lock());
    effect(() => this.#checkAnew());
  }

  /** To be called in the tap itself. */
  attachFile(): void {
    void this.picker()?.openFileManager();
  }

  protected async load(): Promise<CurrData> {
    const [data, currCodes, commissionTypes, countries] = await Promise.all([
      this.#currService.getInitData(),
      this.#currService.getCurrCodes(),
      this.#currService.getCommissionTypes(),
      this.#currService.getCountries(),
    ]);
    return { ...data, currCodes, commissionTypes, countries };
  }

  protected open(data: CurrData): boolean {
    if (!data.accIdProducts.length) return this.noAccounts();
    const template = this.template();
    this.initialId.set(
      this.firstOffered(this.products.generateShortProductCards(data.accIdProducts), template?.['accId']),
    );
    this.#offer(data);
    if (template) this.setTemplate(template, data);
    if (currSettings(data.docSettings, this.corrDirection()).onlyBen) this.#fixCommissionType();
    this.#watch(data);
    void this.#loadExtras();
    return true;
  }

  #offer({ accIdProducts, currCodes, commissionTypes, countries }: CurrData): void {
    const { currCode, commissionType, chargesAccId, chargesConvAccId } = this.#fields;
    currCode.options.set([...new Set(currCodes)]);
    commissionType.options.set(
      commissionTypes.map(({ code, description }) => ({ value: code, caption: `${code}, ${description}` })),
    );
    for (const [name, field] of Object.entries({ chargesAccId, chargesConvAccId })) {
      field.products.set(this.products.generateShortProductCards(accIdProducts));
      field.id.set(this.template()?.[name]?.toString());
    }
    const codes = countries.map(({ code, name }) => ({ value: code, caption: name }));
    for (const name of ['corrCountryCode', 'corrBankCountryCode', 'intermediaryBankCountryCode'] as const) {
      this.#fields[name].options.set(codes);
    }
  }

  #fixCommissionType(): void {
    const { commissionType } = this.#fields;
    this.formGroup.controls.commissionType.setValue('BEN');
    commissionType.options.set(['BEN']);
    commissionType.fakeDsbl.set(true);
  }

  async #loadExtras(): Promise<void> {
    void this.showHelps(Object.values(this.#fields), this.#currService.getContextHelps(this.corrDirection()));
    if (this.corrDirection() !== 1) return;
    this.#beneficiaries = await this.#currService.getBenificiaries().catch(() => []);
    this.#fields.corrIban.options.set(
      this.#beneficiaries.map(({ iban, fullname }) => ({ value: iban, caption: fullname })),
    );
  }

  /** Finished transfers have their flags as numbers, templates as texts. */
  setTemplate(template: PaymentPrefill, { accIdProducts }: CurrData): void {
    const direction = this.corrDirection();
    const { controls } = this.formGroup;
    const skipped: CurrControl[] = ['accId'];
    if (direction !== 1) skipped.push('isMultiCurr', 'isBankCurrRate', 'amount', 'currCode', 'currRate');
    // The sum and the rate depend on the account's currency, and the account that replaces it may have another.
    const isGone = template['accId'] && !this.products.findProductById(accIdProducts, template['accId']);
    if (isGone) skipped.push('payAmount', 'currRate');
    for (const name of currControls.filter((one) => !skipped.includes(one))) {
      const kept = template[name === 'commissionType' ? 'comissionType' : name];
      const owner = this.#ownerOf(name);
      if (name === 'agreeRules') controls[name].setValue(isTrue(kept));
      else if (flags.includes(name)) controls[name].setValue(isTruthy(kept) || null);
      else if (owner)
        owner.put(controls[name], direction !== 1 && name === 'corrFullname' ? shortenName(text(kept)) : kept);
      else if (kept) controls[name].setValue(String(kept));
    }
    if (direction !== 1) this.#lockRecipient(true);
  }

  /** The look-up that owns this control's value, so that the value is cleared when another payee or bank is named. */
  #ownerOf(name: CurrControl): FilledIn | undefined {
    if (this.corrDirection() !== 1) return /^corr(Fullname|BankBik)$/.test(name) ? this.#recipient : undefined;
    if (/^corr(Fullname|CountryCode|Place|Address|BankSwift)$/.test(name)) return this.#kept;
    const [, kind] = /^(corr|intermediary)Bank(?!Swift)/.exec(name) ?? [];
    return this.#banks[kind as BankKind];
  }

  /**
   * Starts the look-ups that follow the customer's input. Called after a template is filled in, so that it triggers
   * none.
   */
  #watch({ countries }: CurrData): void {
    this.#onChange('corrIban', (iban) => this.onCorrIbanChange(iban));
    for (const kind of ['corr', 'intermediary'] as const) {
      this.#onChange(`${kind}BankSwift`, (swift) => this.onSwiftChange(kind, swift, countries));
    }
    this.#onChange('corrAccNumber', (number) => this.onCorrNumberChange('corrAccNumber', number));
    this.#onChange('corrCardNumber', (number) => this.onCorrNumberChange('corrCardNumber', number));
    this.formGroup.valueChanges
      .pipe(
        map(() => untracked(this.#debit)?.currencyCode),
        filter((currency) => !!currency),
        distinctUntilChanged(sameCurrency),
        skip(1),
        takeUntilDestroyed(this.#destroyRef),
      )
      .subscribe(() => this.#dropDebitSum());
    const changed = this.formGroup.valueChanges.pipe(
      startWith(undefined),
      map(() => untracked(this.#conversion)),
      distinctUntilChanged(isSame),
    );
    merge(changed, this.#askAgain)
      .pipe(
        switchMap(() => this.#whileAwaited(this.setMultiCurr())),
        takeUntilDestroyed(this.#destroyRef),
      )
      .subscribe((apply) => apply());
  }

  /** A sum typed for an account, and a rate to its currency, mean something else for an account in another one. */
  #dropDebitSum(): void {
    const { isMultiCurr, payAmount, currRate, isBankCurrRate } = this.formGroup.controls;
    if (!isMultiCurr.value) payAmount.setValue(null);
    else if (!isBankCurrRate.value) currRate.setValue(null);
  }

  /** The rate may have changed, too, while the customer was away. */
  override async refresh(): Promise<void> {
    this.#askAgain.next();
    await super.refresh();
  }

  /** Calls `ask` once for each new value of the control. An answer to an older value is dropped. */
  #onChange(name: CurrControl, ask: (value: string) => Promise<Apply> | undefined): void {
    const { valueChanges, value } = this.formGroup.controls[name];
    valueChanges
      .pipe(
        startWith(value),
        distinctUntilChanged(),
        filter((_, index) => index > 0 && !this.#isFilling),
        switchMap((changed) => this.#whileAwaited(ask(text(changed)))),
        takeUntilDestroyed(this.#destroyRef),
      )
      .subscribe((apply) => apply());
  }

  #whileAwaited(answer: Promise<Apply> | undefined): Observable<Apply> {
    if (!answer) return EMPTY;
    this.#awaited.update((count) => count + 1);
    return from(answer).pipe(finalize(() => this.#awaited.update((count) => count - 1)));
  }

  /** Works out the sum debited, at the bank's rate or at the customer's own. A template's old sum is never kept. */
  setMultiCurr(): Promise<Apply> | undefined {
    const { payAmount, currRate } = this.formGroup.controls;
    const { error } = this.#fields.currCode;
    this.#counted.takeOut();
    error.set(undefined);
    const { isMultiCurr, isBankCurrRate, amount, currCode, currRate: rate } = untracked(this.#value);
    if (!isMultiCurr) return undefined;
    payAmount.setValue(null);
    if (!isBankCurrRate) {
      if (amount && rate) this.#counted.put(payAmount, this.#currService.calcPayAmount(text(amount), text(rate)));
      return undefined;
    }
    currRate.setValue(null);
    const account = untracked(this.#debit)?.currencyCode;
    if (!account || !currCode || !amount) return undefined;
    return this.#currService.getConversion(account, text(currCode), text(amount)).then(
      (quote) => () => {
        if (!(readDecimal(quote.amount) > 0)) return error.set(noRate);
        this.#counted.put(payAmount, quote.amount);
        this.#counted.put(currRate, quote.rate);
      },
      () => () => error.set(noRate),
    );
  }

  onSwiftChange(kind: BankKind, swift: string, countries: readonly Country[]): Promise<Apply> | undefined {
    this.#banks[kind].takeOut();
    const known = this.#swifts[kind].find((bank) => bank.swift === swift);
    if (known) {
      this.setSwift(kind, known, countries);
      return undefined;
    }
    const offer = (banks: readonly SwiftBank[]): void => {
      this.#swifts[kind] = banks;
      this.#fields[`${kind}BankSwift`].options.set(banks.map((bank) => ({ value: bank.swift, caption: bank.name })));
    };
    if (swift.length < shortestSwiftSearch) {
      offer([]);
      return undefined;
    }
    return this.#currService.getSwifts(swift).then(
      (banks) => () => {
        offer(banks);
        // The whole code may have been pasted; a saved beneficiary may have brought another one since.
        const { value } = this.formGroup.controls[`${kind}BankSwift`];
        const meant = banks.find((bank) => bank.swift === value);
        if (meant) this.setSwift(kind, meant, countries);
      },
      () => () => undefined,
    );
  }

  setSwift(kind: BankKind, { name, countryCode, place, address }: SwiftBank, countries: readonly Country[]): void {
    const { controls } = this.formGroup;
    const bank = this.#banks[kind];
    bank.put(controls[`${kind}BankName`], name);
    bank.put(controls[`${kind}BankCountryCode`], this.#currService.getCountryCodeBySwift(countries, countryCode));
    bank.put(controls[`${kind}BankPlace`], place);
    bank.put(controls[`${kind}BankAddress`], address);
  }

  onCorrIbanChange(iban: string): undefined {
    this.#beneficiary.takeOut();
    const known = this.#beneficiaries.find((beneficiary) => beneficiary.iban === iban);
    if (!known) return;
    const { controls } = this.formGroup;
    const [payee, bank] = [this.#beneficiary, this.#banks.corr];
    this.#kept.takeOut();
    bank.takeOut();
    this.#isFilling = true;
    payee.put(controls.corrFullname, known.fullname);
    payee.put(controls.corrCountryCode, known.countryCode);
    payee.put(controls.corrPlace, known.place);
    payee.put(controls.corrAddress, known.address);
    payee.put(controls.corrBankSwift, known.bankSwift);
    bank.put(controls.corrBankName, known.bankName);
    bank.put(controls.corrBankCountryCode, known.countryCode);
    bank.put(controls.corrBankPlace, known.bankPlace);
    bank.put(controls.corrBankAddress, known.bankAddress);
    this.#isFilling = false;
  }

  /** Looks up the owner of the number. The name and bank that are found hold for this number only. */
  onCorrNumberChange(name: RecipientNumber, number: string): Promise<Apply> | undefined {
    const { error } = this.#fields[name];
    this.#recipient.takeOut();
    this.#lockRecipient(false);
    this.#unchecked.set(undefined);
    error.set(undefined);
    if (number.length !== wholeNumber[name]) return undefined;
    const found = name === 'corrAccNumber' ? this.#users.getCorr(number) : this.#users.getClientInfoByCard(number);
    const isUnknown: Apply = () => error.set('Клиент с заданным счётом не найден!');
    return found.then(
      (info) => {
        const fullname = shortenName(info.intName || info.corrFullname);
        if (!fullname) return isUnknown;
        return () => {
          this.#recipient.put(this.formGroup.controls.corrFullname, fullname);
          this.#recipient.put(this.formGroup.controls.corrBankBik, info.corrBankBik);
          this.#lockRecipient(true);
        };
      },
      (failure?: { error?: unknown }) => {
        if (isAnswer(failure) || isAnswer(failure?.error)) return isUnknown;
        return () => {
          this.#unchecked.set(name);
          void this.alerts.showFailure(failure, okCyrillicSmall);
        };
      },
    );
  }

  /** Asks again for a recipient whose look-up got no answer. */
  async #isRecipientKnown(): Promise<boolean> {
    const name = this.#unchecked();
    const asked = name && this.onCorrNumberChange(name, text(this.#value()[name]));
    if (!asked) return true;
    const apply = await this.here(this.loader.during(asked));
    apply();
    return !this.#unchecked() && !this.#fields[name].error();
  }

  #lockRecipient(locked: boolean): void {
    for (const name of ['corrFullname', 'corrBankBik'] as const) {
      const isLocked = locked && !!this.formGroup.controls[name].value;
      this.#fields[name].fakeDsbl.set(isLocked);
      this.#fields[name].onlyMainForm.set(isLocked);
    }
  }

  /** Locks the fields that the bank works out. */
  #lock(): void {
    const { isMultiCurr, isBankCurrRate } = this.#value();
    const { payAmount, currRate, isMultiCurr: choice } = this.#fields;
    for (const [field, locked] of [
      [payAmount, !!isMultiCurr],
      [currRate, !!isBankCurrRate],
    ] as const) {
      field.fakeDsbl.set(locked);
      field.onlyMainForm.set(locked);
    }
    choice.isHidden.set(!this.#settings().multiCurr);
  }

  #check(name: CurrControl): ValidatorFn | null {
    if (name === 'agreeRules') return null;
    return ({ value }) => {
      if (!untracked(this.data)) return null;
      if (!value) return untracked(this.#required).includes(name) ? { required: true } : null;
      const isShort = String(value).length < (wholeNumber[name] ?? 0);
      const error = name !== 'accId' && untracked(this.#fields[name].error);
      return isShort || error ? { wrong: true } : null;
    };
  }

  /** Validates again: other fields may be required now, or an answer has found something wrong. */
  #checkAnew(): void {
    this.#required();
    for (const { error } of Object.values(this.#fields)) error();
    untracked(() => {
      for (const name of currControls) this.formGroup.controls[name].updateValueAndValidity();
    });
  }

  override async saveTemplate(id: string): Promise<void> {
    if (await this.#isRecipientKnown()) await super.saveTemplate(id);
  }

  protected async rewrite(id: string): Promise<unknown> {
    const saved = await this.#currService.loadData<OrderedDocument | null>({ ...this.#body(), id });
    return this.#documents.saveAttachments(saved?.id ?? id, this.attachments());
  }

  protected async pay(): Promise<void> {
    if (!(await this.#isRecipientKnown()) || !(await this.#commission.ask())) return;
    const body = this.#body();
    const card = (id: unknown) => this.products.findProductById(this.accIdCards(), id);
    const { details, totalAmount } = generateDetailsForPayment(
      this.formFieldList(),
      {
        ...body,
        payAmount: this.#value().payAmount,
        chargesAccId: pickedName(card(body['chargesAccId'])),
        chargesConvAccId: pickedName(card(body['chargesConvAccId'])),
      },
      [{ controlName: 'payAmount', currencyCode: this.#debit()?.currencyCode ?? '', total: true }],
    );
    const state: ConfirmPaymentState = {
      details: [...payerRow(card(body['accId'])), ...details],
      totalAmount: totalAmount && { ...totalAmount, name: 'Сумма перевода' },
      params: body,
      create: () => this.#currService.loadData<OrderedDocument>(body),
      title: this.title(),
      docType: 'doc_pay_transfer_curr',
      attachments: this.attachments(),
    };
    await this.navigation.forward('payment/confirm', state);
  }
}
