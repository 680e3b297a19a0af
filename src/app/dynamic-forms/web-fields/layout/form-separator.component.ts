import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-form-separator', template: '' })
export class FormSeparatorComponent extends BaseFieldComponent {}
