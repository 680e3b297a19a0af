import { Component, computed, inject, input, output, resource, signal } from '@angular/core';
import { type FormControl, type FormGroup, ReactiveFormsModule } from '@angular/forms';
import { CmsService } from '@app/core/content/cms.service';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { overlayIsOpen } from '@app/core/navigation/overlays';
import { ModalPaymentFormResult, type PaymentFormField } from '@app/documents/payment-form.types';
import { type ScannedCard, cardScanner } from '@app/platform/card-scanner';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { ModalsService } from '@app/core/alerts/modals.service';
import { FormCheckboxComponent } from '@app/shared/components/form-checkbox/form-checkbox.component';
import { FormInputComponent } from '@app/shared/components/form-input/form-input.component';
import { FormSelectComponent } from '@app/shared/components/form-select/form-select.component';
import { maskOf } from './fields/field-text';
import { FormMultipickComponent } from './form-multipick.component';
import { ModalPaymentFormComponent } from './modal-payment-form.component';
import { optionsOf } from './options';
import { PaymentFormRowComponent } from './payment-form-row.component';
import { stepOf } from './steps';

let forms = 0;

/** The fields of a payment, in a column. A tap on one opens the step editor there; both work on the screen's own form. */
@Component({
  selector: 'app-payment-form',
  imports: [
    ReactiveFormsModule,
    FormCheckboxComponent,
    FormInputComponent,
    FormMultipickComponent,
    FormSelectComponent,
    PaymentFormRowComponent,
    ProductsSliderComponent,
  ],
  templateUrl: './payment-form.component.html',
  styleUrl: './payment-form.component.css',
})
export class PaymentFormComponent {
  readonly #modals = inject(ModalsService);
  readonly #cms = inject(CmsService);

  readonly formGroup = input.required<FormGroup>();
  readonly formFieldsList = input.required<readonly PaymentFormField[]>();
  /** The editor carries the mark of the Faster Payments System. */
  readonly sbp = input(false);
  readonly isModalFooter = input(true);
  readonly darkmode = input(false);
  /** Shows the bank's terms for crediting funds that have this code. */
  readonly termsCode = input<string>();

  /** The customer left the editor as done. */
  readonly complete = output<void>();
  readonly clear = output<void>();

  protected readonly id = `payment-form-${++forms}-`;
  protected readonly shown = computed(() =>
    this.formFieldsList().filter((field) => !field.onlyModalForm && !field.isHidden()),
  );
  protected readonly terms = resource({
    params: () => this.termsCode(),
    loader: async ({ params: code }) => {
      const entries = await this.#cms.getCollection('TermsForCreditingFunds').catch(() => []);
      return entries.find((entry) => entry.code === code)?.description;
    },
  });
  /** Without a scanner no camera is offered. */
  protected readonly scanner = signal(true);
  protected readonly maskOf = maskOf;
  protected readonly optionsOf = optionsOf;

  constructor() {
    cardScanner.canScan().catch(() => this.scanner.set(false));
  }

  protected controlOf({ controlName }: PaymentFormField): FormControl | null {
    return (controlName && (this.formGroup().controls[controlName] as FormControl)) || null;
  }

  /** Whether the field is typed on in the column itself. */
  protected editable(field: PaymentFormField): boolean {
    return field.onlyMainForm() && !field.parts && !field.fakeDsbl();
  }

  /** Opens the editor where the customer would tap next anyway. */
  async edit(controlName: string): Promise<void> {
    const field = this.formFieldsList().find((one) => one.controlName === controlName);
    if (field && !overlayIsOpen()) await this.selectItem(field);
  }

  async selectItem(field: PaymentFormField): Promise<void> {
    const step = stepOf(field, this.formFieldsList());
    if (!step) return;
    const result = await this.#edit(step);
    if (result === ModalPaymentFormResult.COMPLETE) this.complete.emit();
    if (result === ModalPaymentFormResult.CLEAR) this.clear.emit();
  }

  readonly #edit = oneAtATime((firstStep: number) =>
    this.#modals.showModal<ModalPaymentFormResult>(ModalPaymentFormComponent, {
      formGroup: this.formGroup(),
      fieldsList: this.formFieldsList,
      firstStep,
      sbp: this.sbp(),
      isFooter: this.isModalFooter(),
      closeOnOverlayClick: false,
    }),
  );

  protected async openScanner(field: PaymentFormField): Promise<void> {
    // A scanner that the customer closes, or that fails, leaves the form as it is.
    const card = await cardScanner
      .canScan()
      .then((can) => (can ? cardScanner.scan() : undefined))
      .catch(() => undefined);
    if (card) this.#fillCardFormItem(field, card);
  }

  #fillCardFormItem(field: PaymentFormField, { cardNumber, expiryMonth, expiryYear }: ScannedCard): void {
    const newCard = { bin: '0', pay: '0', caption: '', description: cardNumber };
    this.controlOf(field)?.setValue(field.type === 'p2p' ? newCard : cardNumber);
    if (!expiryMonth || !expiryYear) return;
    const term = `${String(expiryMonth).padStart(2, '0')}/${String(expiryYear).slice(-2)}`;
    for (const other of this.formFieldsList()) {
      if (other.controlName === 'term') this.controlOf(other)?.setValue(term);
    }
  }
}
