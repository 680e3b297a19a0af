import { type Signal, inject, computed, DestroyRef, effect, signal } from '@angular/core';
import type { AbstractControl } from '@angular/forms';

type State<T> = Pick<AbstractControl<T>, 'value' | 'valid' | 'disabled' | 'touched'>;
export type ControlSignals<T> = { readonly [Key in keyof State<T>]: Signal<State<T>[Key]> };

const stateOf = <T>({ value, valid, disabled, touched }: State<T>): State<T> => ({ value, valid, disabled, touched });

const noControl: State<undefined> = { value: undefined, valid: false, disabled: false, touched: false };

const signalsOf = <T>(state: Signal<State<T>>): ControlSignals<T> => ({
  value: computed(() => state().value, { equal: () => false }),
  // Where everything is disabled there is nothing to fill in, as in a form that only asks for rules the bank doesn't have.
  valid: computed(() => state().valid || state().disabled),
  disabled: computed(() => state().disabled),
  touched: computed(() => state().touched),
});

/** A form or control as signals, for templates and computed values. Ends with the component that asked. */
export function controlSignals<T>(control: AbstractControl<T>): ControlSignals<T> {
  const state = signal(stateOf(control));
  const events = control.events.subscribe(() => state.set(stateOf(control)));
  inject(DestroyRef).onDestroy(() => events.unsubscribe());
  return signalsOf(state);
}

/** `controlSignals` for a form that comes later, and may be replaced by another one. */
export function laterSignals<T>(form: () => AbstractControl<T> | undefined): ControlSignals<T | undefined> {
  const state = signal<State<T | undefined>>(noControl);
  effect((replaced) => {
    const control = form();
    const follow = (): void => state.set(control ? stateOf(control) : noControl);
    follow();
    const events = control?.events.subscribe(follow);
    replaced(() => events?.unsubscribe());
  });
  return signalsOf(state);
}
