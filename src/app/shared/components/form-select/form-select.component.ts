import { booleanAttribute, Component, computed, forwardRef, input, signal } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { ValueAccessor } from '../value-accessor';

export interface SelectOption {
  readonly caption: string;
  readonly value: unknown;
}

/** Choice of one value from a list, in the framework's dialog. */
@Component({
  selector: 'app-form-select',
  imports: [IonSelect, IonSelectOption],
  templateUrl: './form-select.component.html',
  styleUrls: ['../form-input/field.css', './form-select.component.css'],
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => FormSelectComponent), multi: true }],
})
export class FormSelectComponent extends ValueAccessor<unknown> {
  readonly label = input<string>();
  readonly options = input<readonly string[] | readonly SelectOption[] | null>();
  /** The value itself stands in the field in place of the caption. */
  readonly selectedTextValue = input(false, { transform: booleanAttribute });

  readonly value = signal<unknown>(undefined);

  protected readonly isDisabled = this.disabledByForm;
  protected readonly raised = computed(() => this.value() !== null && this.value() !== undefined);
  protected readonly choices = computed(() =>
    (this.options() ?? []).map((option) => (typeof option === 'string' ? { caption: option, value: option } : option)),
  );

  writeValue(value: unknown): void {
    this.value.set(value);
  }

  protected onChange(value: unknown): void {
    this.value.set(value);
    this.reportTouch();
    this.reportChange(value);
  }
}
