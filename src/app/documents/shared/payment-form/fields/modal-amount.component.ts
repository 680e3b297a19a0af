import { Component, computed, signal } from '@angular/core';
import { conformToMask, masks } from '@app/core/utils/masks';
import { readDecimal } from '@app/core/utils/money';
import { FieldNotesComponent } from './field-notes.component';
import { ModalFieldBase } from './modal-field-base';
import { EditorLineComponent } from './editor-line.component';

/** An amount: what the line shows is what the form holds, "1234.56". */
@Component({
  selector: 'app-modal-amount',
  imports: [FieldNotesComponent, EditorLineComponent],
  template: `
    @let field = this.field();
    <app-editor-line
      class="sum"
      keypad="decimal"
      [label]="field.title()"
      [text]="value()"
      [disabled]="isDisabled()"
      [locked]="field.fakeDsbl()"
      [invalid]="invalid()"
      [describedBy]="notes.id"
      [mask]="mask()"
      (typed)="change($event)"
      (entered)="setFocus(true)"
      (left)="setFocus(false, $event)"
    />
    <!-- The tip names the limits, so it turns red with the amount. -->
    <app-field-notes #notes [tip]="field.tip()" [error]="field.error()" [tipIsError]="invalid()" />
    @if (field.isCommission) {
      <app-field-notes tip="Размер комиссии будет уточнён после ввода реквизитов платежа" />
    }
  `,
  styleUrl: './field.css',
})
export class ModalAmountComponent extends ModalFieldBase<string> {
  protected readonly value = signal('');
  protected readonly mask = computed(() => ({
    mask: this.field().textMask() === masks.rate ? masks.rate : masks.amountWithoutSpaces,
  }));

  override writeValue(value: unknown): void {
    super.writeValue(value);
    // Behind "0,00" nothing can be typed.
    const isEmpty = !value || readDecimal(value) === 0;
    this.value.set(isEmpty ? '' : conformToMask(String(value), masks.amountWithoutSpaces));
  }

  protected change(text: string): void {
    this.value.set(text);
    // A point with no decimals behind it yet is not sent.
    this.send(text.replace(/\.$/, ''));
  }
}
