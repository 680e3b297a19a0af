import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BaseFieldComponent } from '@app/dynamic-forms/engine/base-field.component';
import { DynamicFormBiksearchComponent } from './dynamic-form-biksearch.component';

@Component({
  selector: 'app-form-biksearch-wrapper',
  imports: [DynamicFormBiksearchComponent, ReactiveFormsModule],
  template: `<app-dynamic-form-biksearch [config]="config()" [formControl]="control()" [invalid]="invalid()" />`,
})
export class FormBiksearchWrapperComponent extends BaseFieldComponent {}
