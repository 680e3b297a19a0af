import type { AbstractControl } from '@angular/forms';
import { isPresent } from '@app/core/utils/values';

/**
 * What an answer has put into a form. It is taken out again as soon as the answer doesn't hold any more; what the
 * customer typed over it stays.
 */
export class FilledIn {
  readonly #values = new Map<AbstractControl, unknown>();

  /** Puts a value from an answer into the control; an empty one leaves the control alone. */
  put(control: AbstractControl, value: unknown): void {
    if (!isPresent(value)) return;
    this.#values.set(control, value);
    control.setValue(value);
  }

  /** Whether an answer that still holds has filled in the control. */
  has(control: AbstractControl): boolean {
    return this.#values.has(control);
  }

  takeOut(): void {
    const values = [...this.#values];
    this.#values.clear();
    for (const [control, value] of values) if (control.value === value) control.setValue(null);
  }
}
