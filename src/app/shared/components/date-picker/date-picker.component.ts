import { Component, computed, inject, input, linkedSignal, resource, signal } from '@angular/core';
import { IonModalToken } from '@ionic/angular/common';
import { IonPicker } from '@ionic/angular/ion-picker';
import { IonPickerColumn } from '@ionic/angular/ion-picker-column';
import { IonPickerColumnOption } from '@ionic/angular/ion-picker-column-option';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { formatLongDate, monthNames, revertFormatDateDMY, twoDigits } from '@app/core/utils/dates';
import { screenReader } from '@app/platform/screen-reader';
import { ModalComponent } from '../modal/modal.component';

type DayPart = 'day' | 'month' | 'year';
type TimePart = 'hour' | 'minute';

const iso = ({ year, month, day }: Record<DayPart, number>): string =>
  [year, twoDigits(month), twoDigits(day)].join('-');

const read = (date: string): Record<DayPart, number> => {
  const [year = NaN, month = NaN, day = NaN] = date.split('-').map(Number);
  return { year, month, day };
};

const daysIn = (year: number, month: number): number => new Date(year, month, 0).getDate();

const range = (from: number, to: number): number[] => Array.from({ length: to - from + 1 }, (_, index) => from + index);

/**
 * Window that asks for a day, a time or both, by wheels. Its value and its answer are written "2027-03-05", "14:30:00" or
 * "2027-03-05 14:30:00".
 */
@Component({
  selector: 'app-date-picker',
  imports: [IonPicker, IonPickerColumn, IonPickerColumnOption, ModalComponent],
  template: `
    <app-modal noHeightAdjust [disabledClasses]="['ion-picker']" (close)="close()">
      @if (heading()) {
        <h2 class="app-unseen">{{ heading() }}</h2>
      }
      <div class="ends">
        <button type="button" (click)="close()">Отмена</button>
        <button type="button" class="go" (click)="pick()">{{ buttonText() }}</button>
      </div>
      <p class="app-unseen" role="status">{{ corrected() }}</p>
      <ion-picker [class.many]="asksFor() === 'dayAndTime'">
        @for (wheel of wheels(); track wheel.part) {
          <div class="wheel">
            <!-- A tap would give it the focus, and what has that can't be hidden -->
            <ion-picker-column
              aria-hidden="true"
              tabindex="-1"
              [value]="wheel.value"
              (mousedown)="$event.preventDefault()"
              (ionChange)="turn(wheel.part, $event.detail.value)"
            >
              @for (option of wheel.options; track option) {
                <ion-picker-column-option [value]="option">
                  <span>{{ textOf(wheel.part, option) }}</span>
                </ion-picker-column-option>
              }
            </ion-picker-column>
            <!--
              In place of the wheel for screen readers, which can't turn it, and for keys. A finger goes through, unless
              a reader is on: it may open the list by a tap on its middle.
            -->
            <select
              #list
              [class.read-aloud]="isReadAloud.value()"
              [attr.aria-label]="wheel.label"
              (change)="turn(wheel.part, list.value)"
            >
              @for (option of wheel.options; track option) {
                <option [value]="option" [selected]="option === wheel.value">
                  {{ textOf(wheel.part, option, true) }}
                </option>
              }
            </select>
          </div>
        }
      </ion-picker>
    </app-modal>
  `,
  styles: `
    .ends {
      display: flex;
      justify-content: space-between;
      padding: 0 8px;
    }
    button {
      min-height: var(--app-target);
      padding: 0 8px;
      border: 0;
      background: none;
      color: var(--app-green-text);
      font: var(--app-type-body);
    }
    .go {
      font-weight: 600;
    }
    ion-picker {
      width: auto;
      margin: 8px 16px 16px;
    }
    /* the rows of Ionic's wheels are 34 px high, whatever the phone's text size */
    span {
      display: block;
      font-size: calc(1em / var(--app-letters));
      line-height: calc(34px / var(--app-letters));
    }
    .wheel {
      position: relative;
      text-align: center;
    }
    .wheel:first-child {
      text-align: start;
    }
    .wheel:last-child {
      text-align: end;
    }
    ion-picker-column {
      text-align: inherit;
    }
    /* Five wheels fit on a small phone, too. */
    .many .wheel {
      margin-inline: -8px;
    }
    .many ion-picker-column {
      font-size: 20px;
    }
    /* over the row that counts */
    select {
      --app-focus: var(--app-focus-inset);
      position: absolute;
      inset: calc(50% - 17px) 0 auto;
      width: 100%;
      height: 34px;
      border: 0;
      background: none;
      color: transparent;
      font: var(--app-type-body);
      appearance: none;
      pointer-events: none;
    }
    .read-aloud {
      inset: 0;
      height: 100%;
      pointer-events: auto;
    }
  `,
})
export class DatePickerComponent {
  readonly #modalController = inject(ModalController);

  /** Defaults to now. */
  readonly value = input<string | null>();
  readonly asksFor = input<'day' | 'time' | 'dayAndTime'>('day');
  /** The first and last day. Dates of birth are asked for, too. */
  readonly min = input('1900-01-01');
  readonly max = input(`${new Date().getFullYear() + 5}-12-31`);
  readonly buttonText = input('Применить');
  /** For screen readers, where the page's title doesn't tell which day is asked for. */
  readonly heading = input('');

  readonly #date = linkedSignal(() => {
    const [date] = /\d{4}-\d\d-\d\d/.exec(this.value() ?? '') ?? [revertFormatDateDMY(new Date(), '-')];
    return this.#within(date);
  });
  readonly #time = linkedSignal<Record<TimePart, number>>(() => {
    const [time] = /\d\d:\d\d/.exec(this.value() ?? '') ?? [new Date().toTimeString()];
    return { hour: Number(time.slice(0, 2)), minute: Number(time.slice(3, 5)) };
  });

  protected readonly isReadAloud = resource({ loader: () => screenReader.isOn() });

  /** The day, where more than the wheel just turned had to change: there is no 31 February. */
  protected readonly corrected = signal('');

  protected readonly wheels = computed(() => [
    ...(this.asksFor() === 'time' ? [] : this.#dayWheels()),
    ...(this.asksFor() === 'day' ? [] : this.#timeWheels()),
  ]);
  readonly #dayWheels = computed(() => {
    const { year, month, day } = read(this.#date());
    const [min, max] = [read(this.min()), read(this.max())];
    const inYear = range(year === min.year ? min.month : 1, year === max.year ? max.month : 12);
    const from = year === min.year && month === min.month ? min.day : 1;
    const to = year === max.year && month === max.month ? max.day : daysIn(year, month);
    return [
      { part: 'day', label: 'День', value: day, options: range(from, to) },
      { part: 'month', label: 'Месяц', value: month, options: inYear },
      { part: 'year', label: 'Год', value: year, options: range(min.year, max.year) },
    ] as const;
  });
  readonly #timeWheels = computed(
    () =>
      [
        { part: 'hour', label: 'Часы', value: this.#time().hour, options: range(0, 23) },
        { part: 'minute', label: 'Минуты', value: this.#time().minute, options: range(0, 59) },
      ] as const,
  );

  constructor() {
    // Ionic dims nothing behind a second window, and the wheels would stand white on a white editor.
    const overlay = inject<HTMLElement>(IonModalToken, { optional: true });
    overlay?.style.setProperty('--backdrop-opacity', 'var(--ion-backdrop-opacity)');
  }

  protected textOf(part: DayPart | TimePart, option: number, inFull = this.asksFor() === 'day'): string {
    if (part === 'month') return monthNames[option - 1]?.slice(0, inFull ? undefined : 3) ?? '';
    return part === 'hour' || part === 'minute' ? twoDigits(option) : String(option);
  }

  protected turn(part: DayPart | TimePart, value: unknown): void {
    if (part === 'hour' || part === 'minute') {
      this.#time.update((time) => ({ ...time, [part]: Number(value) }));
      return;
    }
    const date = { ...read(this.#date()), [part]: Number(value) };
    const day = this.#within(iso({ ...date, day: Math.min(date.day, daysIn(date.year, date.month)) }));
    this.#date.set(day);
    this.corrected.set(day === iso(date) ? '' : formatLongDate(day));
  }

  protected pick(): void {
    const { hour, minute } = this.#time();
    const [day, time] = [this.#date(), `${twoDigits(hour)}:${twoDigits(minute)}:00`];
    void this.#modalController.dismiss({ day, time, dayAndTime: `${day} ${time}` }[this.asksFor()]);
  }

  protected close(): void {
    void this.#modalController.dismiss();
  }

  #within(date: string): string {
    if (date < this.min()) return this.min();
    return date > this.max() ? this.max() : date;
  }
}
