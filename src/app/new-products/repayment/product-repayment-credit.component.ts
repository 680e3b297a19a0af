import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, FormsModule, Validators } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import { UserDataService } from '@app/core/customer/user-data.service';
import { mustBeSeen } from '@app/core/navigation/interruptions';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { dateYYYYMMDD, dayText, formatDateDMY } from '@app/core/utils/dates';
import { masks } from '@app/core/utils/masks';
import { readDecimal } from '@app/core/utils/money';
import { amountNotNull } from '@app/core/utils/validators';
import { getArray, getDocSetting, isPresent, isTruthy } from '@app/core/utils/values';
import { DocumentService } from '@app/documents/document.service';
import { paymentFormField } from '@app/documents/payment-form.types';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { SuccessfulPaymentComponent } from '@app/documents/shared/success/successful-payment.component';
import { ProductsService } from '@app/accounts/products.service';
import type { Product } from '@app/accounts/products.types';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { FormSelectComponent } from '@app/shared/components/form-select/form-select.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import {
  type CreatedRepayment,
  RepaymentCreditService,
  type RepaymentCreditRequest,
  type RepaymentDate,
  type SavedRepayment,
  repaymentTypeOptions,
} from '../shared/repayment-credit.service';
import {
  fullRepayment,
  maxAmountValidator,
  prepareSuccessMessage,
  readRepaymentDate,
  repaymentDateValidator,
} from './repayment';

const tooMuch = 'Сумма платежа частичного погашения не должна быть выше общей суммы задолженности';

/** Applies for the early repayment of one credit, or keeps the application as a draft. */
@Component({
  selector: 'app-product-repayment-credit',
  imports: [
    AgreeRulesComponent,
    ButtonBlockComponent,
    FormSelectComponent,
    FormsModule,
    LoadAgainComponent,
    PaymentFormComponent,
    SuccessfulPaymentComponent,
  ],
  template: `
    @if (successMessage(); as message) {
      <app-successful-payment
        noInitPageCanLeave
        title="Заявление создано!"
        successBtnText="На главную"
        successRedirect="home"
        [hideActions]="true"
        [id]="orderedId()"
        [message]="message"
      />
    } @else if (data(); as data) {
      <app-button-block
        footerShadow
        height100
        button2Display
        buttonText="Сохранить в черновик"
        buttonType="primary-outline"
        button2Text="Подать заявление"
        [button2Disabled]="!ready()"
        (buttonClicked)="createDraft()"
        (button2Clicked)="submit()"
      >
        <app-form-select
          label="Вид досрочного погашения"
          [options]="options"
          [ngModel]="repaymentType() || null"
          (ngModelChange)="chooseType($event)"
        />
        <app-payment-form [formGroup]="form" [formFieldsList]="fieldsList" (complete)="completeDate()" />
        <app-agree-rules bottomContent grayMode [formGroup]="form" [docSettings]="data.docSettings" />
      </app-button-block>
    } @else if (loading.failed()) {
      <app-load-again (again)="loading.load()" />
    }
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
    }
    app-form-select {
      padding: 16px 16px 0;
    }
    app-payment-form {
      padding-block: 16px;
    }
  `,
})
export class ProductRepaymentCreditComponent {
  readonly #alerts = inject(AlertsService);
  readonly #documents = inject(DocumentService);
  readonly #flow = new DocumentFlow();
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);
  readonly #repayments = inject(RepaymentCreditService);
  readonly #userData = inject(UserDataService);

  readonly #template = this.#navigation.state<'product/repayment-credit'>()?.credit;
  readonly #creditId = (this.#template?.prefill ? this.#template.corrAccId : this.#template?.id) ?? '';

  protected readonly loading = new ScreenLoading(() => this.#repayments.getListOfProducts(), {
    show: ({ credits }) => this.#open(credits.find(({ id }) => id === this.#creditId)),
  });
  protected readonly data = this.loading.data;
  protected readonly successMessage = signal('');
  protected readonly orderedId = signal<string | undefined>(undefined);
  protected readonly options = repaymentTypeOptions(this.#template?.creditInformation?.repaymentTypeConditions);
  /** 0: not chosen yet. */
  protected readonly repaymentType = signal(0);
  /** For which the bank has told the day and the sum. */
  #answeredType = 0;
  readonly #credit = signal<Product | undefined>(undefined);

  readonly form = new FormGroup({
    accId: new FormControl<string | null>(null),
    repaymentAmount: new FormControl<string | null>(null, [
      Validators.required,
      amountNotNull,
      maxAmountValidator(() => this.#maximum()),
    ]),
    repaymentDate: new FormControl<string | null>(null, repaymentDateValidator),
    agreeRules: new FormControl(false),
  });
  readonly #form = controlSignals(this.form);
  protected readonly ready = computed(() => this.#form.valid() && this.repaymentType() > 0);

  readonly #fields = {
    credit: paymentFormField({ title: 'Кредит', type: 'products-slider', controlName: 'accId' }),
    amount: paymentFormField({
      title: 'Сумма погашения',
      type: 'amount',
      controlName: 'repaymentAmount',
      textMask: masks.amount,
      removeSpaces: true,
    }),
    date: paymentFormField({
      title: 'Дата погашения',
      type: 'input',
      controlName: 'repaymentDate',
      textMask: masks.date,
      numberKeyboard: true,
    }),
  };
  protected readonly fieldsList = Object.values(this.#fields);

  constructor() {
    // What the success view says is still being asked for.
    mustBeSeen(() => !!this.orderedId() && !this.successMessage());
    const { repaymentAmount, repaymentDate } = this.form.controls;
    repaymentDate.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => {
      this.#fields.date.error.set(repaymentDate.valid ? '' : 'Введена некорректная дата');
    });
    repaymentAmount.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => {
      const isTooMuch = repaymentAmount.hasError('maxAmountExceeded');
      this.#fields.amount.error.set(isTooMuch ? tooMuch : '');
    });
  }

  #open(credit?: Product): boolean {
    if (!credit) {
      void this.#alerts.showErrorAlert('Кредит не найден').then(() => this.#navigation.leave());
      return false;
    }
    this.#credit.set(credit);
    this.#fields.credit.products.set(this.#products.generateShortProductCards([credit]));
    this.#fields.credit.cardNumberAlias.set(credit.creditInformation?.repaymentAccount);
    this.form.controls.accId.setValue(credit.id);
    if (this.#template?.prefill) void this.#patchForm(this.#template);
    return true;
  }

  /**
   * Another type has another day and, for the whole debt, its own amount. When the bank can't tell them, the customer
   * enters both himself.
   */
  protected async chooseType(type: number): Promise<void> {
    if (type === this.#answeredType) return;
    this.#answeredType = 0;
    this.repaymentType.set(type);
    // The maximum depends on the type.
    this.form.controls.repaymentAmount.updateValueAndValidity();
    try {
      const answer = this.#repayments.getRepaymentCreditDate(this.#creditId, type);
      this.#take(await this.#here(this.#loader.during(answer)));
      this.#answeredType = type;
    } catch (error) {
      for (const { fakeDsbl } of [this.#fields.amount, this.#fields.date]) fakeDsbl.set(false);
      await this.#alerts.showFailure(error);
    }
  }

  /** The customer sees the day as it was understood. */
  protected completeDate(): void {
    const { repaymentDate } = this.form.controls;
    const date = readRepaymentDate(repaymentDate.value);
    if (date && date !== repaymentDate.value) repaymentDate.setValue(date);
  }

  protected async createDraft(): Promise<void> {
    const request = this.#prepareData(true);
    const draft = this.#flow.draft({ request, create: () => this.#repayments.pay(request) });
    if (await this.#here(draft)) await this.#alerts.showInfoAlert('Черновик успешно создан');
  }

  protected async submit(): Promise<void> {
    // The day may have passed while the form was open.
    this.form.controls.repaymentDate.updateValueAndValidity();
    if (!this.ready()) return;
    const request = this.#prepareData(false);
    const pays = { title: 'Досрочное погашение', sum: request.repaymentAmount, currency: this.#credit()?.currencyCode };
    const order = this.#flow.run({ request, pays, create: () => this.#repayments.pay(request) });
    const document = await this.#here(order);
    if (!document) return;
    this.orderedId.set(document.id);
    this.successMessage.set(await this.#here(this.#loader.during(this.#message(request, document))));
  }

  /** The bank has taken the application: whatever can't be read now is left out. */
  async #message(request: RepaymentCreditRequest, document: CreatedRepayment): Promise<string> {
    const { docModule = 'tarnisfl', docType, id } = document;
    const [readBack, schedule] = await Promise.all([
      this.#documents.getDoc<CreatedRepayment>(docModule, docType, id).catch(() => undefined),
      this.#userData.getPaymentSchedule(request.corrAccId, true).catch(() => undefined),
    ]);
    const { nextPayDate, nextPaymentAmount } = this.#credit()?.creditInformation ?? {};
    return prepareSuccessMessage({
      repaymentType: request.repaymentType,
      repaymentAmount: request.repaymentAmount ?? '',
      repaymentDate: request.repaymentDate!,
      accNumber: readBack?.accNumber ?? document.accNumber,
      // The credit itself tells its next payment, also one that was moved from a weekend.
      payments: [...getArray(schedule?.planPays), { payDate: nextPayDate, amount: nextPaymentAmount }],
    });
  }

  async #patchForm(saved: SavedRepayment): Promise<void> {
    const { repaymentType, repaymentAmount, repaymentDate, agreeRules } = saved;
    this.form.patchValue({
      repaymentAmount: repaymentAmount ? String(repaymentAmount) : null,
      repaymentDate: convertDate(repaymentDate),
      agreeRules: isTruthy(agreeRules),
    });
    const type = this.options.find(({ value }) => value === Number(repaymentType));
    if (type) await this.chooseType(type.value);
  }

  #take(answer: RepaymentDate | null): void {
    const { repaymentAmount, repaymentDate } = this.form.controls;
    const { outstandingAmountAll, editRepaymentDate } = this.#credit()?.creditInformation ?? {};
    const isFull = this.repaymentType() === fullRepayment;
    const setting = isFull && Number(getDocSetting(this.data()?.docSettings, 'CALCULATE_FULL_AMOUNT'));
    const onItsDay = setting === 2 ? answer?.repaymentAmountFull : undefined;
    const full = setting === 1 ? outstandingAmountAll : onItsDay;
    // Where the bank works out no sum, or 0, the customer enters it.
    if (isPresent(full)) repaymentAmount.setValue(readDecimal(full) > 0 ? String(full) : null);
    this.#fields.amount.fakeDsbl.set(isFull && readDecimal(repaymentAmount.value) > 0);

    // The sum that the bank has worked out is the debt on its own day.
    const isSettled = readDecimal(onItsDay) > 0 || !isTruthy(editRepaymentDate);
    if (isSettled) repaymentDate.setValue(convertDate(answer?.repaymentDate));
    this.#fields.date.fakeDsbl.set(isSettled);
  }

  /** A partial repayment is at most the debt. A full one has no maximum, since interest comes on top. */
  #maximum(): number {
    if ([0, fullRepayment].includes(this.repaymentType())) return 0;
    return readDecimal(this.#credit()?.creditInformation?.outstandingAmountAll) || 0;
  }

  #prepareData(draft: boolean): RepaymentCreditRequest {
    this.completeDate();
    const { repaymentAmount, repaymentDate, agreeRules } = this.form.getRawValue();
    const date = readRepaymentDate(repaymentDate);
    return {
      accId: this.#creditId,
      repaymentType: this.repaymentType(),
      repaymentAmount,
      repaymentDate: date && dateYYYYMMDD(date),
      corrAccId: this.#creditId,
      agreeRules: !!agreeRules,
      draft,
    };
  }
}

/** "2027-03-05" as "05.03.2027"; today without a date. */
const convertDate = (date: unknown): string => (date ? dayText(date) : formatDateDMY(new Date(), '.'));
