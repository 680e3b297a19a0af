import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  inject,
  Injector,
  input,
  linkedSignal,
  runInInjectionContext,
  signal,
} from '@angular/core';
import { Validators } from '@angular/forms';
import { merge } from 'rxjs';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { UserDataService } from '@app/core/customer/user-data.service';
import { controlSignals } from '@app/core/forms/control-signals';
import { somethingCame } from '@app/core/navigation/deaf-place';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { type ContactListItem, contactName, contactSuggestions } from '@app/core/utils/contacts';
import { readDecimal } from '@app/core/utils/money';
import { maskPhoneNumber } from '@app/core/utils/phones';
import { removePhoneChars, removeSpaces } from '@app/core/utils/text';
import { clearNullProps, getDocSetting, isSet, isTruthy } from '@app/core/utils/values';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import type { PaymentFormField } from '@app/documents/payment-form.types';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import { Commission } from '@app/documents/shared/commission';
import { refusedStates, unconfirmedStates } from '@app/documents/shared/follow-documents';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { TemplatesService } from '@app/documents/templates.service';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { PlaceholderLoadingComponent } from '@app/shared/components/placeholder-loading/placeholder-loading.component';
import { SectionTabComponent } from '@app/shared/components/tabs/tab.component';
import { SectionTabsComponent } from '@app/shared/components/tabs/tabs.component';
import { BasePaymentComponent, type PaymentPrefill } from '../base-payment.component';
import { RurService } from '../rur.service';
import { type CorrDirection, type CorrType, isGovTransfer, type NdsType, type RurInitData } from '../rur.types';
import { type BudgetData, BudgetFields, dictionaries, is58NFZ } from './budget-fields';
import { rurDetails } from './confirmation';
import { getFormFields } from './form-fields';
import { RecipientSearch } from './recipient-search';
import { fitsField, generateForm, initForm, join, nameParts, type RurControl } from './rur-form';
import { Suggestions } from './suggestions';

const nextUin = 'У каждой квитанции свой УИН. Если его нет, введите 0';

interface RurFormData extends RurInitData {
  readonly budget?: BudgetData;
  readonly ndsTypes?: readonly NdsType[];
}

/** The form of a ruble transfer to people, organisations and the budget. */
@Component({
  selector: 'app-rur',
  imports: [
    AgreeRulesComponent,
    ButtonBlockComponent,
    NgTemplateOutlet,
    PaymentFormComponent,
    PlaceholderLoadingComponent,
    ProductsSliderComponent,
    SectionTabComponent,
    SectionTabsComponent,
  ],
  templateUrl: './rur.component.html',
  styleUrl: '../payment-screen.css',
})
export class RurComponent extends BasePaymentComponent<RurFormData> {
  readonly #injector = inject(Injector);
  readonly #rurService = inject(RurService);
  readonly #settings = inject(ServerSettingsService);
  readonly #templates = inject(TemplatesService);
  readonly #userData = inject(UserDataService);

  readonly corrType = input.required<CorrType>();
  readonly corrDirection = input.required<CorrDirection>();
  /** The template was made of a scanned code. */
  readonly isQrTemplate = input(false);
  /** The code was scanned just now: its bill is still to be paid. */
  readonly isScanned = input(false);
  readonly title = input('');

  readonly rurForm = generateForm();
  readonly #form = controlSignals(this.rurForm);
  readonly formFieldsList = signal<readonly PaymentFormField[]>([]);
  protected readonly direction = linkedSignal(() => this.corrDirection());
  /** The product that the slider shows first. */
  protected readonly accId = signal<string | undefined>(undefined);
  protected readonly hasTabs = computed(() => ['ip', 'ul'].includes(this.corrType()));
  protected readonly termsCode = computed(() => {
    if (isGovTransfer(this.corrType())) return undefined;
    return this.direction() === 1 ? 'transfer_rur_other' : 'transfer_rur_self';
  });

  readonly #field = (name: RurControl): PaymentFormField | undefined =>
    this.formFieldsList().find(({ controlName }) => controlName === name);
  readonly #recipient = new RecipientSearch(this.rurForm, {
    corrType: this.corrType,
    direction: this.direction,
    field: this.#field,
  });
  readonly #suggestions = new Suggestions(this.rurForm, this.#field);
  readonly #budget = signal<BudgetFields | undefined>(undefined);
  #contactList: readonly ContactListItem[] = [];

  protected readonly ready = computed(() => {
    const isFilled = this.#form.valid() && readDecimal(this.#form.value().amount) > 0;
    return isFilled && !this.#recipient.running();
  });
  readonly #commission = new Commission({
    request: () => {
      this.#form.value();
      return this.makeFormData();
    },
    load: (body) => this.#loadFee(body),
    button: okCyrillicSmall,
  });

  constructor() {
    super();
    const { uin } = this.rurForm.controls;
    uin.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.#field('uin')?.error.set(undefined));
    for (const [name, control] of Object.entries(this.rurForm.controls))
      control.addValidators(fitsField(() => this.#field(name as RurControl)));
    merge(...nameParts.map((name) => this.rurForm.controls[name].valueChanges))
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        if (this.#field('fio')) join(this.rurForm, 'fio', nameParts, ' ');
      });
  }

  protected async load(): Promise<RurFormData> {
    const isGov = isGovTransfer(this.corrType());
    const [data, budget, ndsTypes] = await Promise.all([
      this.#rurService.getRurData(),
      isGov ? this.#loadBudget() : undefined,
      !isGov && this.template()?.['ndsTypeId'] ? this.#rurService.getNDSTypes() : undefined,
    ]);
    return { ...data, budget, ndsTypes };
  }

  protected open(data: RurFormData): boolean {
    const template = this.template();
    const accId = this.firstOffered(data.accIdCards, this.selectedId(), template?.['accId']);
    if (!accId) return this.noAccounts();
    this.accId.set(accId);
    this.slideChanged(accId);
    this.#userData.selectedBik$.next(undefined);

    const type = this.corrType();
    const is58NFZEnabled = is58NFZ(type, data.docSettings);
    this.initFormFields(data, is58NFZEnabled);
    if (data.budget) {
      const create = (): BudgetFields => new BudgetFields(this.rurForm, type, this.formFieldsList(), is58NFZEnabled);
      const budget = runInInjectionContext(this.#injector, create);
      budget.open(data.budget, data.docSettings);
      this.#budget.set(budget);
    }
    if (template) this.setDataFromTemplate(template);
    void this.#askForSuggestions();
    // Only the fields: their button is there from the start.
    somethingCame();
    return true;
  }

  initFormFields({ docSettings, ndsTypes = [] }: RurFormData, is58NFZEnabled = false): void {
    const [type, direction] = [this.corrType(), this.direction()];
    const options = ndsTypes.map(({ id, caption }) => ({ value: id, caption }));
    const fields = getFormFields(type, direction, is58NFZEnabled, options);
    this.formFieldsList.set(fields);
    const { controls } = this.rurForm;
    controls.corrType.setValue(type.toUpperCase());
    controls.corrDirection.setValue(direction);
    controls.ndsTypeId.setValidators(options.length ? Validators.required : null);
    controls.ndsTypeId.updateValueAndValidity();
    if (!isGovTransfer(type)) initForm(this.rurForm, type, direction);

    const [min, max] = ['MIN', 'MAX'].map((end) => getDocSetting(docSettings, `AMOUNT_NUMBER/${end}_VALUE`));
    if (direction !== 1 && min && max) this.#field('amount')!.title.set(`Сумма перевода от ${min} до ${max}`);
    const description = getDocSetting(docSettings, 'DESCRIPTION_BY_CONTO/DESCRIPTION');
    if (type === 'fl' && description) controls.description.setValue(description);
    if (direction === 4) void this.setContactsList();
    void this.showHelps(fields, this.#rurService.getContextHelps(direction, type));
  }

  async setContactsList(): Promise<void> {
    this.#contactList = await contactSuggestions();
    this.#field('corrPhone')?.options.set(this.#contactList);
  }

  /** Switches to another way of naming the recipient: everything but the debited account is reset. */
  setCorrDirection(direction: CorrDirection): void {
    if (direction === this.direction()) return;
    const { accId } = this.rurForm.getRawValue();
    this.direction.set(direction);
    this.#recipient.forget();
    this.rurForm.reset({ accId });
    this.#suggestions.begin();
    // The emptied parts of a name have touched the whole one.
    this.rurForm.markAsUntouched();
    this.initFormFields({ ...this.data()!, ndsTypes: undefined });
  }

  slideChanged(id: string): void {
    this.rurForm.controls.accId.setValue(id);
  }

  setDataFromTemplate(template: PaymentPrefill): void {
    const { corrPhone } = template;
    const values = {
      ...template,
      corrPhone: corrPhone && removeSpaces(maskPhoneNumber(String(corrPhone))),
    };
    const prepared = this.#budget()?.templateValues(values, this.isQrTemplate()) ?? values;
    this.#templates.fillFormFromTemplate(prepared, this.rurForm, this.formFieldsList());
    this.#suggestions.begin();
    this.rurForm.controls.agreeRules.setValue(this.hasConsent());
    // A favourite that is being changed keeps its values.
    if (!this.templateId() && !this.isScanned() && !isOpenBill(template)) this.#forgetBill();
  }

  /** The УИН names one bill, and the next payment has another. "0" stands for none. */
  #forgetBill(): void {
    const { uin } = this.rurForm.controls;
    if (!isSet(uin.value)) return;
    // In red it is found among all the fields that are filled in.
    uin.markAsTouched();
    uin.setValue(null);
    this.#field('uin')?.error.set(nextUin);
  }

  /** The transfer as the bank takes it. */
  makeFormData(): Record<string, unknown> {
    const body: Record<string, unknown> = { ...this.rurForm.value };
    clearNullProps(body);
    if (body['corrPhone']) body['corrPhone'] = removePhoneChars(String(body['corrPhone']));
    this.#budget()?.clean(body);
    return body;
  }

  override async saveTemplate(id: string): Promise<void> {
    if (await this.#isComplete()) await super.saveTemplate(id);
  }

  protected rewrite(id: string): Promise<unknown> {
    return this.#rurService.createRur({ ...this.makeFormData(), id });
  }

  protected async pay(): Promise<void> {
    const fee = (await this.#isComplete()) && (await this.#commission.ask());
    if (!fee) return;
    const data = this.makeFormData();
    const { corrBankRuAccId } = this.rurForm.value;
    const account = this.products.findProductById(this.data()!.accIdCards, data['accId']);
    const phone = data['corrPhone'];
    const params = {
      ...data,
      contactName: phone ? contactName(this.#contactList, String(phone).slice(1)) : undefined,
      isQrGost: isTruthy(this.template()?.['isQrGost']),
    };
    const state: ConfirmPaymentState = {
      ...rurDetails(this.formFieldsList(), { ...data, corrBankRuAccId }, fee.amount, account),
      create: () => this.#rurService.createRur(params),
      onPaid: () => this.#forgetBill(),
      params,
      title: this.title(),
      docType: 'doc_pay_transfer_rur',
    };
    await this.navigation.forward('payment/confirm', state);
  }

  /** Asks for what may still be missing: the recipient, or whether his bank is a treasury. */
  async #isComplete(): Promise<boolean> {
    await this.#recipient.check(true);
    await this.here(this.loader.during(Promise.resolve(this.#budget()?.findBank())));
    return this.ready();
  }

  async #loadBudget(): Promise<BudgetData> {
    const lists = Promise.all(dictionaries.map((name) => this.#userData.getServiceData(name)));
    return { client: await this.#userData.getClientInfo(), lists: await lists };
  }

  #loadFee(body: object): Promise<{ amount?: string }> {
    const fee = this.#rurService.loadRurPaymentData<{ amount?: string }>(body, { mode: 'commission' });
    return fee.catch((error: unknown) => Promise.reject(this.#rurService.checkError(error, this.#recipient.key)));
  }

  async #askForSuggestions(): Promise<void> {
    const isOn = this.#settings.isEnabledSetting('SERVICES/EXTERNAL', 'DA_DATA/ENABLED');
    this.#suggestions.isDaData = await isOn.catch(() => false);
  }
}

/** Whether nothing came of the earlier payment, so that its bill is still to be paid. */
function isOpenBill({ name, status }: PaymentPrefill): boolean {
  // Only favourites have a name. "new" is a state of theirs, too, and "error" that of a regular payment that failed.
  const open = name ? ['error'] : [...refusedStates, ...unconfirmedStates];
  return open.includes(String(status).toLowerCase());
}
