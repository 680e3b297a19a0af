import { Component, computed, effect, inject, input, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { type AbstractControl, FormControl, type FormGroup, type ValidationErrors } from '@angular/forms';
import { takeUntil } from 'rxjs';
import { DynamicFormService } from '@app/dynamic-forms/dynamic-form.service';
import { fieldConfig, type FieldConfig } from '@app/dynamic-forms/field-config.types';
import { ModalPaymentService } from '@app/dynamic-forms/modal-payment.service';
import { DynamicFormComponent } from '@app/dynamic-forms/shared/dynamic-form.component';
import { IndividualsApplicationType, provideDynamicForms } from '@app/dynamic-forms/shared/form-settings';
import { FormHelperBase } from '../../library/form-helper-base';
import { readDay, timeMask } from './day-and-time';

const defaultFormTitles = { dateTitle: 'Select date', timeTitle: 'Select time' };

const isDay = (text: unknown): boolean => !!readDay(text);
const isTime = (text: unknown): boolean => String(text ?? '').length === timeMask.length;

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
      (focusout)="leave($event)"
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
  protected dateTimeForm!: FormGroup<Record<'date' | 'time', FormControl>>;

  readonly #field = computed(() => this.config().field);
  readonly #control = computed(() => this.formGroup().controls[this.#field().name]);
  readonly #outer = inject(ModalPaymentService).currentField(this.formGroup, this.#field);
  /** The outer value that the two fields stand for. Any other one comes from outside, and replaces what they hold. */
  #shown: unknown;

  constructor() {
    super();
    effect(() => {
      const value = this.#outer.value();
      if (value !== this.#shown) untracked(() => this.#show(value));
    });
    effect(() => this.#followTouch());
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
    this.dateTimeForm = this.#dfs.generateFormGroup(this.dateTimeConfig) as typeof this.dateTimeForm;
    const { date, time } = this.dateTimeForm.controls;
    date.setValidators((half) => this.#check(half, isDay));
    time.setValidators((half) => this.#check(half, isTime));
    this.initFormAndConfig(this.dateTimeForm, this.dateTimeConfig, 'DateTime');
    this.formValueChanges()
      .pipe(takeUntil(this.destroy$))
      .subscribe(() => {
        // Each half is validated again, because its validity depends on the other.
        for (const half of [date, time]) half.updateValueAndValidity({ onlySelf: true });
        this.dateTimeForm.updateValueAndValidity({ emitEvent: false });
        this.#report();
      });
  }

  /** Moving from one half to the other doesn't count as leaving the field. */
  protected leave({ currentTarget, relatedTarget }: FocusEvent): void {
    if (!(currentTarget as Node).contains(relatedTarget as Node | null)) this.#control()?.markAsTouched();
  }

  #followTouch(): void {
    if (this.#outer.touched()) this.dateTimeForm.markAllAsTouched();
    else this.dateTimeForm.markAsUntouched();
  }

  #show(value: unknown): void {
    const [date, time = ''] = String(value ?? '').split(' ');
    this.#shown = value;
    this.dateTimeForm.reset({ date, time: time.slice(0, timeMask.length) });
    this.#followTouch();
  }

  #joined(): string {
    const { date, time } = this.dateTimeForm.controls;
    return isDay(date.value) && isTime(time.value) ? `${date.value} ${time.value}:00.000` : '';
  }

  /** The field's validators are meant for its whole value. While there is only half of one, the other half is wrong. */
  #check(half: AbstractControl, isWhole: (text: unknown) => boolean): ValidationErrors | null {
    const value = this.#joined();
    const isBegun = Object.values(this.dateTimeForm.controls).some((one) => one.value);
    if (isBegun && !value) return isWhole(half.value) ? null : { incomplete: true };
    return new FormControl(value, [...this.#field().validators]).errors;
  }

  /** Reports only what the customer entered: the two fields also emit values when they are filled in or validated. */
  #report(): void {
    if (this.dateTimeForm.pristine) return;
    this.#shown = this.#joined();
    this.#control()?.markAsDirty();
    this.#control()?.setValue(this.#shown);
  }
}
