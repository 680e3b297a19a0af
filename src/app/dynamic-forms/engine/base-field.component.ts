import { computed, Directive, inject, input } from '@angular/core';
import type { FormControl, FormGroup } from '@angular/forms';
import type { Subject } from 'rxjs';
import type { FieldConfig, FormEvent } from '../field-config.types';
import { ModalPaymentService } from '../modal-payment.service';

/** Base of whatever a field host creates. A field shows what its control holds, from the first moment, and nothing else. */
@Directive()
export abstract class BaseFieldComponent {
  protected readonly mps = inject(ModalPaymentService);

  readonly config = input.required<FieldConfig>();
  readonly formGroup = input.required<FormGroup>();
  /** Shared by the fields of one form. */
  readonly eventSubject = input<Subject<FormEvent>>();

  protected readonly field = computed(() => this.config().field);
  protected readonly component = computed(() => this.config().component);
  protected readonly visual = computed(() => this.config().visual);
  /** The field's control; a button has none. */
  protected readonly control = computed(() => this.formGroup().controls[this.field().name] as FormControl);

  readonly #state = this.mps.currentField(this.formGroup, this.field);
  protected readonly value = this.#state.value;
  protected readonly invalid = computed(() => this.#state.touched() && !this.#state.valid());
  protected readonly locked = computed(() => this.visual().visualDisabled() || this.#state.disabled());
  protected readonly title = computed(() => this.marked(this.component().title));
  /** Ends the name of a field of which only the colour tells that it is wrong. */
  protected readonly spokenError = computed(() => (this.invalid() ? ', ошибка' : ''));

  emitEvent(event: FormEvent): void {
    this.eventSubject()?.next(event);
  }

  /** With the star of a mandatory field. */
  protected marked(caption?: string | null): string {
    return `${caption ?? ''}${this.visual().mandatory() ? '*' : ''}`;
  }

  /** Writes what the customer entered into the control, unless the field is locked. */
  protected write(value: unknown): void {
    if (this.locked()) return;
    this.control().markAsDirty();
    this.control().setValue(value);
    this.control().markAsTouched();
  }
}
