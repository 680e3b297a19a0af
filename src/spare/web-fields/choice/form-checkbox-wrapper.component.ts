import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BaseFieldComponent } from '@app/dynamic-forms/engine/base-field.component';
import { DynamicFormCheckboxComponent } from './dynamic-form-checkbox.component';

@Component({
  selector: 'app-form-checkbox-wrapper',
  imports: [DynamicFormCheckboxComponent, ReactiveFormsModule],
  template: `<app-dynamic-form-checkbox [class]="visual().cssClass()" [config]="config()" [formControl]="control()" />`,
  host: { '[class]': 'visual().cssClass()' },
})
export class FormCheckboxWrapperComponent extends BaseFieldComponent {}
