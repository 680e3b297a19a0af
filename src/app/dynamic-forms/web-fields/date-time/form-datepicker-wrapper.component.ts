import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-form-datepicker-wrapper', template: '' })
export class FormDatepickerWrapperComponent extends BaseFieldComponent {}
