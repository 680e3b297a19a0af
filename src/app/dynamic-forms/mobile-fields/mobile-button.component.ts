import { Component, input, output } from '@angular/core';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { BaseFieldComponent } from '../engine/base-field.component';

@Component({
  selector: 'app-mobile-button',
  imports: [ButtonComponent],
  template: `<app-button (buttonClicked)="buttonClicked.emit()">{{ text() ?? component().title }}</app-button>`,
})
export class MobileButtonComponent extends BaseFieldComponent {
  readonly text = input<string>();
  readonly buttonClicked = output<void>();
}
