import { Component, computed, forwardRef, input, signal } from '@angular/core';
import { FormsModule, NG_VALUE_ACCESSOR } from '@angular/forms';
import { FormCheckboxComponent } from '@app/shared/components/form-checkbox/form-checkbox.component';
import { ValueAccessor } from '@app/shared/components/value-accessor';

type Option = string | { readonly value: string };

const valueOf = (option: Option): string => (typeof option === 'string' ? option : option.value);

/** Any number of options, in the order in which they are offered. */
@Component({
  selector: 'app-form-checkbox-group',
  imports: [FormCheckboxComponent, FormsModule],
  template: `
    @for (value of values(); track value) {
      <app-form-checkbox
        [option]="value"
        [ngModel]="chosen().includes(value)"
        (ngModelChange)="change(value, $event)"
      />
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: 4px;
    }
  `,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => FormCheckboxGroupComponent), multi: true }],
})
export class FormCheckboxGroupComponent extends ValueAccessor<readonly string[]> {
  readonly options = input<readonly Option[]>([]);

  protected readonly values = computed(() => this.options().map(valueOf));
  protected readonly chosen = signal<readonly string[]>([]);

  writeValue(value: unknown): void {
    this.chosen.set(Array.isArray(value) ? (value as string[]) : []);
  }

  protected change(value: string, ticked: boolean): void {
    const before = this.chosen();
    this.chosen.set(this.values().filter((one) => (one === value ? ticked : before.includes(one))));
    this.reportTouch();
    this.reportChange(this.chosen());
  }
}
