import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BaseFieldComponent } from '@app/dynamic-forms/engine/base-field.component';
import { FormTimepickerComponent } from './form-timepicker.component';

@Component({
  selector: 'app-form-timepicker-wrapper',
  imports: [FormTimepickerComponent, ReactiveFormsModule],
  template: `<app-form-timepicker
    [config]="config()"
    [formControl]="control()"
    [invalid]="invalid()"
    (emitEvent)="emitEvent($event)"
  />`,
})
export class FormTimepickerWrapperComponent extends BaseFieldComponent {}
