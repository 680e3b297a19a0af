import { computed, Directive, inject, input } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import type { FieldConfig } from '../field-config.types';
import { ModalPaymentService } from '../modal-payment.service';

/** Base of the fields. A field shows what its control holds, from the first moment, and nothing else. */
@Directive()
export abstract class BaseFieldComponent {
  protected readonly mps = inject(ModalPaymentService);

  readonly config = input.required<FieldConfig>();
  readonly formGroup = input.required<FormGroup>();

  readonly #state = this.mps.currentField(this.formGroup, () => this.config().field);
  protected readonly value = this.#state.value;
  protected readonly invalid = computed(() => this.#state.touched() && !this.#state.valid());
  protected readonly title = computed(() => {
    const { component, visual } = this.config();
    return `${component.title}${visual.mandatory() ? '*' : ''}`;
  });
  protected readonly locked = computed(() => this.config().visual.visualDisabled());

  protected write(value: unknown): void {
    const control = this.formGroup().controls[this.config().field.name];
    control?.setValue(value);
    control?.markAsTouched();
  }
}
