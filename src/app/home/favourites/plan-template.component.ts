import {
  afterRenderEffect,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  type OnInit,
  viewChild,
} from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { isSilent } from '@app/core/api/silent-errors';
import { controlSignals } from '@app/core/forms/control-signals';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { revertFormatDateDMY } from '@app/core/utils/dates';
import { failureText } from '@app/core/utils/errors';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import { TemplatesService } from '@app/documents/templates.service';
import type { PlanTemplate, PlanTemplateRequest, TemplateCreatedState } from '@app/documents/templates.types';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { FormCheckboxComponent } from '@app/shared/components/form-checkbox/form-checkbox.component';
import { FormSelectComponent, type SelectOption } from '@app/shared/components/form-select/form-select.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { DateFieldComponent } from './date-field.component';
import { hasPayment } from './first-payment';

const numbered = (captions: readonly string[], first = 1): SelectOption[] =>
  captions.map((caption, index) => ({ caption, value: String(first + index) }));

const triggerTypes: readonly SelectOption[] = [
  { caption: 'Однократно', value: 'onetime' },
  { caption: 'Ежедневно', value: 'day' },
  { caption: 'Еженедельно', value: 'week' },
  { caption: 'Ежемесячно', value: 'month' },
  { caption: 'Ежеквартально', value: 'quarter' },
];
const weekdays = numbered(['Понедельник', 'Вторник', 'Среда', 'Четверг', 'Пятница', 'Суббота', 'Воскресенье']);
const quarterMonths = numbered([
  'январь, апрель, июль, октябрь',
  'февраль, май, август, ноябрь',
  'март, июнь, сентябрь, декабрь',
]);
const hours = numbered(
  Array.from({ length: 24 }, (_, hour) => `${hour}:00`),
  0,
);
const days = numbered(Array.from({ length: 31 }, (_, day) => String(day + 1)));

/** The value of an old plan if the list still offers it, else an empty text. */
const offered = (options: readonly SelectOption[], value: unknown): string =>
  options.some((option) => option.value === String(value)) ? String(value) : '';

/** How often, on which day, at which hour and until when a favourite pays itself. */
@Component({
  selector: 'app-plan-template',
  imports: [ButtonBlockComponent, DateFieldComponent, FormCheckboxComponent, FormSelectComponent, ReactiveFormsModule],
  templateUrl: './plan-template.component.html',
  styleUrl: './plan-template.component.css',
})
export class PlanTemplateComponent implements OnInit {
  readonly #alerts = inject(AlertsService);
  readonly #flow = new DocumentFlow();
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(TemplatesService);

  readonly templateId = input.required<string>();
  readonly resumeMode = input(false);
  readonly data = input<PlanTemplate>();
  readonly redirect = input<string>();

  protected readonly lists = { triggerTypes, weekdays, quarterMonths, hours, days };
  readonly #today = revertFormatDateDMY(new Date(), '-');
  protected readonly regularPaymentForm = new FormGroup({
    periodicity: new FormControl('month', { nonNullable: true }),
    repeatTime: new FormControl('', { nonNullable: true }),
    onetime: new FormControl(this.#today, { nonNullable: true }),
    repeatIndefinitely: new FormControl(false, { nonNullable: true }),
    repeatTo: new FormControl(this.#today, { nonNullable: true }),
    month: new FormControl('', { nonNullable: true }),
    week: new FormControl('', { nonNullable: true }),
    quarter: new FormControl('', { nonNullable: true }),
  });
  readonly #form = controlSignals(this.regularPaymentForm);
  protected readonly value = computed(() => {
    this.#form.value();
    return this.regularPaymentForm.getRawValue();
  });
  protected readonly firstPaymentDateError = computed(
    () => !this.value().repeatIndefinitely && !hasPayment(this.value()),
  );
  protected readonly complete = computed(() => {
    const { periodicity, repeatTime, week, month, quarter } = this.value();
    const needed = { week: [week], month: [month], quarter: [month, quarter] }[periodicity] ?? [];
    return !!repeatTime && needed.every(Boolean) && !this.firstPaymentDateError();
  });

  protected readonly endDateError = viewChild<ElementRef<HTMLElement>>('endDateError');

  /** The answer to an order was lost: nobody knows whether the plan is saved. */
  readonly mayBeSaved = this.#flow.mayBeDone;

  constructor() {
    // On a small phone the reason why the plan can't be saved would stand below the fold.
    afterRenderEffect(() => this.endDateError()?.nativeElement.scrollIntoView({ block: 'nearest' }));
  }

  ngOnInit(): void {
    const data = this.data();
    if (data) this.setPlanTemplateData(data);
  }

  setPlanTemplateData({ triggerType, hour, day, month, endDate }: PlanTemplate): void {
    this.regularPaymentForm.patchValue({
      periodicity: offered(triggerTypes, triggerType) || 'month',
      repeatTime: offered(hours, hour),
      month: offered(days, day),
      week: offered(weekdays, day),
      quarter: offered(quarterMonths, month),
      ...(endDate ? { onetime: endDate, repeatTo: endDate } : { repeatIndefinitely: true }),
    });
  }

  protected async createRegularPayment(): Promise<void> {
    if (!this.complete()) return;
    try {
      await this.#here(this.#service.savePlanTemplate(this.#request(), this.#flow));
    } catch (error) {
      if (isSilent(error)) return;
      return this.#alerts.showAlert({ header: 'Ошибка', message: failureText(error), buttons: [okCyrillicSmall] });
    }
    await this.#saved();
  }

  #request(): PlanTemplateRequest {
    const { periodicity, repeatTime, onetime, repeatIndefinitely, repeatTo, month, week, quarter } = this.value();
    const endDate = periodicity === 'onetime' ? onetime : repeatIndefinitely ? undefined : repeatTo;
    return {
      templateId: this.templateId(),
      triggerType: periodicity,
      hour: repeatTime,
      ...(endDate && { endDate }),
      ...((periodicity === 'month' || periodicity === 'quarter') && { day: month }),
      ...(periodicity === 'quarter' && { month: quarter }),
      ...(periodicity === 'week' && { day: week }),
    };
  }

  /** The bank may accept a plan and find no day for it: the template's status shows that. */
  async #saved(): Promise<void> {
    const template = this.#service.templates$.value?.find(({ id }) => id === this.templateId());
    if (template?.status === 'new') {
      const message = 'Шаблон с указанной периодичностью и датой окончания не может быть запланирован';
      return this.#alerts.showAlert({ header: 'Ошибка', message, buttons: [okCyrillicSmall] });
    }
    if (this.resumeMode()) {
      void this.#loader.showToast('Регулярный шаблон успешно возобновлён!', 3000, 'success', 'Закрыть');
    }
    if (!this.redirect()) return void this.#navigation.back();
    const { nearestExecutionDate } = template ?? {};
    const state: TemplateCreatedState = { planMode: true, nearestExecutionDate, continue: this.redirect() };
    await this.#navigation.forward('favourites/created', state);
  }
}
