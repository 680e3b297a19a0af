import { Component, inject } from '@angular/core';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { ModalComponent } from '@app/shared/components/modal/modal.component';
import type { OperationsPeriod } from './periods';

/** "dates": the customer wants to pick both days himself. */
export type ChosenPeriod = OperationsPeriod | 'dates';

const periods: readonly { code: ChosenPeriod; caption: string }[] = [
  { code: 'week', caption: 'Неделя' },
  { code: 'month', caption: 'Месяц' },
  { code: '3months', caption: 'За 3 месяца' },
  { code: 'year', caption: 'Год' },
  { code: 'dates', caption: 'Выбрать период' },
];

/** Window that asks for a period and answers with a `ChosenPeriod`. */
@Component({
  selector: 'app-operations-dateselect',
  imports: [ModalComponent],
  template: `
    <app-modal noHeightAdjust (close)="close()">
      @for (period of periods; track period.code) {
        <button type="button" (click)="selectPeriod(period.code)">{{ period.caption }}</button>
      }
    </app-modal>
  `,
  styleUrl: './sheet-menu.css',
})
export class OperationsDateselectComponent {
  readonly #modalController = inject(ModalController);

  protected readonly periods = periods;

  protected selectPeriod(code: ChosenPeriod): void {
    void this.#modalController.dismiss(code);
  }

  protected close(): void {
    void this.#modalController.dismiss();
  }
}
