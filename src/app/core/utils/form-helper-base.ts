import { Directive, inject, type OnDestroy, type OnInit, output } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import { type Observable, Subject, takeUntil } from 'rxjs';
import { FormHelperService } from './form-helper.service';

type Values = Readonly<Record<string, unknown>>;

/** Base of the form engine's components that own a form. */
@Directive()
export abstract class FormHelperBase implements OnInit, OnDestroy {
  readonly fhelper = inject(FormHelperService);
  readonly destroy$ = new Subject<void>();
  readonly formChanged = output<Values>();
  readonly formGroupChanged = output<FormGroup>();

  form!: FormGroup;
  /** What the fields are like, for the component itself. */
  formConfig: readonly unknown[] = [];
  formName = '';

  ngOnInit(): void {
    this.fhelper.valueAndValidity$.pipe(takeUntil(this.destroy$)).subscribe(() => this.#validate(false));
  }

  ngOnDestroy(): void {
    this.destroy$.next();
    this.destroy$.complete();
  }

  initFormAndConfig(form: FormGroup, config: readonly unknown[], formName: string, silent = false): void {
    this.form = form;
    this.formConfig = config;
    this.formName = formName;
    if (!silent) {
      form.valueChanges.pipe(takeUntil(this.destroy$)).subscribe((value: Values) => {
        this.formChanged.emit(value);
        this.formGroupChanged.emit(form);
      });
    }
    this.fhelper.valid$.pipe(takeUntil(this.destroy$)).subscribe(() => {
      this.#validate(true);
      this.checkAllFormsValidation();
    });
  }

  checkAllFormsValidation(): void {
    if (this.form.disabled) return;
    let { valid } = this.form;
    if (this.formName === 'PaymentsOther') {
      const notify = this.form.get('notifyReceiverEnabled');
      // The receiver's details count only while he is to be told.
      valid = !!notify && (!notify.value || valid);
    }
    this.fhelper.allFormsValid = { ...this.fhelper.allFormsValid, [this.formName]: valid };
  }

  formValueChanges(): Observable<Values> {
    return this.form.valueChanges;
  }

  #validate(emitEvent: boolean): void {
    for (const control of Object.values(this.form.controls)) control.updateValueAndValidity({ emitEvent });
  }
}
