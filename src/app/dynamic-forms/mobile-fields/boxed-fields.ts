import { booleanAttribute, Component, computed, input } from '@angular/core';
import { conformToMask } from '@app/core/utils/masks';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { BaseFieldComponent } from '../engine/base-field.component';
import type { SelectItem } from '../field-config.types';
import { shownDayAndTime, shownTime } from './shown-values';

/** The value of a field, to read and to tap: the step editor changes it. */
@Component({
  selector: 'app-field-box',
  imports: [SvgIconComponent],
  template: `
    <div class="field labelled" [class.raised]="text()" [class.invalid]="invalid()" [class.fixed]="locked()">
      <button type="button" class="open" [attr.aria-label]="title() + ': ' + text()">
        <span class="label">{{ title() }}</span>
        @if (text()) {
          <span class="value">{{ text() }}</span>
        }
      </button>
      @if (invalid()) {
        <span class="icon mark"><app-svg-icon icon="error" /></span>
      } @else if (choice() && !locked()) {
        <span class="icon"><app-svg-icon icon="select" /></span>
      }
    </div>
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
  readonly choice = input(false, { transform: booleanAttribute });
}

const textOf = (value: unknown): string => String(value ?? '');

@Component({
  selector: 'app-mobile-input',
  imports: [FieldBoxComponent],
  template: `<app-field-box [title]="title()" [text]="text()" [invalid]="invalid()" [locked]="locked()" />`,
})
export class MobileInputComponent extends BaseFieldComponent {
  protected readonly text = computed(() => {
    const [text, { TextMask }] = [textOf(this.value()), this.config().mask];
    return text && TextMask ? conformToMask(text, TextMask) : text;
  });
}

@Component({
  selector: 'app-mobile-datepicker',
  imports: [FieldBoxComponent],
  template: `<app-field-box [title]="title()" [text]="text()" [invalid]="invalid()" [locked]="locked()" />`,
})
export class MobileDatepickerComponent extends BaseFieldComponent {
  protected readonly text = computed(() => textOf(this.value()));
}

@Component({
  selector: 'app-mobile-timepicker',
  imports: [FieldBoxComponent],
  template: `<app-field-box [title]="title()" [text]="text()" [invalid]="invalid()" [locked]="locked()" />`,
})
export class MobileTimepickerComponent extends BaseFieldComponent {
  protected readonly text = computed(() => shownTime(textOf(this.value())));
}

@Component({
  selector: 'app-mobile-datetimepicker',
  imports: [FieldBoxComponent],
  template: `<app-field-box [title]="title()" [text]="text()" [invalid]="invalid()" [locked]="locked()" />`,
})
export class MobileDatetimepickerComponent extends BaseFieldComponent {
  protected readonly text = computed(() => shownDayAndTime(textOf(this.value())));
}

@Component({
  selector: 'app-mobile-select',
  imports: [FieldBoxComponent],
  template: `<app-field-box choice [title]="title()" [text]="text()" [invalid]="invalid()" [locked]="locked()" />`,
})
export class MobileSelectComponent extends BaseFieldComponent {
  protected readonly text = computed(
    () =>
      this.config()
        .select.items()
        .find(({ value }) => value === this.value())?.caption ?? '',
  );
}

@Component({
  selector: 'app-mobile-radiogroup',
  imports: [FieldBoxComponent],
  template: `<app-field-box choice [title]="title()" [text]="text()" [invalid]="invalid()" [locked]="locked()" />`,
})
export class MobileRadiogroupComponent extends BaseFieldComponent {
  protected readonly text = computed(
    () =>
      this.config()
        .radioGroup.items()
        .find(({ value }) => value === this.value())?.label ?? '',
  );
}

/** Its control holds a code, or the entry itself once the customer has chosen one. */
@Component({
  selector: 'app-mobile-autocomplete',
  imports: [FieldBoxComponent],
  template: `<app-field-box choice [title]="title()" [text]="text()" [invalid]="invalid()" [locked]="locked()" />`,
})
export class MobileAutocompleteComponent extends BaseFieldComponent {
  protected readonly text = computed(() => {
    const chosen = this.value();
    if (chosen && typeof chosen === 'object') return (chosen as SelectItem).caption;
    return (
      this.config()
        .select.items()
        .find(({ value }) => value === chosen)?.caption ?? ''
    );
  });
}
