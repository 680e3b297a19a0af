import { Component, ElementRef, forwardRef, inject, signal } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import type { RadioGroupItem } from '@app/dynamic-forms/field-config.types';
import { RadioComponent } from '../../kit/radio.component';
import { TranslatePipe } from '../../kit/translate';
import { BaseControlComponent } from '../base-control.component';

let groups = 0;

@Component({
  selector: 'app-form-radio-group',
  imports: [RadioComponent, TranslatePipe],
  template: `
    <p [id]="name">{{ component().title | translate }}{{ field().validators.length ? '*' : '' }}</p>
    @if (config().radioGroup.items(); as items) {
      @if (items.length) {
        <div role="radiogroup" [attr.aria-labelledby]="name">
          @for (item of items; track $index) {
            <app-radio
              [name]="name"
              [value]="item.value"
              [label]="item.label"
              [chosen]="item.value === value()"
              [disabled]="locked()"
              (changed)="changeGroupValue(item)"
            />
          }
        </div>
      }
    }
  `,
  styles: `
    p {
      margin: 0;
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    div {
      display: flex;
      flex-wrap: wrap;
      column-gap: var(--app-space-6);
    }
  `,
  styleUrl: './choice-error.css',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => FormRadioGroupComponent), multi: true }],
})
export class FormRadioGroupComponent extends BaseControlComponent<string> {
  readonly #element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly name = `radio-group-${++groups}`;
  protected readonly value = signal<unknown>(null);

  /** Takes a value, or an item that holds it. */
  writeValue(written: unknown): void {
    const value = written && typeof written === 'object' && 'value' in written ? written.value : written;
    this.value.set(value);
    this.config().radioGroup.items.update((items) => items.map((item) => ({ ...item, chosen: item.value === value })));
    // Set directly: when the form undoes a choice at once, the binding sees no change.
    for (const button of this.#element.querySelectorAll('input')) button.checked = button.value === value;
  }

  protected changeGroupValue({ value }: RadioGroupItem): void {
    this.writeValue(value);
    this.reportChange(value);
    this.reportTouch();
  }
}
