import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BaseFieldComponent } from '@app/dynamic-forms/engine/base-field.component';
import { FormRadioGroupComponent } from './form-radio-group.component';

@Component({
  selector: 'app-form-radio-group-wrapper',
  imports: [FormRadioGroupComponent, ReactiveFormsModule],
  template: `<app-form-radio-group [config]="config()" [formControl]="control()" />`,
})
export class FormRadioGroupWrapperComponent extends BaseFieldComponent {}
