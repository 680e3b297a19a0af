import { Component, DestroyRef, type Signal, computed, inject, input, model, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type FormControl, type FormGroup, ReactiveFormsModule } from '@angular/forms';
import { IonModalToken } from '@ionic/angular/common';
import { filter } from 'rxjs';
import { ModalPaymentFormResult, type PaymentFormField } from '@app/documents/payment-form.types';
import { onBackButton } from '@app/platform/back-button';
import { LoaderControlService } from '@app/shared/components/loader/loader-control.service';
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
import { getFilteredFields } from './steps';

type Direction = 'back' | 'forward';

/** Ionic's own handler, which would close the window without a word, stands at 100. */
const aboveIonic = 101;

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
  host: {
    // Ionic takes the focus from a line when something beside it is tapped.
    'no-blur': '',
    // The keyboard goes down together with the sheet, and a second tap does nothing.
    '[attr.inert]': 'closing() ? "" : null',
    '[class.above-keyboard]': 'visible().height < whole - 100',
    '[style.--visible-top.px]': 'visible().top',
    '[style.--visible-height.px]': 'visible().height',
    '(mousedown)': 'keepFocus($event)',
    '(keydown.enter)': 'keyPress($event)',
  },
})
export class ModalPaymentFormComponent {
  readonly #modal = inject<HTMLIonModalElement>(IonModalToken);

  readonly formGroup = input.required<FormGroup>();
  /** All fields of the screen, as they are at any moment. */
  readonly fieldsList = input.required<Signal<readonly PaymentFormField[]>>();
  /** Counts from 1. */
  readonly step = model(1);
  readonly sbp = input(false);
  readonly isFooter = input(true);
  readonly closeOnOverlayClick = input(true);

  protected readonly fields = computed(() => getFilteredFields(this.fieldsList()()));
  /** As a list of one, so that each step gets a control of its own, also when the next field is of the same type. */
  protected readonly current = computed(() => this.fields().slice(this.step() - 1, this.step()));
  protected readonly canStepBack = computed(() => this.step() > 1);
  protected readonly canStepForward = computed(() => this.step() < this.fields().length);
  protected readonly percentagePassing = computed(() => `${(this.step() / this.fields().length) * 100}%`);

  protected readonly whole = window.innerHeight;
  /** The part of the window that the keyboard leaves free. */
  protected readonly visible = signal({ top: 0, height: this.whole });

  /** The window takes a moment to go: a key pressed then must not empty what was just filled in. */
  protected readonly closing = signal(false);
  /** No alert of the screen stands over the editor. */
  readonly #isInFront = (): boolean => !document.querySelector('ion-alert:not(.overlay-hidden)');

  constructor() {
    const destroyed = inject(DestroyRef);
    destroyed.onDestroy(onBackButton(aboveIonic, (next) => (this.#isInFront() ? this.clear() : next())));
    inject(LoaderControlService)
      .iosSwipeBack$.pipe(takeUntilDestroyed(), filter(this.#isInFront))
      .subscribe(() => this.clear());
    this.#modal.style.setProperty('--backdrop-opacity', 'var(--ion-backdrop-opacity)');
    this.#watchKeyboard(destroyed);
  }

  controlOf({ controlName }: PaymentFormField): FormControl | undefined {
    return this.formGroup().controls[controlName!] as FormControl | undefined;
  }

  close(result: ModalPaymentFormResult): void {
    this.closing.set(true);
    void this.#modal.dismiss(result);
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
    const next = this.returnAvailableStep(this.step(), 'forward');
    if (next) this.step.set(next);
    else this.complete();
  }

  complete(): void {
    this.close(ModalPaymentFormResult.COMPLETE);
  }

  /** Empties the field in view, and only that one. */
  clear(): void {
    const [field] = this.current();
    const control = field && this.controlOf(field);
    if (this.closing() || control?.disabled) return;
    control?.markAsTouched();
    control?.setValue(null);
    this.close(ModalPaymentFormResult.CLEAR);
  }

  /** Enter goes on, also from a text of several lines. On a button it presses the button. */
  protected keyPress(event: Event): void {
    if ((event as KeyboardEvent).isComposing || event.target instanceof HTMLButtonElement) return;
    event.preventDefault();
    this.continue();
  }

  /** A tap beside the line leaves the focus where it is: the keyboard stays, and nothing moves under the thumb. */
  protected keepFocus(event: Event): void {
    if (!(event.target instanceof Element && event.target.closest('input, textarea, label'))) event.preventDefault();
  }

  #watchKeyboard(destroyed: DestroyRef): void {
    const viewport = window.visualViewport;
    if (!viewport) return;
    const fit = (): void => this.visible.set({ top: viewport.offsetTop, height: viewport.height });
    fit();
    for (const event of ['resize', 'scroll']) {
      viewport.addEventListener(event, fit);
      destroyed.onDestroy(() => viewport.removeEventListener(event, fit));
    }
  }
}
