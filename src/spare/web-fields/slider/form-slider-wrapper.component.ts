import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BaseFieldComponent } from '@app/dynamic-forms/engine/base-field.component';
import { DynamicFormSliderComponent } from './dynamic-form-slider.component';

@Component({
  selector: 'app-form-slider-wrapper',
  imports: [DynamicFormSliderComponent, ReactiveFormsModule],
  template: `<app-dynamic-form-slider [class]="visual().cssClass()" [config]="config()" [formControl]="control()" />`,
  host: { '[class]': 'visual().cssClass()' },
})
export class FormSliderWrapperComponent extends BaseFieldComponent {}
