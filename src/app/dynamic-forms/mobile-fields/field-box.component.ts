import { Component, input } from '@angular/core';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

/** The value of a field, to read and to tap: the step editor changes it. */
@Component({
  selector: 'app-field-box',
  imports: [SvgIconComponent],
  template: `
    <div class="field labelled" [class.raised]="text()" [class.invalid]="invalid()" [class.fixed]="locked()">
      <button type="button" class="open" [attr.aria-label]="text() ? title() + ': ' + text() : title()">
        <span class="label">{{ title() }}</span>
        @if (text()) {
          <span class="value">{{ text() }}</span>
        }
      </button>
      @if (invalid()) {
        <span class="icon mark" role="img" aria-label="Ошибка"><app-svg-icon icon="error" /></span>
      } @else if (icon() && !locked()) {
        <span class="icon"><app-svg-icon [icon]="icon()!" /></span>
      }
    </div>
  `,
  styles: `
    .invalid::before {
      height: 2px;
    }
  `,
  styleUrls: [
    '../../shared/components/form-input/field.css',
    '../../documents/shared/payment-form/payment-form-row.component.css',
  ],
})
export class FieldBoxComponent {
  readonly title = input.required<string>();
  readonly text = input.required<string>();
  readonly invalid = input(false);
  readonly locked = input(false);
  readonly icon = input<string>();
}
