import { Component, forwardRef, inject, input, signal } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { formatDateString, revertFormatDateDMY } from '@app/core/utils/dates';
import { ModalsService } from '@app/core/alerts/modals.service';
import { DatePickerComponent } from '@app/shared/components/date-picker/date-picker.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { ValueAccessor } from '@app/shared/components/value-accessor';

let count = 0;

/** A day from today on, "YYYY-MM-DD". */
@Component({
  selector: 'app-date-field',
  imports: [SvgIconComponent],
  template: `
    <div class="field labelled raised">
      <span class="label" [id]="id">{{ label() }}</span>
      <button
        class="value"
        type="button"
        aria-haspopup="dialog"
        [attr.aria-labelledby]="id + ' ' + id + '-value'"
        (click)="open()"
      >
        <span [id]="id + '-value'">{{ shown(value()) }}</span>
      </button>
      <app-svg-icon class="arrow" icon="calendar" />
    </div>
  `,
  styleUrls: [
    '../../shared/components/form-input/field.css',
    '../../shared/components/form-select/form-select.component.css',
  ],
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DateFieldComponent), multi: true }],
})
export class DateFieldComponent extends ValueAccessor<string> {
  readonly #modals = inject(ModalsService);

  readonly label = input.required<string>();

  protected readonly id = `date-field-${++count}`;
  protected readonly value = signal('');
  protected readonly shown = formatDateString;

  writeValue(value: unknown): void {
    this.value.set(String(value ?? ''));
  }

  protected async open(): Promise<void> {
    const props = { value: this.value(), min: revertFormatDateDMY(new Date(), '-'), buttonText: 'Готово' };
    const picked = await this.#modals.showModal<string>(DatePickerComponent, props);
    if (!picked) return;
    this.value.set(picked);
    this.reportTouch();
    this.reportChange(picked);
  }
}
