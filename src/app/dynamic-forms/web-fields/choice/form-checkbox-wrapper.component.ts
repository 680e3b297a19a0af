import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-form-checkbox-wrapper', template: '' })
export class FormCheckboxWrapperComponent extends BaseFieldComponent {}
