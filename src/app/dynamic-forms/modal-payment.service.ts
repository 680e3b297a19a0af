import { Injectable, signal } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import { Subject } from 'rxjs';
import { laterSignals } from '@app/core/forms/control-signals';
import type { FieldConfig, FieldGroup } from './field-config.types';

/** A switch may be followed by others at once. */
const rest = 200;

/** Where the screen that owns an open form, its fields and the step editor meet. */
@Injectable({ providedIn: 'root' })
export class ModalPaymentService {
  /** The blocks of the open document. */
  readonly forms = signal<readonly FieldGroup[]>([]);
  /** True asks the bank what follows from the values. */
  readonly reCalc$ = new Subject<boolean>();

  /** Until what the last switch asks for has been asked. */
  due: Promise<void> = Promise.resolve();

  /** What a field's control holds at every moment. Called while a component is created. */
  currentField(formGroup: () => FormGroup, field: () => FieldConfig['field']): ReturnType<typeof laterSignals> {
    return laterSignals(() => formGroup().controls[field().name]);
  }

  reCalcSoon(): void {
    this.due = new Promise((resolve) => {
      setTimeout(() => {
        this.reCalc$.next(true);
        resolve();
      }, rest);
    });
  }
}
