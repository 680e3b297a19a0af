import { Component, computed, linkedSignal, signal } from '@angular/core';
import { fixedStart, type TextMask } from '@app/core/utils/masks';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { FieldNotesComponent } from './field-notes.component';
import { cleaned, maskOf, masked } from './field-text';
import { ModalFieldBase } from './modal-field-base';
import { EditorLineComponent } from './editor-line.component';

/** Text, numbers, passwords and longer texts. */
@Component({
  selector: 'app-modal-input',
  imports: [FieldNotesComponent, SvgIconComponent, EditorLineComponent],
  template: `
    @let field = this.field();
    <app-editor-line
      [label]="field.title()"
      [text]="value()"
      [disabled]="isDisabled()"
      [locked]="field.fakeDsbl()"
      [invalid]="invalid()"
      [describedBy]="notes.id"
      [mask]="mask()"
      [keypad]="field.decimalKeyboard ? 'decimal' : field.numberKeyboard ? 'digits' : 'text'"
      [hidden]="password()"
      [maxLength]="field.maxLength()"
      [multiline]="field.type === 'textarea'"
      (typed)="change($event)"
      (entered)="setFocus(true)"
      (left)="setFocus(false, $event)"
    >
      @if (field.dynamicPassword) {
        <button
          type="button"
          [attr.aria-label]="password() ? 'Показать' : 'Скрыть'"
          (click)="setShowPassword(!password())"
        >
          <app-svg-icon [icon]="password() ? 'eye_closed' : 'eye_opened'" />
        </button>
      }
    </app-editor-line>
    <app-field-notes #notes [tip]="field.tip()" [error]="field.error()" />
  `,
  styleUrl: './field.css',
  styles: `
    button {
      display: grid;
      flex: none;
      place-items: center;
      width: 44px;
      height: 44px;
      margin: -8px;
      border: 0;
      background: none;
      color: var(--app-green-text);
    }
  `,
})
export class ModalInputComponent extends ModalFieldBase<string> {
  protected readonly value = signal('');
  /** Whether the characters are hidden. */
  protected readonly password = linkedSignal(() => this.field().type === 'password');
  protected readonly mask = computed(() => maskOf(this.field()));

  override writeValue(value: unknown): void {
    super.writeValue(value);
    this.value.set(masked(String(value ?? ''), this.field()));
  }

  /** The mask begins to show as soon as the line is entered, and the caret stands behind it. */
  protected override focusIn(): void {
    const { mask, showMask }: Partial<TextMask> = this.mask() ?? {};
    if (showMask && mask && typeof mask !== 'function' && !this.value()) this.value.set(fixedStart(mask));
  }

  protected change(text: string): void {
    this.value.set(text);
    // The beginning of a mask, "+7 (", stands in the field by itself: it is no value, and nothing to be shown in red.
    const value = masked(text, this.field()) && cleaned(text, this.field());
    if (value || this.held()) this.send(value);
  }

  protected setShowPassword(hidden: boolean): void {
    this.password.set(hidden);
  }
}
