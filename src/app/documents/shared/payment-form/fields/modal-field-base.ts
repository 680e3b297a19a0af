import { DestroyRef, Directive, afterNextRender, inject, input, signal, viewChild } from '@angular/core';
import { isBehindWindow } from '@app/core/navigation/overlays';
import type { PaymentFormField } from '@app/documents/payment-form.types';
import { BoundControl } from '../bound-control';
import { EditorLineComponent } from './editor-line.component';

/** Until the keyboard is up, the window that opens may still take the focus away. */
const keyboardOpensMs = 500;
/** If no keyboard has appeared by then, it was up already, or there is none. */
const keyboardTimeoutMs = 2000;

/** Base of the controls with which the step editor edits a field. */
@Directive()
export abstract class ModalFieldBase<T> extends BoundControl<T> {
  readonly #destroyed = inject(DestroyRef);

  readonly field = input.required<PaymentFormField>();

  readonly focused = signal(false);
  readonly isDisabled = this.disabledByForm;
  /** False while the editor opens: a lost focus is then restored. */
  canFocusout = true;

  /** The control's input line. */
  protected readonly line = viewChild(EditorLineComponent);

  constructor() {
    super();
    // Focuses at once, so that the keyboard stays up from step to step, and again once the window shows. By then a key
    // may have led on to a button.
    afterNextRender(() => {
      this.focus(true);
      this.#after(100, () => document.activeElement instanceof HTMLButtonElement || this.focus());
    });
    this.#destroyed.onDestroy(() => this.#leave());
  }

  focus(opening = false): void {
    const input = this.inputRef;
    if (!input || input.disabled || isBehindWindow(input)) return;
    if (opening) this.#holdFocus();
    input.focus({ preventScroll: true });
  }

  setFocus(on: boolean, event?: FocusEvent): void {
    // A window that opens takes the focus to itself. To a button only a key brings it.
    const isTaken = !on && event && !(event.relatedTarget instanceof HTMLButtonElement);
    if (isTaken && !this.canFocusout) {
      this.focus();
      return;
    }
    this.focused.set(on);
    if (on) this.focusIn();
    else this.#leave();
  }

  /** Longer texts wait for a tap: the keyboard would hide what is written there. */
  protected get inputRef(): HTMLInputElement | undefined {
    const element = this.line()?.element();
    return element instanceof HTMLInputElement ? element : undefined;
  }

  /** For controls that do something when they are entered. */
  protected focusIn(): void {}

  /** What is being typed isn't wrong yet: it is judged when the field is left. */
  #leave(): void {
    if (this.control.dirty) this.control.markAsTouched();
  }

  #holdFocus(): void {
    const release = (): boolean => (this.canFocusout = true);
    const shown = (): void => this.#after(keyboardOpensMs, release);
    this.canFocusout = false;
    window.addEventListener('keyboardWillShow', shown, { once: true });
    this.#destroyed.onDestroy(() => window.removeEventListener('keyboardWillShow', shown));
    this.#after(keyboardTimeoutMs, release);
  }

  #after(ms: number, action: () => void): void {
    const timer = setTimeout(action, ms);
    this.#destroyed.onDestroy(() => clearTimeout(timer));
  }
}
