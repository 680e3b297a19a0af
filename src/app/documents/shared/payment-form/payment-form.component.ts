import { Component, input, output } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import type { PaymentFormField } from '@app/documents/payment-form.types';

/** The fields of a payment, in a column. A tap on one opens the step editor there. */
@Component({ selector: 'app-payment-form', template: '' })
export class PaymentFormComponent {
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
}
