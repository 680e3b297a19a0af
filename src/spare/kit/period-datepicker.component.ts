import { booleanAttribute, Component, input, linkedSignal, output } from '@angular/core';
import { readStamp, revertFormatDateDMY } from '@app/core/utils/dates';
import { TranslatePipe } from './translate';

type Day = Date | null | undefined;

const fieldText = (day: Day): string => (day && !isNaN(day.getTime()) ? revertFormatDateDMY(day, '-') : '');

/** The browser's own date field with its calendar, for days of the local time. */
@Component({
  selector: 'app-datepicker',
  imports: [TranslatePipe],
  template: `
    <input
      #field
      type="date"
      [attr.aria-label]="label() | translate"
      [min]="fieldText(min()) || '1000-01-01'"
      [max]="fieldText(max()) || '9999-12-31'"
      [value]="text()"
      [disabled]="disabled()"
      (click)="typing = false; field.showPicker?.()"
      (keydown)="typing = $event.key !== ' '"
      (change)="typing || datePickersChanged(field)"
      (keydown.enter)="datePickersChanged(field)"
      (blur)="datePickersChanged(field)"
    />
  `,
  styles: `
    :host {
      display: inline-block;
    }
    :host(.autosize),
    :host(.autosize) input {
      display: block;
      width: 100%;
      height: 100%;
    }
    input {
      min-height: var(--app-target);
      padding: 0;
      border: 0;
      border-bottom: 1px solid #c4cec7;
      background: none;
      color: var(--app-ink);
      font: var(--app-type-body);
    }
    input:disabled {
      color: var(--app-ink-3);
    }
  `,
  host: { '[class.autosize]': 'autosize()' },
})
export class PeriodDatepickerComponent {
  readonly value = input<Day>();
  readonly min = input<Day>();
  readonly max = input<Day>();
  readonly disabled = input(false);
  readonly autosize = input(false, { transform: booleanAttribute });
  /** Its name for screen readers. */
  readonly label = input('Select date');

  /** Null: the field was emptied, or holds no day that may be picked. */
  readonly dateChange = output<Date | null>();

  protected readonly fieldText = fieldText;
  protected readonly text = linkedSignal(() => fieldText(this.value()));
  /** The browser reports a date at every digit: typing 2027 passes through the years 2, 20 and 202. */
  protected typing = false;

  protected datePickersChanged({ value, validity }: HTMLInputElement): void {
    this.typing = false;
    if (value === this.text()) return;
    this.text.set(value);
    this.dateChange.emit((validity.valid && readStamp(value)) || null);
  }
}
