import { type Signal, inject, DestroyRef, effect, signal } from '@angular/core';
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

/** `controlSignals` for a form that comes later, and may be replaced by another one. */
export function laterSignals<T>(form: () => AbstractControl<T> | undefined): ControlSignals<T | undefined> {
  const value = signal<T | undefined>(undefined, { equal: () => false });
  const valid = signal(false);
  const disabled = signal(false);
  const touched = signal(false);
  effect((replaced) => {
    const control = form();
    const follow = (): void => {
      value.set(control?.value);
      valid.set(!!control?.valid);
      disabled.set(!!control?.disabled);
      touched.set(!!control?.touched);
    };
    follow();
    const events = control?.events.subscribe(follow);
    replaced(() => events?.unsubscribe());
  });
  return { value, valid, disabled, touched };
}
