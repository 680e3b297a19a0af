import { computed, Directive, input, output } from '@angular/core';
import { ValueAccessor } from '@app/shared/components/value-accessor';
import type { FieldConfig, FormEvent } from '@app/dynamic-forms/field-config.types';

/** Base of the controls inside the web fields. Their wrapper binds them to the form and passes their events on. */
@Directive()
export abstract class BaseControlComponent<T> extends ValueAccessor<T> {
  readonly config = input.required<FieldConfig>();
  /** Adds the mark of a wrong value to the error colour, and tells screen readers. */
  readonly invalid = input(false);
  readonly emitEvent = output<FormEvent>();

  protected readonly field = computed(() => this.config().field);
  protected readonly component = computed(() => this.config().component);
  protected readonly visual = computed(() => this.config().visual);
  protected readonly locked = computed(() => this.visual().visualDisabled() || this.disabledByForm());

  protected report(eventType: FormEvent['eventType'], data?: unknown): void {
    this.emitEvent.emit({ eventType, fieldName: this.field().name, ...(data !== undefined && { data }) });
  }
}
