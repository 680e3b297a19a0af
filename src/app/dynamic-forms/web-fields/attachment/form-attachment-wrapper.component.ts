/*
 * Gives the attachment kind a field component that draws nothing of its own.
 */
import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-form-attachment-wrapper', template: '' })
export class FormAttachmentWrapperComponent extends BaseFieldComponent {}
