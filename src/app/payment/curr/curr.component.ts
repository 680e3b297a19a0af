import { Component, computed, effect, inject, input, signal, untracked, viewChild } from '@angular/core';
import { FormControl, FormGroup, type ValidatorFn } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import { masks } from '@app/core/utils/masks';
import { readDecimal } from '@app/core/utils/money';
import { generateDetailsForPayment } from '@app/core/utils/payment-details';
import { isTruthy } from '@app/core/utils/values';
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
import type { CommissionType, Country, CurrControl, CurrDirection, CurrFormValue } from '../curr.types';
import { AttachmentsComponent } from './attachments.component';
import { currControls, currFields, currTitles } from './curr-fields';
import { currSettings, listedFields, requiredFields } from './curr-rules';
import { isSame, LookUps, text, wholeLength } from './look-ups';
import { shortenName } from './shorten-name';

interface CurrData extends CurrInitData {
  readonly currCodes: readonly string[];
  readonly commissionTypes: readonly CommissionType[];
  readonly countries: readonly Country[];
}

/** Ticked below the attachments, or, for a payee abroad, beside his address. */
const notes: readonly CurrControl[] = [
  'beneficiaryResidentRus',
  'beneficiaryLegalEntity',
  'notBusinessActivities',
  'mt103FullPay',
];
const flags: readonly CurrControl[] = ['isMultiCurr', 'isBankCurrRate', ...notes];

/** Some codes were saved in small letters or in groups. The fields, and what they are compared with, have capitals. */
const codeMasks: Partial<Record<CurrControl, (text: string) => string>> = {
  corrIban: masks.iban,
  corrBankSwift: masks.swift,
  intermediaryBankSwift: masks.swift,
};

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

  readonly corrDirection = input.required<CurrDirection>();
  readonly title = input('');
  protected override readonly notSavedButton = undefined;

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
  readonly #required = computed(
    () =>
      requiredFields(this.#value(), this.corrDirection(), this.#settings()).filter(
        (name) => name !== 'corrFullname' || !this.#lookUps.unchecked(),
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

  readonly #lookUps = new LookUps(this.formGroup, this.#fields, {
    value: this.#value,
    direction: this.corrDirection,
    debit: this.#debit,
  });

  readonly #body = computed(() => this.#currService.makeData(this.#value(), this.corrDirection()));
  readonly #commission = new Commission({
    request: this.#body,
    // Asked only to learn of a refusal: the form shows no fee.
    load: (body) => this.#currService.getCommission(body).then(() => undefined),
  });

  protected readonly ready = computed(() => {
    const value = this.#value();
    const isFilled = this.#required().every((name) => value[name]);
    return isFilled && this.#form.valid() && readDecimal(value.payAmount) > 0 && !this.#lookUps.awaited();
  });

  constructor() {
    super();
    effect(() => this.#offerAccounts());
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
    this.#lookUps.watch(data.countries);
    void this.#loadExtras();
    return true;
  }

  #offer({ currCodes, commissionTypes, countries }: CurrData): void {
    const { currCode, commissionType, chargesAccId, chargesConvAccId } = this.#fields;
    currCode.options.set([...new Set(currCodes)]);
    commissionType.options.set(
      commissionTypes.map(({ code, description }) => ({ value: code, caption: `${code}, ${description}` })),
    );
    for (const [name, field] of Object.entries({ chargesAccId, chargesConvAccId })) {
      field.id.set(this.template()?.[name]?.toString());
    }
    const codes = countries.map(({ code, name }) => ({ value: code, caption: name }));
    for (const name of ['corrCountryCode', 'corrBankCountryCode', 'intermediaryBankCountryCode'] as const) {
      this.#fields[name].options.set(codes);
    }
  }

  /** A payment changes the balances while the form stays. */
  #offerAccounts(): void {
    const { chargesAccId, chargesConvAccId } = this.#fields;
    for (const { products } of [chargesAccId, chargesConvAccId]) products.set(this.accIdCards());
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
    this.#lookUps.offer(await this.#currService.getBenificiaries().catch(() => []));
  }

  /** Finished transfers have their flags as numbers, templates as texts. */
  setTemplate(template: PaymentPrefill, { accIdProducts, docSettings }: CurrData): void {
    const direction = this.corrDirection();
    const { controls } = this.formGroup;
    // What has no field would stop the form, or travel with it, unseen. A finished transfer tells its sum as `amount`, too,
    // when it had no currency of its own.
    const isMultiCurr = direction === 1 && isTruthy(template['isMultiCurr']);
    const own = { isMultiCurr, commissionType: text(template['comissionType']) };
    const shown: readonly string[] = listedFields(own, direction, currSettings(docSettings, direction));
    // The sum and the rate depend on the account's currency, and the account that replaces it may have another.
    const isGone = template['accId'] && !this.products.findProductById(accIdProducts, template['accId']);
    const skipped: readonly CurrControl[] = isGone ? ['payAmount', 'currRate'] : [];
    controls.agreeRules.setValue(this.hasConsent());
    for (const name of currControls) {
      if (skipped.includes(name) || ![...shown, ...notes].includes(name)) continue;
      const saved = template[name === 'commissionType' ? 'comissionType' : name];
      const kept = codeMasks[name]?.(text(saved)) ?? saved;
      if (name.endsWith('Swift')) this.#lookUps.savedSwifts.add(kept);
      const owner = this.#lookUps.ownerOf(name);
      if (flags.includes(name)) controls[name].setValue(isTruthy(kept) || null);
      else if (owner)
        owner.put(controls[name], direction !== 1 && name === 'corrFullname' ? shortenName(text(kept)) : kept);
      else if (kept) controls[name].setValue(String(kept));
      // In red it is found: the bank may have hidden a part of a number.
      if (kept && wholeLength[name]) controls[name].markAsTouched();
    }
    if (direction !== 1) this.#lookUps.lockRecipient();
  }

  /** The rate may have changed, too, while the customer was away. */
  override async refresh(): Promise<void> {
    this.#lookUps.askAgain();
    await super.refresh();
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
      const isShort = String(value).length < (wholeLength[name] ?? 0) && !this.#lookUps.savedSwifts.has(value);
      const error = name !== 'accId' && untracked(this.#fields[name].error);
      return isShort || error ? { wrong: true } : null;
    };
  }

  /** Validates again: the form is open, other fields may be required, or an answer has found something wrong. */
  #checkAnew(): void {
    this.data();
    this.#required();
    for (const { error } of Object.values(this.#fields)) error();
    untracked(() => {
      for (const name of currControls) this.formGroup.controls[name].updateValueAndValidity();
    });
  }

  override async saveTemplate(id: string): Promise<void> {
    if (await this.#isComplete()) await super.saveTemplate(id);
  }

  /** The bank may know the recipient's number, but not his name. */
  async #isComplete(): Promise<boolean> {
    return (await this.#lookUps.isRecipientKnown()) && this.ready();
  }

  protected async rewrite(id: string): Promise<unknown> {
    const saved = await this.#currService.loadData<OrderedDocument | null>({ ...this.#body(), id });
    return this.#documents.saveAttachments(saved?.id ?? id, this.attachments());
  }

  protected async pay(): Promise<void> {
    if (!(await this.#isComplete()) || !(await this.#commission.ask())) return;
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
