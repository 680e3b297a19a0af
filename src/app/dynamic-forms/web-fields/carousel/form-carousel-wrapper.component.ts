/*
 * Provides a field component under its own selector, with nothing to draw itself.
 */
import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-form-carousel-wrapper', template: '' })
export class FormCarouselWrapperComponent extends BaseFieldComponent {}
