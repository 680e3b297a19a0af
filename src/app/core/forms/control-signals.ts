import { type Signal, inject, DestroyRef, signal } from '@angular/core';
import type { AbstractControl } from '@angular/forms';

export interface ControlSignals<T> {
  readonly value: Signal<T>;
  readonly valid: Signal<boolean>;
  readonly disabled: Signal<boolean>;
  readonly touched: Signal<boolean>;
}

/** A form or control as signals, for templates and computed values. Ends with the component that asked. */
export function controlSignals<T>(control: AbstractControl<T>): ControlSignals<T> {
  const value = signal(control.value, { equal: () => false });
  const valid = signal(control.valid);
  const disabled = signal(control.disabled);
  const touched = signal(control.touched);
  const events = control.events.subscribe(() => {
    value.set(control.value);
    valid.set(control.valid);
    disabled.set(control.disabled);
    touched.set(control.touched);
  });
  inject(DestroyRef).onDestroy(() => events.unsubscribe());
  return { value, valid, disabled, touched };
}
