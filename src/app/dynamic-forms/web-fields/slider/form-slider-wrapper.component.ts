import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-form-slider-wrapper', template: '' })
export class FormSliderWrapperComponent extends BaseFieldComponent {}
