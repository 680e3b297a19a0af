import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BaseFieldComponent } from '@app/dynamic-forms/engine/base-field.component';
import { DynamicFormSwiftsearchComponent } from './dynamic-form-swiftsearch.component';

@Component({
  selector: 'app-form-swiftsearch-wrapper',
  imports: [DynamicFormSwiftsearchComponent, ReactiveFormsModule],
  template: `<app-dynamic-form-swiftsearch [config]="config()" [formControl]="control()" [invalid]="invalid()" />`,
})
export class FormSwiftsearchWrapperComponent extends BaseFieldComponent {}
