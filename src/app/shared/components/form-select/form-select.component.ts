import { booleanAttribute, Component, computed, forwardRef, inject, input, signal } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { SvgIconComponent } from '../svg-icon/svg-icon.component';
import { ValueAccessor } from '../value-accessor';

export interface SelectOption {
  readonly caption: string;
  readonly value: unknown;
}

/** Texts, or captions with values: the first element decides which. */
export type SelectOptions = readonly string[] | readonly SelectOption[] | null;

export function toOptions(options: SelectOptions | undefined): readonly SelectOption[] {
  return typeof options?.[0] === 'string'
    ? (options as readonly string[]).map((text) => ({ caption: text, value: text }))
    : ((options ?? []) as readonly SelectOption[]);
}

let count = 0;

/** Choice from a list, in a dialog. */
@Component({
  selector: 'app-form-select',
  imports: [SvgIconComponent],
  templateUrl: './form-select.component.html',
  styleUrls: ['../form-input/field.css', './form-select.component.css'],
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => FormSelectComponent), multi: true }],
})
export class FormSelectComponent extends ValueAccessor<unknown> {
  readonly #alerts = inject(AlertsService);

  readonly label = input<string | null>();
  readonly options = input<SelectOptions>();
  /** The value itself stands in the field in place of its caption. */
  readonly selectedTextValue = input(false, { transform: booleanAttribute });
  /** Any number of values: the control holds their list. */
  readonly multiSelect = input(false, { transform: booleanAttribute });

  readonly value = signal<unknown>(undefined);

  protected readonly id = `form-select-${++count}`;
  protected readonly isDisabled = this.disabledByForm;
  protected readonly raised = computed(() => {
    const value = this.value();
    return Array.isArray(value) ? value.length > 0 : value !== null && value !== undefined;
  });
  protected readonly opened = signal(false);
  readonly #choices = computed(() => toOptions(this.options()));
  protected readonly shown = computed(() => {
    if (!this.raised()) return '';
    if (this.selectedTextValue()) return String(this.value());
    return this.#choices()
      .filter((choice) => this.#isChosen(choice))
      .map(({ caption }) => caption)
      .join(', ');
  });

  writeValue(value: unknown): void {
    this.value.set(value);
  }

  protected async open(): Promise<void> {
    if (this.opened()) return;
    this.opened.set(true);
    const { role, values } = await this.#alerts.ask<unknown>({
      header: this.label() ?? undefined,
      backdropDismiss: true,
      inputs: this.#choices().map((choice) => ({
        type: this.multiSelect() ? 'checkbox' : 'radio',
        label: choice.caption,
        value: choice.value,
        checked: this.#isChosen(choice),
      })),
      buttons: [
        { text: 'Отмена', role: 'cancel' },
        { text: 'Выбрать', role: 'choose' },
      ],
    });
    this.opened.set(false);
    if (role === 'choose' && values !== undefined) this.onChange(values);
  }

  protected onChange(value: unknown): void {
    this.value.set(value);
    this.reportTouch();
    this.reportChange(value);
  }

  #isChosen({ value }: SelectOption): boolean {
    const chosen = this.value();
    return Array.isArray(chosen) ? chosen.includes(value) : value === chosen;
  }
}
