import { Injectable, signal } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import { Subject } from 'rxjs';
import { laterSignals } from '@app/core/forms/control-signals';
import type { FieldConfig, FieldGroup } from './field-config.types';

/** One switch may be followed by others at once. */
const recalculationDelayMs = 200;

/** The state shared by the screen that owns an open form, its fields and the step editor. */
@Injectable({ providedIn: 'root' })
export class ModalPaymentService {
  /** The blocks of the open document. */
  readonly forms = signal<readonly FieldGroup[]>([]);
  /** True asks the bank to recalculate the form from its values. */
  readonly reCalc$ = new Subject<boolean>();

  /** Resolves once the latest `reCalcSoon` has asked for its recalculation. */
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
      }, recalculationDelayMs);
    });
  }
}
