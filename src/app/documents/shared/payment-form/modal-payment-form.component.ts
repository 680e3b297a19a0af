import { Component, type Signal, afterRenderEffect, computed, effect, input, linkedSignal } from '@angular/core';
import { type FormControl, type FormGroup, ReactiveFormsModule } from '@angular/forms';
import { somethingCame } from '@app/core/navigation/deaf-place';
import { ModalPaymentFormResult, type PaymentFormField } from '@app/documents/payment-form.types';
import { FormCheckboxComponent } from '@app/shared/components/form-checkbox/form-checkbox.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { FieldNotesComponent } from './fields/field-notes.component';
import { ModalAmountComponent } from './fields/modal-amount.component';
import { ModalAutocompleteComponent } from './fields/modal-autocomplete.component';
import { ModalInputComponent } from './fields/modal-input.component';
import { ModalInvertListComponent } from './fields/modal-invert-list.component';
import { ModalListComponent } from './fields/modal-list.component';
import { ModalMultipickComponent } from './fields/modal-multipick.component';
import { ModalP2pComponent } from './fields/modal-p2p.component';
import { ModalSelectComponent } from './fields/modal-select.component';
import { StepSheet } from './step-sheet';
import { getFilteredFields } from './steps';

type Direction = 'back' | 'forward';

/** The step editor: one field at a time, over the screen whose form it edits. */
@Component({
  selector: 'app-modal-payment-form',
  imports: [
    ReactiveFormsModule,
    FieldNotesComponent,
    FormCheckboxComponent,
    ModalAmountComponent,
    ModalAutocompleteComponent,
    ModalInputComponent,
    ModalInvertListComponent,
    ModalListComponent,
    ModalMultipickComponent,
    ModalP2pComponent,
    ModalSelectComponent,
    SvgIconComponent,
  ],
  templateUrl: './modal-payment-form.component.html',
  styleUrl: './modal-payment-form.component.css',
})
export class ModalPaymentFormComponent extends StepSheet<ModalPaymentFormResult> {
  readonly formGroup = input.required<FormGroup>();
  /** All fields of the screen, as they are at any moment. */
  readonly fieldsList = input.required<Signal<readonly PaymentFormField[]>>();
  readonly firstStep = input(1);
  readonly sbp = input(false);
  readonly isFooter = input(true);
  readonly closeOnOverlayClick = input(true);

  protected readonly fields = computed(() => getFilteredFields(this.fieldsList()()));
  /** Counts from 1. Follows its field when the screen shows or hides one before it: the customer may be typing there. */
  readonly step = linkedSignal<readonly PaymentFormField[], number>({
    source: this.fields,
    computation: (fields, before) => {
      const place = fields.findIndex((field) => field === before?.source[before.value - 1]);
      return place < 0 ? (before?.value ?? this.firstStep()) : place + 1;
    },
  });
  /** As a list of one, so that each step gets a control of its own, also when the next field is of the same type. */
  protected readonly current = computed(() => this.fields().slice(this.step() - 1, this.step()));
  readonly #inView = computed(() => this.current().at(0));
  protected readonly canStepBack = computed(() => this.step() > 1);
  protected readonly canStepForward = computed(() => this.step() < this.fields().length);
  protected readonly percentagePassing = computed(() => `${(this.step() / this.fields().length) * 100}%`);

  constructor() {
    super();
    // The second of two taps on an option must not choose one in the list of the next step.
    effect(() => {
      this.#inView();
      somethingCame();
    });
    afterRenderEffect(() => {
      const field = this.#inView();
      // A line that an answer of the bank has just filled in and locked loses the focus.
      field?.fakeDsbl();
      if (field) this.enterStep();
    });
  }

  controlOf({ controlName }: PaymentFormField): FormControl | undefined {
    return this.formGroup().controls[controlName!] as FormControl | undefined;
  }

  overlayClick(): void {
    if (this.closeOnOverlayClick()) this.close(ModalPaymentFormResult.CLOSE);
  }

  /** The nearest step in that direction that can be filled in. */
  returnAvailableStep(from: number, direction: Direction): number | undefined {
    // The screen may have taken away more than one field at the end.
    for (let step = Math.min(from, this.fields().length + 1); ;) {
      step += direction === 'forward' ? 1 : -1;
      const field = this.fields()[step - 1];
      if (!field) return undefined;
      if (!field.fakeDsbl() && !this.controlOf(field)?.disabled) return step;
    }
  }

  takeStep(direction: Direction): void {
    this.step.update((step) => this.returnAvailableStep(step, direction) ?? step);
  }

  continue(): void {
    this.#leave();
    const next = this.returnAvailableStep(this.step(), 'forward');
    if (next) this.step.set(next);
    else this.complete();
  }

  complete(): void {
    this.#leave();
    this.close(ModalPaymentFormResult.COMPLETE);
  }

  /** Who taps a button that goes on is done with the field, also when he typed nothing. */
  #leave(): void {
    const [field] = this.current();
    if (field) this.controlOf(field)?.markAsTouched();
  }

  /** Empties the field in view, and only that one. */
  clear(): void {
    const [field] = this.current();
    const control = field && this.controlOf(field);
    if (this.closing() || control?.disabled) return;
    control?.markAsTouched();
    // First, since the keyboard ends its word as the line loses the focus.
    this.close(ModalPaymentFormResult.CLEAR);
    // Null; or the empty value with which a control begins that is never null.
    if (!field?.fakeDsbl()) control?.setValue(control.defaultValue);
  }

  protected back(): void {
    this.clear();
  }
}
