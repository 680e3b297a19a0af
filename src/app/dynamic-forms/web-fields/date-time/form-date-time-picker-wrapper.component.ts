import { Component, computed, effect, inject, input, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { FormGroup } from '@angular/forms';
import { takeUntil } from 'rxjs';
import { FormHelperBase } from '@app/core/utils/form-helper-base';
import { DynamicFormService } from '../../dynamic-form.service';
import { fieldConfig, type FieldConfig } from '../../field-config.types';
import { ModalPaymentService } from '../../modal-payment.service';
import { DynamicFormComponent } from '../../shared/dynamic-form.component';
import { IndividualsApplicationType, provideDynamicForms } from '../../shared/form-settings';
import { readDay, timeMask } from './day-and-time';

const defaultFormTitles = { dateTitle: 'Select date', timeTitle: 'Select time' };

/** A date field and a time field that make one value, "25.12.2024 14:30:00.000". Half of it is no value. */
@Component({
  selector: 'app-form-date-time-picker-wrapper',
  imports: [DynamicFormComponent],
  template: `
    <p [id]="config().id">{{ config().component.title }}</p>
    <app-dynamic-form
      role="group"
      [attr.aria-labelledby]="config().id"
      [class.sended]="sended()"
      [documentItem]="dateTimeConfig"
      [formGroup]="dateTimeForm"
    />
  `,
  styles: `
    p {
      margin: 0 0 var(--app-space-2);
      font: var(--app-type-tab);
    }
    /* Its cells bring the margin that this field's cell has already. */
    app-dynamic-form {
      margin-bottom: calc(-1 * var(--app-space-4));
    }
  `,
  viewProviders: [provideDynamicForms({ type: IndividualsApplicationType }, {})],
})
export class FormDateTimePickerWrapperComponent extends FormHelperBase {
  readonly #dfs = inject(DynamicFormService);

  readonly config = input.required<FieldConfig>();
  readonly formGroup = input.required<FormGroup>();

  protected readonly sended = toSignal(this.fhelper.valueAndValidity$);
  protected dateTimeConfig: readonly FieldConfig[] = [];
  protected dateTimeForm!: FormGroup;

  readonly #field = computed(() => this.config().field);
  readonly #outer = inject(ModalPaymentService).currentField(this.formGroup, this.#field);
  /** The outer value that the two fields stand for. Any other one comes from outside, and replaces what they hold. */
  #shown: unknown;

  constructor() {
    super();
    effect(() => {
      const value = this.#outer.value();
      if (value !== this.#shown) untracked(() => this.#show(value));
    });
    effect(() => {
      const locked = this.config().visual.visualDisabled() || this.#outer.disabled();
      for (const { visual } of this.dateTimeConfig) visual.visualDisabled.set(locked);
    });
  }

  override ngOnInit(): void {
    const { validators } = this.#field();
    this.dateTimeConfig = [
      fieldConfig({
        name: 'date',
        validators,
        component: { type: 'datepicker', title: defaultFormTitles.dateTitle, placeholder: 'Enter data' },
        visual: { cssClass: 'half-inline', icon: 'calendar' },
      }),
      fieldConfig({
        name: 'time',
        validators,
        component: { type: 'timePicker', title: defaultFormTitles.timeTitle, placeholder: 'Enter data' },
        visual: { cssClass: 'half-inline', icon: 'places_wait' },
        mask: { TextMask: timeMask },
      }),
    ];
    this.dateTimeForm = this.#dfs.generateFormGroup(this.dateTimeConfig, { validators: [...validators] });
    this.initFormAndConfig(this.dateTimeForm, this.dateTimeConfig, 'DateTime');
    this.formValueChanges()
      .pipe(takeUntil(this.destroy$))
      .subscribe(({ date, time }) => this.#join(date, String(time ?? '')));
  }

  #show(value: unknown): void {
    const [date, time = ''] = String(value ?? '').split(' ');
    this.#shown = value;
    this.dateTimeForm.reset({ date, time: time.slice(0, timeMask.length) });
  }

  /** Only what the customer entered: the fields also tell of their values when they are filled in or checked. */
  #join(date: unknown, time: string): void {
    if (this.dateTimeForm.pristine) return;
    const control = this.formGroup().controls[this.#field().name];
    this.#shown = readDay(date) && time.length === timeMask.length ? `${date} ${time}:00.000` : '';
    control.markAsDirty();
    control.setValue(this.#shown);
    control.markAsTouched();
  }
}
