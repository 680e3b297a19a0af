import { Component } from '@angular/core';
import { BaseFieldComponent } from '../../engine/base-field.component';

@Component({ selector: 'app-info-message', template: '' })
export class InfoMessageComponent extends BaseFieldComponent {}
