import { Component, computed, forwardRef, input, signal } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { type SelectOptions, toOptions } from '@app/shared/components/form-select/form-select.component';
import { ValueAccessor } from '@app/shared/components/value-accessor';

let count = 0;

/** One of a few options that stand side by side. */
@Component({
  selector: 'app-form-inline-select',
  template: `
    <div class="label" [id]="id">{{ label() }}</div>
    <div class="row" role="radiogroup" [attr.aria-labelledby]="id">
      @for (item of items(); track item.value) {
        <button
          type="button"
          role="radio"
          [class.now]="item.value === value()"
          [attr.aria-checked]="item.value === value()"
          (click)="select(item.value)"
        >
          {{ item.caption }}
        </button>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
    }
    .label {
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    .row {
      display: flex;
      flex-wrap: wrap;
      min-height: var(--app-target);
      box-shadow: inset 0 -1px var(--app-line);
    }
    button {
      flex: 1 1 0;
      min-width: max-content;
      max-width: 50%;
      min-height: var(--app-target);
      margin: 0;
      padding: 0 6px;
      border: 0;
      background: none;
      color: var(--app-ink-2);
      font: var(--app-type-tab);
    }
    .now {
      box-shadow: inset 0 -2px var(--app-green);
      color: var(--app-ink);
    }
    button:focus-visible {
      --app-focus: var(--app-focus-inset);
    }
  `,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => FormInlineSelectComponent), multi: true }],
})
export class FormInlineSelectComponent extends ValueAccessor<unknown> {
  readonly label = input('');
  readonly options = input<SelectOptions>();

  readonly value = signal<unknown>(undefined);

  protected readonly id = `form-inline-select-${++count}`;
  protected readonly items = computed(() => toOptions(this.options()));

  writeValue(value: unknown): void {
    this.value.set(value);
  }

  protected select(value: unknown): void {
    this.value.set(value);
    this.reportTouch();
    this.reportChange(value);
  }
}
