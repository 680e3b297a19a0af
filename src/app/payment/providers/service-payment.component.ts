import { Component, computed, input, inject, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { laterSignals } from '@app/core/forms/control-signals';
import { somethingCame } from '@app/core/navigation/deaf-place';
import { readStep } from '@app/core/navigation/headings';
import { okCyrillicSmall, okLatin } from '@app/core/utils/button-texts';
import { failureText, isAnswer } from '@app/core/utils/errors';
import { readDecimal, readTotal } from '@app/core/utils/money';
import { removeSpaces } from '@app/core/utils/text';
import { getRecords, isTrue } from '@app/core/utils/values';
import { DocumentService } from '@app/documents/document.service';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import type { PaymentFormField } from '@app/documents/payment-form.types';
import { unconfirmedStates } from '@app/documents/shared/follow-documents';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { UnansweredOrders } from '@app/documents/shared/unanswered-orders';
import type { ShortProductCard } from '@app/accounts/products.types';
import { payerRow } from '@app/accounts/shared/picked-name';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { FormCheckboxComponent } from '@app/shared/components/form-checkbox/form-checkbox.component';
import { PlaceholderLoadingComponent } from '@app/shared/components/placeholder-loading/placeholder-loading.component';
import { BasePaymentComponent } from '../base-payment.component';
import { ServicePaymentService } from '../service-payment.service';
import type { ServiceMessage, ServicePaymentControl, ServicePaymentResponse } from '../service-payment.types';
import {
  createServiceFields,
  createServiceForm,
  entriesOf,
  fieldsOf,
  prepareData,
  serviceControls,
  serviceDetails,
  type ServiceForm,
  withoutOld,
  withRepeated,
} from './service-fields';

interface Opening {
  readonly accounts: readonly ShortProductCard[];
  readonly answer: ServicePaymentResponse;
}

/** A form as the bank has described it last. */
interface Step {
  readonly answer: ServicePaymentResponse;
  readonly form: ServiceForm;
  readonly fields: readonly PaymentFormField[];
  readonly controls: readonly ServicePaymentControl[];
  /** The account that the slider shows first; absent where none is asked for. */
  readonly accId?: string;
  readonly rules?: { readonly text?: string; readonly url?: string };
}

/** The form of a payment to a provider, step by step. */
@Component({
  selector: 'app-service-payment',
  imports: [
    ButtonBlockComponent,
    ButtonComponent,
    FormCheckboxComponent,
    PaymentFormComponent,
    PlaceholderLoadingComponent,
    ProductsSliderComponent,
    ReactiveFormsModule,
  ],
  templateUrl: './service-payment.component.html',
  styleUrl: '../payment-screen.css',
})
export class ServicePaymentComponent extends BasePaymentComponent<Opening> {
  readonly #documents = inject(DocumentService);
  readonly #service = inject(ServicePaymentService);
  readonly #unanswered = inject(UnansweredOrders);

  readonly serviceId = input<string>();
  /** The favourite from which the payment starts. */
  readonly favouriteId = input<string>();

  protected readonly step = signal<Step | undefined>(undefined);
  readonly #hasSum = computed(() => !!this.step()?.fields.some(({ controlName }) => controlName === 'AMOUNT'));
  protected readonly termsCode = computed(() => (this.#hasSum() ? 'doc_service' : undefined));
  readonly #form = laterSignals(() => this.step()?.form);
  protected readonly ready = computed(() => !!this.step());
  /** The account stands in the form, where the customer may have changed it. Some providers ask for it late. */
  #asksForAccount = false;
  /** The bank's button that was pressed. */
  #pressed?: ServicePaymentControl;
  /** The document that went to its confirmation. */
  #ordered?: { readonly id?: string; isPaid: boolean };

  protected async load(): Promise<Opening> {
    const [service, favourite] = [this.serviceId(), this.favouriteId()];
    // Without a target the bank would answer with the accounts once more.
    if (!service && !favourite) throw new Error('No provider to pay');
    const accounts = await this.#service.getAccounts();
    const answer = await this.#service.getServiceForm<ServicePaymentResponse>(
      favourite ?? service,
      undefined,
      undefined,
      !!favourite,
    );
    return { accounts, answer };
  }

  protected open({ accounts, answer }: Opening): boolean {
    const leave = (): void => void this.navigation.back();
    if (!accounts.length) {
      void this.alerts.showInfoAlert('Нет подходящих счетов для выполнения операции', okLatin, leave);
      return false;
    }
    // The bank needs nothing more. A favourite that is being changed gets its form all the same.
    if (answer.result === 'CONFIRMATION' && !this.templateId()) {
      void this.renderConfirmationForm(answer, accounts);
      return false;
    }
    if (!['SUCCESS', 'ALERT', 'CONFIRMATION'].includes(answer.result ?? '')) {
      void this.#showMessages(answer, leave);
      return false;
    }
    this.#asksForAccount = false;
    this.renderServiceForm(answer, accounts, true);
    if (answer.result === 'ALERT') void this.#showMessages(answer);
    return true;
  }

  /** On the return from the confirmation: if the document is paid, or may be, a new one has to be begun. */
  override async refresh(): Promise<void> {
    const ordered = this.#ordered;
    if (!ordered) return;
    this.#ordered = undefined;
    const { id, isPaid } = ordered;
    // The confirmation came without a form before it, so there is nothing to show here: go further back.
    if (!isPaid && !this.data()) return void this.leave();
    const isOpen = !isPaid && !!id && (await this.alone(() => this.here(this.loader.during(this.#isOpen(id)))));
    if (isOpen) {
      // The next order changes this document. Should it have been paid after all, the bank refuses the change.
      this.step()?.form.setControl('ID', new FormControl<unknown>(id));
      return;
    }
    this.data.set(undefined);
    await this.loadSettings();
  }

  async #isOpen(id: string): Promise<boolean> {
    if (await this.#unanswered.isSpent(id).catch(() => true)) return false;
    const document = await this.#documents.getDoc('tarnisfl', 'doc_service', id).catch(() => undefined);
    return !document || unconfirmedStates.includes(document.status?.toLowerCase() ?? '');
  }

  renderServiceForm(told: ServicePaymentResponse, accounts: readonly ShortProductCard[], opens = false): void {
    const editMode = !!this.templateId();
    const answer = this.#filled(told, opens);
    const [form, entries, fields] = [createServiceForm(answer), entriesOf(answer), fieldsOf(answer)];
    const has = (name: string): boolean => fields.some((field) => field.name === name);
    const selected = this.#asksForAccount ? undefined : this.selectedId();
    this.#asksForAccount ||= has('ACC_ID');
    const accId = has('ACC_ID') ? this.firstOffered(accounts, selected, entries.get('ACC_ID')) : undefined;
    if (accId) form.controls['ACC_ID']?.setValue(accId);
    const rules = fields.find(({ name }) => name === 'AGREE_RULES');
    somethingCame();
    void readStep();
    this.step.set({
      answer,
      form,
      fields: createServiceFields(answer, editMode),
      controls: editMode
        ? [{ action: 'update_template', label: 'Сохранить', disableVerification: 'true' }]
        : serviceControls(answer),
      accId,
      rules: rules && { text: rules.caption, url: has('RULES_URL') ? entries.get('RULES_URL') : undefined },
    });
  }

  /** The answer with what is known of an earlier payment. A favourite comes filled in, also with what is old by now. */
  #filled(told: ServicePaymentResponse, opens: boolean): ServicePaymentResponse {
    if (this.templateId()) return told;
    if (this.favouriteId()) return opens ? withoutOld(told) : told;
    return withRepeated(told, this.template() ?? {}, opens);
  }

  /** For a favourite only the sum is checked: nothing else can be changed there. */
  protected mayPress({ disableVerification }: ServicePaymentControl): boolean {
    // Read so that the buttons are redrawn when the form changes.
    this.#form.value();
    const { form } = this.step()!;
    if (!this.templateId()) return isTrue(disableVerification) || form.valid;
    return !this.#hasSum() || readDecimal(form.value['AMOUNT']) > 0;
  }

  async serviceAction(control: ServicePaymentControl): Promise<void> {
    if (!this.mayPress(control)) return;
    this.#pressed = control;
    await this.onSubmit();
  }

  /** The step editor was left as done. */
  onComplete(): void {
    const last = this.step()!.controls.at(-1);
    if (last && ['Дальше', 'Продолжить'].includes(last.label)) void this.serviceAction(last);
  }

  accountsChange(id: string): void {
    this.step()?.form.controls['ACC_ID']?.setValue(id);
  }

  protected async rewrite(id: string): Promise<void> {
    const { AMOUNT: amount, ACC_ID: accId } = this.step()!.form.getRawValue();
    const body = {
      ...(!!amount && { amount: removeSpaces(String(amount)) }),
      id,
      ...(String(accId) !== String(this.template()?.['accId']) && { accId }),
    };
    const saved = await this.#service.getServiceForm<{ id?: string } | null>(undefined, 'update_template', body);
    if (!saved?.id) throw { errorText: failureText(saved, 'Ошибка сохранения шаблона') };
  }

  /** One step further, or back: the last one leads to the confirmation. */
  protected async pay(): Promise<void> {
    const { form, answer } = this.step()!;
    try {
      const values = prepareData(form, answer);
      const next = this.#service.getServiceForm<ServicePaymentResponse>(
        this.serviceId(),
        this.#pressed!.action,
        values,
      );
      await this.#show(await this.here(this.loader.during(next)));
    } catch (error) {
      await this.alerts.showFailure(error);
      // Without an answer the filled step stays, and can be sent again.
      if (isAnswer(error) && (await this.alerts.closed())) await this.navigation.back();
    }
  }

  async #show(answer: ServicePaymentResponse): Promise<void> {
    const { result } = answer;
    if (result === 'CONFIRMATION') return this.renderConfirmationForm(answer, this.data()!.accounts);
    if (result === 'SUCCESS' || result === 'ALERT') this.renderServiceForm(answer, this.data()!.accounts);
    if (result !== 'SUCCESS') await this.#showMessages(answer);
  }

  async renderConfirmationForm(answer: ServicePaymentResponse, accounts: readonly ShortProductCard[]): Promise<void> {
    const entries = entriesOf(answer);
    const accId = entries.get('ACC_ID');
    const account = accId ? await this.here(this.products.getNamedCard(accId, accounts)) : undefined;
    const serviceName = entries.get('SERVICE_NAME');
    const ordered = { id: entries.get('ID'), isPaid: false };
    this.#ordered = ordered;
    const state: ConfirmPaymentState = {
      details: [
        // A favourite may come here without a form that showed the account.
        ...payerRow(account),
        // The header cuts a long name, whose end may tell it from others.
        ...(serviceName ? [{ name: 'Услуга', value: serviceName }] : []),
        ...serviceDetails(answer),
      ],
      totalAmount: {
        name: 'Итого с учетом комиссии',
        value: readTotal(entries.get('AMOUNT_ALL'), entries.get('AMOUNT'), entries.get('COMISSION_AMOUNT')),
        currencyCode: entries.get('ACC_CURR'),
      },
      title: serviceName,
      documentID: ordered.id,
      onPaid: () => (ordered.isPaid = true),
      docType: 'doc_service',
      params: { serviceName },
    };
    await this.navigation.forward('payment/confirm', state);
  }

  /** Shows the bank's messages, or a general error without any: the tap must not stay unanswered. */
  async #showMessages({ result, messages }: ServicePaymentResponse, onClose?: () => void): Promise<void> {
    const texts = getRecords<ServiceMessage>(messages).map(({ message }) => message);
    const text = texts.filter(Boolean).join(' ');
    // A form that comes with nothing to say is no failure.
    if (!text && result === 'ALERT') return;
    await this.alerts.showInfoAlert(text || 'Ошибка сервера', okCyrillicSmall, onClose);
  }
}
