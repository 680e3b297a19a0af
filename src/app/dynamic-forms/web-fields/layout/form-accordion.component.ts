import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-form-accordion', template: '' })
export class FormAccordionComponent extends BaseFieldComponent {}
