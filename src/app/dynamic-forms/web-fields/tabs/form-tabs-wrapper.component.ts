import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-form-tabs-wrapper', template: '' })
export class FormTabsWrapperComponent extends BaseFieldComponent {}
