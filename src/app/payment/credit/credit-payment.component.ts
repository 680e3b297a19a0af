import { Component, computed, effect, input } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { dayText } from '@app/core/utils/dates';
import { masks } from '@app/core/utils/masks';
import { readDecimal } from '@app/core/utils/money';
import { removeSpaces } from '@app/core/utils/text';
import { getArray } from '@app/core/utils/values';
import type { SuccessfulPaymentState } from '@app/documents/documents.types';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import type { OrderedDocument } from '@app/documents/shared/document-flow.types';
import { opensOutcome } from '@app/documents/shared/tells-outcome';
import type { Product, ShortProductCard } from '@app/accounts/products.types';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { FormInputComponent } from '@app/shared/components/form-input/form-input.component';
import { PlaceholderLoadingComponent } from '@app/shared/components/placeholder-loading/placeholder-loading.component';
import { TransferArrowComponent } from '@app/shared/components/transfer-arrow/transfer-arrow.component';
import { BasePaymentComponent } from '../base-payment.component';

interface CreditPaymentData {
  readonly credit: Product;
  readonly accIdCards: readonly ShortProductCard[];
  readonly docSettings: readonly DocSetting[];
}

const required = (): FormControl<string | null> => new FormControl<string | null>(null, Validators.required);

/** Pays into a credit. The amount due stands in the form from the start. */
@Component({
  selector: 'app-credit-payment',
  imports: [
    ReactiveFormsModule,
    AgreeRulesComponent,
    ButtonBlockComponent,
    FormInputComponent,
    PlaceholderLoadingComponent,
    ProductsSliderComponent,
    TransferArrowComponent,
  ],
  template: `
    @if (data(); as data) {
      <app-button-block
        footerShadow
        [buttonText]="templateId() ? submitButtonText() : 'Оплатить'"
        [buttonDisabled]="!ready()"
        (buttonClicked)="onSubmit()"
      >
        <app-products-slider shortType [cards]="data.accIdCards" [control]="creditPaymentForm.controls.accId" />
        <app-transfer-arrow />
        <app-products-slider shortType label="Кредит" [cards]="creditCards()" />
        <form [formGroup]="creditPaymentForm">
          <app-form-input label="Дата очередного платежа" formControlName="nextPayDate" [TextMask]="masks.date" />
          <app-form-input
            label="Сумма погашения"
            keypad="decimal"
            formControlName="exchangeAmount"
            [TextMask]="masks.amount"
          />
        </form>
        <app-agree-rules bottomContent [formGroup]="creditPaymentForm" [docSettings]="data.docSettings" />
      </app-button-block>
    } @else {
      <app-placeholder-loading [fields]="['slider', 'arrow', 'slider', 'input', 'input']" />
    }
  `,
  styles: `
    app-products-slider:first-child {
      padding-top: 16px;
    }
    form {
      display: grid;
      gap: 16px;
      padding: 24px 16px 16px;
    }
  `,
})
export class CreditPaymentComponent extends BasePaymentComponent<CreditPaymentData> {
  readonly #flow = new DocumentFlow();
  readonly #openOutcome = opensOutcome();

  /** The id of the credit; a template names its own. */
  readonly id = input<string>();

  readonly creditPaymentForm = new FormGroup({
    accId: required(),
    corrAccId: required(),
    nextPayDate: new FormControl<string | null>({ value: null, disabled: true }),
    exchangeAmount: required(),
    agreeRules: new FormControl(false),
  });
  readonly #form = controlSignals(this.creditPaymentForm);
  protected readonly masks = { date: { mask: masks.date }, amount: { mask: masks.amount } };
  protected readonly ready = computed(() => this.#form.valid() && readDecimal(this.#form.value().exchangeAmount) > 0);

  /** What is paid into. The customer knows his credits as home names them, not by their accounts. */
  protected readonly creditCards = computed(() => {
    const credit = this.data()?.credit;
    const alias = credit && this.products.getProductInfo(credit);
    return credit && this.products.generateShortProductCards([{ ...credit, alias, number: undefined }]);
  });

  constructor() {
    super();
    effect(() => {
      // A payment may have moved it on while the form stays.
      const day = this.data()?.credit.creditInformation?.nextPayDate;
      this.creditPaymentForm.controls.nextPayDate.setValue(dayText(day));
    });
  }

  protected async load(): Promise<CreditPaymentData> {
    const creditId = String(this.template()?.['corrAccId'] ?? this.id());
    const [{ accIdCards, docSettings }, products] = await Promise.all([
      this.products.getCreditPaymentData(creditId),
      // A payment has changed the debt, and the next payment.
      this.products.getProducts(this.products.cleanCache),
    ]);
    const credit = this.products.findProductById(products, creditId);
    if (!credit) throw { errorText: 'Кредит не найден' };
    return { credit, accIdCards, docSettings: getArray<DocSetting>(docSettings) };
  }

  protected open({ credit, accIdCards }: CreditPaymentData): boolean {
    if (!accIdCards.length) return this.noAccounts();
    const template = this.template();
    const amount = template ? template['creditAmountRepayment'] : credit.creditInformation?.nextPaymentAmount;
    this.creditPaymentForm.patchValue({
      accId: this.firstOffered(accIdCards, template?.['accId']),
      corrAccId: credit.id,
      exchangeAmount: amount ? String(amount) : null,
      agreeRules: this.hasConsent(),
    });
    return true;
  }

  protected rewrite(id: string): Promise<unknown> {
    return this.products.createCreditPayment({ ...this.#request(), id });
  }

  protected async pay(): Promise<void> {
    const request = this.#request();
    const document = await this.#flow.run({
      request,
      pays: { title: 'Платеж по кредиту', sum: request.exchangeAmount, currency: this.data()!.credit.currencyCode },
      create: () => this.products.createCreditPayment<OrderedDocument>(request),
      tell: ({ error, step }) => this.alerts.showFailure(error, step === 'create' ? okCyrillicSmall : undefined),
    });
    if (!document) return;
    const { alias, info } = this.data()!.credit;
    const state: SuccessfulPaymentState = {
      repeat: {
        docType: 'doc_pay_credit',
        docModel: { creditName: alias || info },
        again: () => this.#flow.forget(),
      },
      pageTitle: 'Внести платеж',
      successfulPaymentId: document.id,
      isSendOnly: false,
      isCustomContinue: false,
      successRedirect: 'home',
    };
    await this.#openOutcome(this.navigation.forward('successful-payment', state), document.id, 'home');
  }

  /** Fields that are only shown are disabled, and so are not sent. */
  #request(): { exchangeAmount: string } {
    const { exchangeAmount, ...rest } = this.creditPaymentForm.value;
    return { ...rest, exchangeAmount: removeSpaces(exchangeAmount ?? '') };
  }
}
