import { Component, computed, linkedSignal } from '@angular/core';
import { conformToMask, type MaskPosition, stripMask } from '@app/core/utils/masks';
import { removeSpaces } from '@app/core/utils/text';
import { EditorLineComponent } from '@app/documents/shared/payment-form/fields/editor-line.component';
import { FieldNotesComponent } from '@app/documents/shared/payment-form/fields/field-notes.component';
import type { Keypad } from '@app/shared/components/text-line/text-line.component';
import { BaseFieldComponent } from '../../engine/base-field.component';
import { maskedText, textOf } from '../shown-values';

const needsNoLetter = (place: MaskPosition): boolean =>
  typeof place === 'string' || /^(\\d|\[(\\d|[\d-])+\])$/.test(place.source);

/** A text, free or in a mask. The form holds it without what the mask adds. */
@Component({
  selector: 'app-mobile-modal-input',
  imports: [EditorLineComponent, FieldNotesComponent],
  template: `
    <app-editor-line
      [label]="title()"
      [text]="text()"
      [locked]="locked()"
      [multiline]="locked()"
      [invalid]="invalid()"
      [mask]="mask()"
      [keypad]="keypad()"
      [describedBy]="notes.id"
      (typed)="type($event)"
      (left)="leave()"
    />
    <app-field-notes #notes [tip]="component().tooltip" />
  `,
  styleUrl: './modal-field.css',
})
export class MobileModalInputComponent extends BaseFieldComponent {
  protected readonly mask = computed(() => {
    const { TextMask: mask } = this.config().mask;
    // Without "+7 (" in front, the first 7 of a number would be taken for its code.
    return mask && { mask, guide: false, showMask: true };
  });
  protected readonly keypad = computed((): Keypad => {
    const { TextMask: mask, type } = this.config().mask;
    if (type === 'amount') return 'decimal';
    return typeof mask === 'function' || mask?.every(needsNoLetter) ? 'digits' : 'text';
  });
  /** The text in the input. It stays as typed for as long as it stands for the control's value. */
  protected readonly text = linkedSignal<unknown, string>({
    source: () => textOf(this.value()),
    computation: (held, typed) =>
      typed && this.#cleaned(typed.value) === held ? typed.value : maskedText(held, this.mask()?.mask),
  });

  /** Half a phone number isn't wrong yet: the field counts as touched when it is left. */
  protected type(text: string): void {
    if (this.locked()) return;
    this.text.set(text);
    const value = this.#cleaned(text);
    if (value === textOf(this.value())) return;
    this.control().markAsDirty();
    this.control().setValue(value);
  }

  protected leave(): void {
    if (this.control().dirty) this.control().markAsTouched();
  }

  #cleaned(text: string): string {
    const { TextMask: mask, stripMask: strips, type, decimalSymbol } = this.config().mask;
    // The beginning of a mask, "+7 (", is no value.
    if (typeof mask === 'object' && !conformToMask(text, mask)) return '';
    let typed = text;
    if (mask && strips) typed = typeof mask === 'object' ? stripMask(text, mask, decimalSymbol) : removeSpaces(text);
    // "1500," is a sum without kopecks.
    return type === 'amount' ? removeSpaces(typed).replace(',', '.').replace(/\.$/, '') : typed;
  }
}
