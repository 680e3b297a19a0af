import { Directive, inject, type OnDestroy, type OnInit, output, type WritableSignal } from '@angular/core';
import type { AbstractControl, FormGroup } from '@angular/forms';
import { type Observable, Subject, takeUntil } from 'rxjs';
import { updateValidity } from '@app/core/utils/validators';
import { FormHelperService } from './form-helper.service';

interface Visual {
  hide: boolean;
  visualDisabled: boolean;
  close: boolean;
  hideBySetting: boolean;
  cssClass: string;
}

/** The members of the form engine's `FieldConfig` that this class reads and changes. */
interface HelpedField {
  readonly field?: { readonly name?: string };
  readonly component?: { readonly type?: string };
  readonly visual?: { readonly [Key in keyof Visual]: WritableSignal<Visual[Key]> };
  readonly nativeElement?: Element;
}

type Values = Readonly<Record<string, unknown>>;

/** Base of the form engine's components that own a form. */
@Directive()
export abstract class FormHelperBase implements OnInit, OnDestroy {
  readonly fhelper = inject(FormHelperService);
  readonly innRegExp = '[0-9]';
  readonly destroy$ = new Subject<void>();
  readonly formChanged = output<Values>();
  readonly formGroupChanged = output<FormGroup>();

  form!: FormGroup;
  formConfig: readonly HelpedField[] = [];
  formName = '';

  ngOnInit(): void {
    this.fhelper.valueAndValidity$.pipe(takeUntil(this.destroy$)).subscribe(() => this.updateFormsValues(false));
  }

  ngOnDestroy(): void {
    this.destroy$.next();
    this.destroy$.complete();
  }

  initFormAndConfig(form: FormGroup, config: readonly HelpedField[], formName: string, silent = false): void {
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
      this.updateFormsValues();
      this.checkAllFormsValidation();
    });
  }

  checkAllFormsValidation(): void {
    if (this.form.disabled) return;
    let { valid } = this.form;
    if (this.formName === 'PaymentsOther') {
      const notify = this.getControl('notifyReceiverEnabled');
      // The receiver's details count only while he is to be told.
      valid = !!notify && (!notify.value || valid);
    }
    this.fhelper.allFormsValid = { ...this.fhelper.allFormsValid, [this.formName]: valid };
  }

  get fields(): string[] {
    return this.formConfig.flatMap(({ field }) => field?.name ?? []);
  }

  getConfigOfField(name: string): HelpedField | undefined {
    return this.formConfig.find(({ field }) => field?.name === name);
  }

  getTypeOfField(name: string): string | undefined {
    return this.getConfigOfField(name)?.component?.type;
  }

  getControl(name: string): AbstractControl | null {
    return this.form.get(name);
  }

  getValueField(name: string): unknown {
    return this.getControl(name)?.value;
  }

  getValue(): Values {
    return this.form.value as Values;
  }

  valueChanges(name: string): Observable<unknown> | undefined {
    return this.getControl(name)?.valueChanges;
  }

  formValueChanges(): Observable<Values> {
    return this.form.valueChanges;
  }

  reset(name: string): void {
    const control = this.getControl(name);
    control?.reset();
    control?.updateValueAndValidity();
  }

  resetForm(emitEvent?: boolean): void {
    this.form.reset(undefined, { emitEvent });
  }

  patchField(name: string, value: unknown, emitEvent = false): void {
    this.getControl(name)?.patchValue(value, { onlySelf: true, emitEvent });
  }

  patchForm(values: Values, emitEvent = false): void {
    const names = Object.keys(values).filter((name) => name in this.getValue());
    for (const name of names) this.patchField(name, values[name], emitEvent);
  }

  disableField(name: string, disable: boolean, emitEvent = false): void {
    const control = this.getControl(name);
    const options = { onlySelf: true, emitEvent };
    if (!disable) control?.enable(options);
    else {
      control?.reset(undefined, options);
      control?.disable(options);
    }
  }

  updateFormsValues(emitEvent = true): void {
    updateValidity(this.form, emitEvent);
  }

  emitFormChanges(): void {
    this.formChanged.emit({ ...this.form.controls });
  }

  visualAll<Key extends keyof Visual>(property: Key, names: string | readonly string[], value: Visual[Key]): void {
    for (const name of [names].flat()) this.getConfigOfField(name)?.visual?.[property].set(value);
  }

  visualHide(names: string | readonly string[], value: boolean): void {
    this.visualAll('hide', names, value);
  }

  visualDisabled(names: string | readonly string[], value: boolean): void {
    this.visualAll('visualDisabled', names, value);
  }

  visualClose(names: string | readonly string[], value: boolean): void {
    this.visualAll('close', names, value);
  }

  visualHideBySetting(names: string | readonly string[], value: boolean, emitEvent = false): void {
    this.visualAll('hideBySetting', names, value);
    for (const name of [names].flat()) this.disableField(name, value, emitEvent);
  }

  visualHideForm(value: boolean): void {
    this.visualHide(this.fields, value);
  }

  /** Fields that a setting hides stay disabled. */
  enableForm(): void {
    this.form.enable();
    for (const { field, visual } of this.formConfig) {
      if (field?.name && visual) this.disableField(field.name, visual.hideBySetting());
    }
  }

  disableButton({ visual }: HelpedField, disabled: boolean): void {
    visual?.cssClass.set(disabled ? 'half-inline bordered disabled' : 'half-inline bordered');
    visual?.visualDisabled.set(disabled);
  }

  checkPrefillValue(values: Values): boolean {
    return this.fields.some((name) => values[name] !== undefined);
  }

  scrollToInvalid(): void {
    const [name] = Object.entries(this.form.controls).find(([, { invalid }]) => invalid) ?? [];
    if (name === undefined) return;
    // Waits until the errors are drawn, because they move the fields.
    setTimeout(() => this.getConfigOfField(name)?.nativeElement?.scrollIntoView({ behavior: 'smooth' }), 100);
  }
}
