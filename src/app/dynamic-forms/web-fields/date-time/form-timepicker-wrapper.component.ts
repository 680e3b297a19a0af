import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-form-timepicker-wrapper', template: '' })
export class FormTimepickerWrapperComponent extends BaseFieldComponent {}
