/*
 * An empty-template field component that takes all its behaviour from the base class.
 */
import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-form-swiftsearch-wrapper', template: '' })
export class FormSwiftsearchWrapperComponent extends BaseFieldComponent {}
