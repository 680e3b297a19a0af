import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-form-checkbox-select-wrapper', template: '' })
export class FormCheckboxSelectWrapperComponent extends BaseFieldComponent {}
