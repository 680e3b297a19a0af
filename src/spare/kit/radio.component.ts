import { Component, input, output } from '@angular/core';
import { TranslatePipe } from './translate';

/** A radio button with its label or content beside it. */
@Component({
  selector: 'app-radio',
  imports: [TranslatePipe],
  template: `
    <label [class.disabled]="disabled()">
      <input
        #button
        type="radio"
        [name]="name() || value()"
        [value]="value()"
        [checked]="chosen()"
        [disabled]="disabled()"
        (change)="changed.emit(button.checked)"
      />
      <span class="box circle dot"></span>
      <span class="text">{{ label() | translate }}<ng-content /></span>
    </label>
  `,
  styleUrls: ['../../app/shared/components/form-checkbox/form-checkbox.component.css', './choice.css'],
})
export class RadioComponent {
  readonly value = input('');
  /** Buttons of one name exclude each other, wherever they stand on the page. */
  readonly name = input<string>();
  readonly chosen = input<boolean | undefined>(false);
  readonly disabled = input(false);
  readonly label = input<string>();

  readonly changed = output<boolean>();
}
