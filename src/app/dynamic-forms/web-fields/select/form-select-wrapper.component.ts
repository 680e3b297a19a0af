import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-form-select-wrapper', template: '' })
export class FormSelectWrapperComponent extends BaseFieldComponent {}
