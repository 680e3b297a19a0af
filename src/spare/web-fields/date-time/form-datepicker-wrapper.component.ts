import { Component, computed, signal } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { formatDateString } from '@app/core/utils/dates';
import { masks } from '@app/core/utils/masks';
import { BaseFieldComponent } from '@app/dynamic-forms/engine/base-field.component';
import type { FieldConfig } from '@app/dynamic-forms/field-config.types';
import { PeriodDatepickerComponent } from '../../kit/period-datepicker.component';
import { DynamicFormInputComponent } from '../input/dynamic-form-input.component';
import { dayText, readDay } from './day-and-time';

const dateMask = { TextMask: masks.date };

/** A day as "dd.mm.yyyy". A tap reaches the unseen calendar on top, the keyboard also the text input below it. */
@Component({
  selector: 'app-form-datepicker-wrapper',
  imports: [DynamicFormInputComponent, PeriodDatepickerComponent, ReactiveFormsModule],
  template: `
    <app-dynamic-form-input
      [config]="inputConfig()"
      [formControl]="control()"
      [invalid]="invalid()"
      (emitEvent)="emitEvent($event)"
    />
    <div class="layer" [inert]="locked()">
      <app-datepicker
        autosize
        [label]="component().title || 'Select date'"
        [value]="objValue()"
        [max]="maxDate()"
        [disabled]="locked()"
        (dateChange)="datePickersChanged($event)"
        (focusout)="control().markAsTouched()"
      />
      @if (clearable()) {
        <button type="button" aria-label="Очистить" (click)="write('')"></button>
      }
    </div>
  `,
  styles: `
    :host {
      position: relative;
      display: block;
    }
    .layer {
      position: absolute;
      inset: 0 0 auto;
      height: calc(19px + 40 * var(--app-letter-px));
      max-height: 100%;
    }
    .layer:has(app-datepicker:focus-within) {
      box-shadow: inset 0 -2px var(--app-green);
    }
    app-datepicker {
      opacity: 0;
    }
    /* Over the cross that the input draws. */
    button {
      position: absolute;
      inset: auto -10px 4px auto;
      width: var(--app-target);
      height: var(--app-target);
      background: none;
    }
  `,
})
export class FormDatepickerWrapperComponent extends BaseFieldComponent {
  protected readonly objValue = computed(() => readDay(this.value()));
  protected readonly clearable = computed(() => !!this.value() && !this.locked());

  protected readonly maxDate = computed(() => {
    const { maxDate } = this.visual();
    return typeof maxDate === 'string' ? readDay(formatDateString(maxDate)) : maxDate;
  });

  protected readonly inputConfig = computed((): FieldConfig => ({
    ...this.config(),
    mask: dateMask,
    filter: {},
    visual: this.getVisual(),
  }));

  protected datePickersChanged(day: Date | null): void {
    this.write(day ? dayText(day) : '');
  }

  private getVisual(): FieldConfig['visual'] {
    return { ...this.visual(), close: signal(false), icon: this.clearable() ? 'cross' : this.visual().icon };
  }
}
