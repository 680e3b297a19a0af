import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-form-input-wrapper', template: '' })
export class FormInputWrapperComponent extends BaseFieldComponent {}
