import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BaseFieldComponent } from '@app/dynamic-forms/engine/base-field.component';
import { DynamicFormSelectComponent } from './dynamic-form-select.component';

@Component({
  selector: 'app-form-select-wrapper',
  imports: [DynamicFormSelectComponent, ReactiveFormsModule],
  template: `<app-dynamic-form-select [config]="config()" [formControl]="control()" [invalid]="invalid()" />`,
})
export class FormSelectWrapperComponent extends BaseFieldComponent {}
