import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-form-autocomplete-wrapper', template: '' })
export class FormAutocompleteWrapperComponent extends BaseFieldComponent {}
