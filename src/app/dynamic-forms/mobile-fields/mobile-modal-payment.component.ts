/*
 * Walks the customer through the editable fields of the open form, one editor at a time. The steps
 * come from the forms in ModalPaymentService, and a position in that list decides which editor the
 * outlet creates. Editors write to the form while they are used, so leaving the sheet has nothing
 * to save: it asks for a recalculation and dismisses the modal.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component, computed, inject, input, linkedSignal, type OnInit } from '@angular/core';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { keyboard } from '@app/platform/keyboard';
import type { FieldConfig, FieldGroup } from '../field-config.types';
import { ModalPaymentService } from '../modal-payment.service';
import { MODAL_COMPONENTS } from './modal-components';

/** The step editor: every field of the open form that can be edited, one at a time. */
@Component({
  selector: 'app-mobile-modal-payment',
  imports: [NgComponentOutlet],
  template: `
    <div class="beside" aria-hidden="true" (click)="submitModal()"></div>
    <section class="sheet">
      <header>
        <button type="button" [disabled]="isLocked()" (click)="reset()">Сбросить</button>
        <button type="button" class="apply" (click)="submitModal()">Применить</button>
      </header>
      <div class="body">
        @for (step of current(); track step.config.id) {
          <ng-container *ngComponentOutlet="step.editor; inputs: step.inputs" />
        }
      </div>
      <footer>
        <span class="count">{{ place() + 1 }} из {{ steps().length }}</span>
        <button type="button" [class.off]="!place()" (click)="setStep(place() - 1)">‹ Назад</button>
        <button type="button" [class.off]="place() + 1 >= steps().length" (click)="setStep(place() + 1)">
          Далее ›
        </button>
        <i class="progress" [style.--passed]="((place() + 1) / steps().length) * 100 + '%'"></i>
      </footer>
    </section>
  `,
  styleUrl: '../../documents/shared/payment-form/modal-payment-form.component.css',
  host: { '[style.--visible-top.px]': '0', '[style.--visible-height]': '"100dvh"' },
})
export class MobileModalPaymentComponent implements OnInit {
  /**
   * Compares configurations by identity, so an equal copy is not found. Visibility is not asked
   * here: a hidden field can pass and still be absent from the steps.
   */
  static hasStep(forms: readonly FieldGroup[], config: FieldConfig): boolean {
    return !!MODAL_COMPONENTS[config.component.type] && forms.some((group) => group.config.includes(config));
  }

  readonly #modals = inject(ModalController);
  readonly #mps = inject(ModalPaymentService);

  /** The field that was tapped. */
  readonly fieldConfig = input.required<FieldConfig>();

  /**
   * The outlet sets inputs by name, so the keys of `inputs` must be input names of the editors.
   */
  protected readonly steps = computed(() =>
    this.#mps.forms().flatMap(({ config: fields, formGroup, visible }) =>
      fields.flatMap((config) => {
        const editor = MODAL_COMPONENTS[config.component.type];
        if (!editor || !visible() || config.visual.hideBySetting()) return [];
        return [{ config, formGroup, editor, inputs: { config, formGroup } }];
      }),
    ),
  );
  /** A recalculation may leave fewer steps than there were. */
  protected readonly place = linkedSignal<number, number>({
    source: () => this.steps().length,
    // The first run looks up the tapped field and gives -1 if it is no step. Later runs keep the
    // position but pull it into range: at position 4 of 5 steps, a drop to 3 steps gives min(4, 2)
    // = 2.
    computation: (count, before) =>
      before
        ? Math.min(before.value, count - 1)
        : this.steps().findIndex(({ config }) => config === this.fieldConfig()),
  });
  /**
   * Holds one step or none. The template tracks it by id, so moving on builds a new editor even
   * when both steps use the same class.
   */
  protected readonly current = computed(() => this.steps().slice(this.place(), this.place() + 1));
  protected readonly isLocked = computed(() => !!this.current()[0]?.config.visual.visualDisabled());

  ngOnInit(): void {
    if (this.place() < 0) void this.#modals.dismiss();
  }

  protected setStep(target: number): void {
    // The buttons at either end are only styled as off and still call this, so the range is
    // checked here.
    if (target < 0 || target >= this.steps().length) return;
    this.place.set(target);
    this.#mps.reCalc$.next(!!this.steps()[target - 1]?.config.visual.interactive);
  }

  protected submitModal(): void {
    void keyboard.hide();
    this.#close();
  }

  protected reset(): void {
    const [step] = this.current();
    // Must come before the close: the subject calls its subscribers at once, and they should find
    // the value after the reset.
    step?.formGroup.controls[step.config.field.name].reset();
    this.#close();
  }

  #close(): void {
    this.#mps.reCalc$.next(true);
    void this.#modals.dismiss();
  }
}
