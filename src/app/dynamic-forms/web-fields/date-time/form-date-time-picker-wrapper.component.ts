import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-form-date-time-picker-wrapper', template: '' })
export class FormDateTimePickerWrapperComponent extends BaseFieldComponent {}
