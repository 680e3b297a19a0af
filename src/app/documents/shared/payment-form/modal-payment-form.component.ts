import { Component, type Signal, input } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import type { PaymentFormField } from '@app/documents/payment-form.types';

/** The step editor: one field at a time, over the screen whose form it edits. */
@Component({ selector: 'app-modal-payment-form', template: '' })
export class ModalPaymentFormComponent {
  readonly formGroup = input.required<FormGroup>();
  /** All fields of the screen, as they are at any moment. */
  readonly fieldsList = input.required<Signal<readonly PaymentFormField[]>>();
  readonly step = input(1);
  readonly sbp = input(false);
  readonly isFooter = input(true);
  readonly closeOnOverlayClick = input(true);
}
