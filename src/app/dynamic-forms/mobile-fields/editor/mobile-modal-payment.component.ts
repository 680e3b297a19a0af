import { afterRenderEffect, Component, computed, effect, inject, input, linkedSignal } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import { somethingCame } from '@app/core/navigation/deaf-place';
import { StepSheet } from '@app/documents/shared/payment-form/step-sheet';
import { keyboard } from '@app/platform/keyboard';
import type { FieldConfig, FieldGroup } from '../../field-config.types';
import { ModalPaymentService } from '../../modal-payment.service';
import { MODAL_COMPONENTS } from './modal-components';
import { ModalFieldDirective } from './modal-field.directive';

interface Step {
  readonly config: FieldConfig;
  readonly formGroup: FormGroup;
}

/** The fields of an invisible group stay on the page, so they keep their steps, too. */
const stepsOf = (forms: readonly FieldGroup[]): Step[] =>
  forms.flatMap(({ config: fields, formGroup }) =>
    fields
      .filter(({ component, visual }) => MODAL_COMPONENTS[component.type] && !visual.hideBySetting())
      .map((config) => ({ config, formGroup })),
  );

/** The step editor: every field of the open form that can be edited, one at a time. */
@Component({
  selector: 'app-mobile-modal-payment',
  imports: [ModalFieldDirective],
  templateUrl: './mobile-modal-payment.component.html',
  styleUrls: [
    '../../../documents/shared/payment-form/modal-payment-form.component.css',
    './mobile-modal-payment.component.css',
  ],
})
export class MobileModalPaymentComponent extends StepSheet {
  static hasStep(forms: readonly FieldGroup[], tapped: FieldConfig): boolean {
    return stepsOf(forms).some(({ config }) => config === tapped);
  }

  readonly #mps = inject(ModalPaymentService);

  /** The field that was tapped. */
  readonly fieldConfig = input.required<FieldConfig>();

  protected readonly steps = computed(() => stepsOf(this.#mps.forms()));
  /** From 0. A recalculation may leave fewer steps than there were, or none. */
  protected readonly place = linkedSignal<number, number>({
    source: () => this.steps().length,
    computation: (count, before) =>
      before
        ? Math.min(before.value, count - 1)
        : this.steps().findIndex(({ config }) => config === this.fieldConfig()),
  });
  protected readonly isLast = computed(() => this.place() === this.steps().length - 1);
  readonly #inView = computed((): FieldConfig | undefined => this.steps()[this.place()]?.config);
  protected readonly isLocked = computed(() => !!this.#inView()?.visual.visualDisabled());

  constructor() {
    super();
    effect(() => {
      if (this.#inView()) somethingCame();
      else this.close();
    });
    afterRenderEffect(() => {
      if (this.#inView()) this.enterStep();
    });
  }

  setStep(target: number): void {
    if (target < 0 || target >= this.steps().length) return;
    this.place.set(target);
    this.#mps.reCalc$.next(!!this.steps()[target - 1]?.config.visual.interactive);
  }

  continue(): void {
    if (this.isLast()) this.submitModal();
    else this.setStep(this.place() + 1);
  }

  /** Closes the editor. What was entered is in the form already; only the recalculation is left to do. */
  submitModal(): void {
    if (this.closing()) return;
    void keyboard.hide();
    this.#mps.reCalc$.next(true);
    this.close();
  }

  reset(): void {
    const step = this.steps().at(this.place());
    if (!step || this.isLocked() || this.closing()) return;
    // First, since the keyboard ends its word as the line loses the focus.
    this.close();
    step.formGroup.controls[step.config.field.name]?.reset();
    this.#mps.reCalc$.next(true);
  }

  protected back(): void {
    this.close();
  }
}
