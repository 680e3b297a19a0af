import { DestroyRef, Directive, type OnInit, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type AbstractControl, NgControl } from '@angular/forms';
import { startWith } from 'rxjs';
import { ValueAccessor } from '@app/shared/components/value-accessor';

/**
 * Base of the components that show a control of the screen's form. The column and the step editor are bound to the same
 * control, and Angular tells each of the other's changes only by events, and of silent changes only by `writeValue`. So
 * both are followed.
 */
@Directive()
export abstract class BoundControl<T> extends ValueAccessor<T> implements OnInit {
  readonly #ngControl = inject(NgControl, { self: true });
  readonly #destroyed = inject(DestroyRef);

  /** What the control holds, whoever put it there. */
  protected readonly held = signal<unknown>(undefined);
  /** Shown in red: the control is touched and invalid. */
  protected readonly invalid = signal(false);

  protected get control(): AbstractControl {
    return this.#ngControl.control!;
  }

  constructor() {
    super();
    this.#ngControl.valueAccessor = this;
  }

  ngOnInit(): void {
    this.control.events.pipe(startWith(null), takeUntilDestroyed(this.#destroyed)).subscribe(() => this.#follow());
  }

  writeValue(value: unknown): void {
    this.held.set(value);
    // The form validates the value only after this call.
    queueMicrotask(() => this.#follow());
  }

  protected send(value: T): void {
    this.reportChange(value);
  }

  #follow(): void {
    const { control } = this;
    this.held.set(control.value);
    this.invalid.set(control.touched && control.invalid);
  }
}
