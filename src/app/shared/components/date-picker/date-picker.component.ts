import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonPicker } from '@ionic/angular/ion-picker';
import { IonPickerColumn } from '@ionic/angular/ion-picker-column';
import { IonPickerColumnOption } from '@ionic/angular/ion-picker-column-option';
import { ModalController } from '@ionic/angular/modal-controller';
import { monthNames } from '@app/core/utils/dates';
import { ModalComponent } from '../modal/modal.component';

type Part = 'day' | 'month' | 'year';

const iso = ({ year, month, day }: Record<Part, number>): string =>
  [year, String(month).padStart(2, '0'), String(day).padStart(2, '0')].join('-');

const read = (date: string): Record<Part, number> => {
  const [year, month, day] = date.split('-').map(Number);
  return { year, month, day };
};

const daysIn = (year: number, month: number): number => new Date(year, month, 0).getDate();

const range = (from: number, to: number): number[] => Array.from({ length: to - from + 1 }, (_, index) => from + index);

/** Window that asks for a day, by wheels, and answers with it. All days are written "YYYY-MM-DD". */
@Component({
  selector: 'app-date-picker',
  imports: [IonPicker, IonPickerColumn, IonPickerColumnOption, ModalComponent],
  template: `
    <app-modal noHeightAdjust [disabledClasses]="['ion-picker']" (close)="close()">
      <div class="ends">
        <button type="button" (click)="close()">Отмена</button>
        <button type="button" class="go" (click)="pick()">{{ buttonText() }}</button>
      </div>
      <ion-picker>
        @for (wheel of wheels(); track wheel.part) {
          <ion-picker-column
            [attr.aria-label]="wheel.label"
            [value]="wheel.value"
            (ionChange)="turn(wheel.part, $event.detail.value)"
          >
            @for (option of wheel.options; track option) {
              <ion-picker-column-option [value]="option">
                {{ wheel.part === 'month' ? months[option - 1] : option }}
              </ion-picker-column-option>
            }
          </ion-picker-column>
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
  `,
})
export class DatePickerComponent {
  readonly #modals = inject(ModalController);

  readonly value = input.required<string>();
  /** A hundred years before the last one when nothing else is said. */
  readonly min = input<string>();
  readonly max = input.required<string>();
  readonly buttonText = input('Применить');

  protected readonly months = monthNames;
  readonly #min = computed(() => this.min() ?? `${read(this.max()).year - 100}-01-01`);
  readonly #date = linkedSignal(() => this.#within(this.value()));

  protected readonly wheels = computed(() => {
    const { year, month, day } = read(this.#date());
    const [min, max] = [read(this.#min()), read(this.max())];
    const inYear = range(year === min.year ? min.month : 1, year === max.year ? max.month : 12);
    const from = year === min.year && month === min.month ? min.day : 1;
    const to = year === max.year && month === max.month ? max.day : daysIn(year, month);
    return [
      { part: 'day', label: 'День', value: day, options: range(from, to) },
      { part: 'month', label: 'Месяц', value: month, options: inYear },
      { part: 'year', label: 'Год', value: year, options: range(min.year, max.year) },
    ] as const;
  });

  protected turn(part: Part, value: unknown): void {
    const date = { ...read(this.#date()), [part]: Number(value) };
    this.#date.set(this.#within(iso({ ...date, day: Math.min(date.day, daysIn(date.year, date.month)) })));
  }

  protected pick(): void {
    void this.#modals.dismiss(this.#date());
  }

  protected close(): void {
    void this.#modals.dismiss();
  }

  #within(date: string): string {
    if (date < this.#min()) return this.#min();
    return date > this.max() ? this.max() : date;
  }
}
