/*
 * Joins the text area to a field of the dynamic form: config, control and invalid state go down,
 * and the area's events go up through `emitEvent`.
 */
import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BaseFieldComponent } from '@app/dynamic-forms/engine/base-field.component';
import { FormTextareaComponent } from './form-textarea.component';

@Component({
  selector: 'app-form-textarea-wrapper',
  imports: [FormTextareaComponent, ReactiveFormsModule],
  template: `<app-form-textarea
    [config]="config()"
    [formControl]="control()"
    [invalid]="invalid()"
    (emitEvent)="emitEvent($event)"
  />`,
})
export class FormTextareaWrapperComponent extends BaseFieldComponent {}
