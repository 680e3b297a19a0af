import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BaseFieldComponent } from '@app/dynamic-forms/engine/base-field.component';
import { DynamicFormInputComponent } from './dynamic-form-input.component';

@Component({
  selector: 'app-form-input-wrapper',
  imports: [DynamicFormInputComponent, ReactiveFormsModule],
  template: `
    <app-dynamic-form-input
      [config]="config()"
      [formControl]="control()"
      [invalid]="invalid()"
      (emitEvent)="emitEvent($event)"
    />
  `,
})
export class FormInputWrapperComponent extends BaseFieldComponent {}
