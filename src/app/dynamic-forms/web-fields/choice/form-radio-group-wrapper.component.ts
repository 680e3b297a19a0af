import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-form-radio-group-wrapper', template: '' })
export class FormRadioGroupWrapperComponent extends BaseFieldComponent {}
