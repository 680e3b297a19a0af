import { Component, computed } from '@angular/core';
import { isDecimal, withComma } from '@app/core/utils/masks';
import { isSameCode } from '@app/core/utils/values';
import { BaseFieldComponent } from '../engine/base-field.component';
import { FieldBoxComponent } from './field-box.component';
import { chosenEntry, maskedText, shownDay, shownTime, textOf } from './shown-values';

const imports = [FieldBoxComponent];
const template = `<app-field-box [title]="title()" [text]="text()" [icon]="icon" [invalid]="invalid()" [locked]="locked()" />`;

@Component({ selector: 'app-mobile-input', imports, template })
export class MobileInputComponent extends BaseFieldComponent {
  protected readonly icon = undefined;
  protected readonly text = computed(() => {
    const mask = this.config().mask.TextMask;
    const text = maskedText(this.value(), mask);
    return isDecimal(mask) ? withComma(text) : text;
  });
}

@Component({ selector: 'app-mobile-datepicker', imports, template })
export class MobileDatepickerComponent extends BaseFieldComponent {
  protected readonly icon = 'calendar';
  protected readonly text = computed(() => shownDay(this.value()));
}

@Component({ selector: 'app-mobile-timepicker', imports, template })
export class MobileTimepickerComponent extends BaseFieldComponent {
  protected readonly icon = 'places_wait';
  protected readonly text = computed(() => shownTime(this.value()));
}

@Component({ selector: 'app-mobile-datetimepicker', imports, template })
export class MobileDatetimepickerComponent extends BaseFieldComponent {
  protected readonly icon = 'calendar';
  protected readonly text = computed(() => shownTime(this.value()));
}

@Component({ selector: 'app-mobile-select', imports, template })
export class MobileSelectComponent extends BaseFieldComponent {
  protected readonly icon = 'select';
  protected readonly text = computed(() => {
    const items = this.config().select.items();
    return items.find(({ value }) => isSameCode(value, this.value()))?.caption ?? '';
  });
}

@Component({ selector: 'app-mobile-radiogroup', imports, template })
export class MobileRadiogroupComponent extends BaseFieldComponent {
  protected readonly icon = 'select';
  protected readonly text = computed(() => {
    const items = this.config().radioGroup.items();
    return items.find(({ value }) => isSameCode(value, this.value()))?.label ?? '';
  });
}

@Component({ selector: 'app-mobile-autocomplete', imports, template })
export class MobileAutocompleteComponent extends BaseFieldComponent {
  protected readonly icon = 'select';
  protected readonly text = computed(
    () => chosenEntry(this.value(), this.config().select.items())?.caption ?? textOf(this.value()),
  );
}
