import { inject, Injectable } from '@angular/core';
import { ModalsService } from '@app/core/alerts/modals.service';
import { newestDay } from '@app/core/utils/dates';
import { DatePickerComponent } from '@app/shared/components/date-picker/date-picker.component';
import { OperationsDateselectComponent, type ChosenPeriod } from './operations-dateselect.component';
import { countDates, periodLabels, type DateRange } from './periods';

export interface Period {
  code: ChosenPeriod;
  dates: DateRange;
  /** "За месяц", "01.03.27 – 15.03.27" */
  label: string;
}

/** Asks the customer for a period. */
@Injectable({ providedIn: 'root' })
export class PeriodChoiceService {
  readonly #modals = inject(ModalsService);

  /** Undefined when the customer cancels. If he picks the days himself, the pickers start at `shown`. */
  async ask(shown: DateRange): Promise<Period | undefined> {
    const code = await this.#modals.showModal<ChosenPeriod>(OperationsDateselectComponent);
    if (!code) return undefined;
    if (code !== 'dates') return { code, dates: countDates(code), label: periodLabels[code] ?? '' };

    const max = newestDay();
    const from = await this.#pick({ heading: 'Начало периода', value: shown[0], max, buttonText: 'Дальше' });
    const last = { heading: 'Конец периода', value: shown[1], min: from, max, buttonText: 'Применить' };
    const to = from && (await this.#pick(last));
    return from && to ? { code, dates: [from, to], label: `${short(from)} – ${short(to)}` } : undefined;
  }

  #pick(props: {
    heading: string;
    value: string;
    min?: string;
    max: string;
    buttonText: string;
  }): Promise<string | undefined> {
    return this.#modals.showModal<string>(DatePickerComponent, props);
  }
}

/** "2027-03-05" as "05.03.27". */
const short = (date: string): string => date.slice(2).split('-').reverse().join('.');
