/*
 * Gives this kind a field component with an empty template, adding nothing to the base.
 */
import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-form-biksearch-wrapper', template: '' })
export class FormBiksearchWrapperComponent extends BaseFieldComponent {}
