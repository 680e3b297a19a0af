import { Component, computed, inject, signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { ClientInfo } from '@app/core/customer/user-data.types';
import { UserDataService } from '@app/core/customer/user-data.service';
import { controlSignals } from '@app/core/forms/control-signals';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { readDecimal } from '@app/core/utils/money';
import { clearNullProps, getDocSetting } from '@app/core/utils/values';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import type { PaymentFormField } from '@app/documents/payment-form.types';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import { Commission } from '@app/documents/shared/commission';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { TemplatesService } from '@app/documents/templates.service';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { PlaceholderLoadingComponent } from '@app/shared/components/placeholder-loading/placeholder-loading.component';
import { unbrokenSum } from '@app/shared/pipes/formats';
import { BasePaymentComponent } from '../base-payment.component';
import { rurDetails } from '../rur/confirmation';
import { getFormFields } from '../rur/form-fields';
import { RurService } from '../rur.service';
import type { RurInitData } from '../rur.types';

interface AnotherBankData extends RurInitData {
  /** The customer, who is also the payee. */
  readonly client: ClientInfo;
}

const shownFields = ['corrBankBik', 'corrAccNumber', 'description', 'amount'];

const required = (value?: string): FormControl<string | null> =>
  new FormControl<string | null>(value ?? null, Validators.required);
const optional = (): FormControl<string | null> => new FormControl<string | null>(null);

/** The form of a transfer to the customer's own account in another bank. */
@Component({
  selector: 'app-selffree-another',
  imports: [
    AgreeRulesComponent,
    ButtonBlockComponent,
    PaymentFormComponent,
    PlaceholderLoadingComponent,
    ProductsSliderComponent,
  ],
  template: `
    @if (data(); as data) {
      <app-button-block
        footerShadow
        [buttonText]="submitButtonText()"
        [buttonDisabled]="!ready()"
        (buttonClicked)="onSubmit()"
      >
        <app-products-slider
          shortType
          [cards]="data.accIdCards"
          [initialId]="accId()"
          (change)="slideChanged($event)"
        />
        <app-payment-form
          termsCode="transfer_rur_other"
          [formGroup]="formGroup"
          [formFieldsList]="fields"
          (complete)="onSubmit()"
        />
        <app-agree-rules bottomContent [formGroup]="formGroup" [docSettings]="data.docSettings" />
      </app-button-block>
    } @else {
      <app-placeholder-loading [fields]="['slider', 'input', 'input', 'input', 'input']" />
    }
  `,
  styleUrl: '../payment-screen.css',
})
export class SelffreeAnotherComponent extends BasePaymentComponent<AnotherBankData> {
  readonly #rurService = inject(RurService);
  readonly #templates = inject(TemplatesService);
  readonly #userData = inject(UserDataService);

  readonly formGroup = new FormGroup({
    accId: required(),
    amount: required(),
    corrBankBik: required(),
    corrAccNumber: new FormControl<string | null>(null, [Validators.required, Validators.minLength(20)]),
    /** The surname. */
    corrFirstname: required(),
    /** The first name. */
    corrSecondname: required(),
    /** The patronymic. */
    corrLastname: optional(),
    corrInn: optional(),
    description: required(),
    agreeRules: new FormControl(false),
    corrType: new FormControl('FL'),
    corrDirection: new FormControl(1),
  });
  readonly #form = controlSignals(this.formGroup);
  protected readonly fields: readonly PaymentFormField[] = getFormFields('fl', 1).filter(({ controlName }) =>
    shownFields.includes(controlName!),
  );
  /** The product that the slider shows first. */
  protected readonly accId = signal<string | undefined>(undefined);
  protected readonly ready = computed(() => this.#form.valid() && readDecimal(this.#form.value().amount) > 0);
  readonly #body = computed(() => makeFormData(this.#form.value()));
  readonly #commission = new Commission({
    request: this.#body,
    load: (body) => this.#rurService.loadRurPaymentData<{ amount?: string }>(body, { mode: 'commission' }),
    button: okCyrillicSmall,
  });

  protected async load(): Promise<AnotherBankData> {
    const [data, client] = await Promise.all([this.#rurService.getRurData(), this.#loadClient()]);
    return { ...data, client };
  }

  protected open({ accIdCards, docSettings, client }: AnotherBankData): boolean {
    const template = this.template();
    const accId = this.firstOffered(accIdCards, template?.['accId']);
    if (!accId) return this.noAccounts();
    this.accId.set(accId);
    this.formGroup.patchValue({
      accId,
      corrFirstname: client.surname,
      corrSecondname: client.firstname,
      corrLastname: client.patronymic,
      corrInn: client.inn,
      description: getDocSetting(docSettings, 'DESCRIPTION_BY_CONTO/DESCRIPTION'),
    });
    const limit = (word: string, end: string): string => {
      const sum = getDocSetting(docSettings, `AMOUNT_NUMBER/${end}_VALUE`);
      return sum ? ` ${word} ${unbrokenSum(sum, 'RUR')}` : '';
    };
    const { title } = this.fields.find(({ controlName }) => controlName === 'amount')!;
    title.set(`Сумма перевода${limit('от', 'MIN')}${limit('до', 'MAX')}`);
    if (template) {
      this.#templates.fillFormFromTemplate(template, this.formGroup, this.fields);
      this.formGroup.controls.agreeRules.setValue(this.hasConsent());
    }
    void this.showHelps(this.fields, this.#rurService.getContextHelps(1, 'fl'));
    return true;
  }

  slideChanged(id: string): void {
    this.formGroup.controls.accId.setValue(id);
  }

  protected rewrite(id: string): Promise<unknown> {
    return this.#rurService.createRur({ ...this.#body(), id });
  }

  protected async pay(): Promise<void> {
    const fee = await this.#commission.ask();
    if (!fee) return;
    const params = this.#body();
    const account = this.products.findProductById(this.data()!.accIdCards, params['accId']);
    const state: ConfirmPaymentState = {
      ...rurDetails(this.fields, params, fee.amount, account),
      create: () => this.#rurService.createRur(params),
      params,
      title: 'Перевод себе',
      docType: 'doc_pay_transfer_rur',
    };
    await this.navigation.forward('payment/confirm', state);
  }

  /** The record kept on the phone may be missing, or without a name. */
  async #loadClient(): Promise<ClientInfo> {
    const kept = await this.#userData.getClientInfoFromStorageOrCache();
    return kept.surname && kept.firstname ? kept : this.#userData.getClientInfo();
  }
}

function makeFormData(value: object): Record<string, unknown> {
  const body: Record<string, unknown> = { ...value };
  clearNullProps(body);
  return body;
}
