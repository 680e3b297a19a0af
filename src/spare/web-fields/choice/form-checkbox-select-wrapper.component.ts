import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BaseFieldComponent } from '@app/dynamic-forms/engine/base-field.component';
import { DynamicFormCheckboxSelectComponent } from './dynamic-form-checkbox-select.component';

@Component({
  selector: 'app-form-checkbox-select-wrapper',
  imports: [DynamicFormCheckboxSelectComponent, ReactiveFormsModule],
  template: `<app-dynamic-form-checkbox-select
    [class]="visual().cssClass()"
    [config]="config()"
    [formControl]="control()"
  />`,
  host: { '[class]': 'visual().cssClass()' },
})
export class FormCheckboxSelectWrapperComponent extends BaseFieldComponent {}
