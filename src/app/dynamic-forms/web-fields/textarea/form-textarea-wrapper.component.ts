import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-form-textarea-wrapper', template: '' })
export class FormTextareaWrapperComponent extends BaseFieldComponent {}
