/*
 * Opens the step editor in TestBed over a form group and a list of fields, both made from the same
 * setups. `openEditor` provides the modal, sets the inputs, waits for the rendering and returns
 * helpers to type, tap and read. The editor holds the very `form` and `list` that the test
 * receives, so a change to either reaches it, while `closed` fills as the modal is dismissed.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { IonModalToken } from '@ionic/angular/common';
import { UserDataService } from '@app/core/customer/user-data.service';
import { type PaymentFormFieldSetup, paymentFormField } from '@app/documents/payment-form.types';
import { ModalPaymentFormComponent } from '@app/documents/shared/payment-form/modal-payment-form.component';

interface Setting {
  firstStep?: number;
  values?: Record<string, unknown>;
  isFooter?: boolean;
  closeOnOverlayClick?: boolean;
  users?: Partial<UserDataService>;
}

/** The step editor over a form with these fields, and what a customer does there. */
export async function openEditor(setups: PaymentFormFieldSetup[], { values = {}, users, ...inputs }: Setting = {}) {
  const closed: unknown[] = [];
  // A real element, so DOM calls such as `addEventListener` work on it as well. Each dismissal
  // adds its result to `closed`, which stays empty until the first one.
  const modal = Object.assign(document.createElement('div'), { dismiss: (result: unknown) => closed.push(result) });
  TestBed.configureTestingModule({
    providers: [
      { provide: IonModalToken, useValue: modal },
      ...(users ? [{ provide: UserDataService, useValue: users }] : []),
    ],
  });
  const fields = setups.map(paymentFormField);
  // A setup without a `controlName` yields an empty array, which `flatMap` drops: the names `a`,
  // none and `b` give `['a', 'b']`.
  const named = setups.flatMap(({ controlName }) => controlName ?? []);
  // A name without a value starts as null, while 0, false and an empty text stay as given.
  const form = new FormGroup(Object.fromEntries(named.map((name) => [name, new FormControl(values[name] ?? null)])));
  const list = signal(fields);
  const fixture = TestBed.createComponent(ModalPaymentFormComponent);
  const given = { formGroup: form, fieldsList: list, ...inputs };
  // Options that the test leaves out are absent from `inputs`, so the component keeps its own
  // defaults for them.
  for (const [name, value] of Object.entries(given)) fixture.componentRef.setInput(name, value);
  await fixture.whenStable();

  const element = fixture.nativeElement as HTMLElement;
  const line = (): HTMLInputElement => element.querySelector('input, textarea')!;
  const settle = async (): Promise<void> => {
    // Lets pending promises and timers that are already due run first, as work they start would
    // otherwise come after the check for stability.
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  };
  return {
    editor: fixture.componentInstance,
    element,
    closed,
    form,
    fields,
    list,
    line,
    settle,
    // Without a name this reads the first control that has one, which need not belong to the first
    // field.
    value: (name = named[0]): unknown => form.controls[name].value,
    rows: (): string[] => [...element.querySelectorAll('.caption')].map((row) => row.textContent.trim()),
    async type(text: string): Promise<void> {
      line().value = text;
      line().setSelectionRange(text.length, text.length);
      line().dispatchEvent(new Event('input', { bubbles: true }));
      await settle();
    },
    async tap(caption: string): Promise<void> {
      const button = [...element.querySelectorAll('button')].find((one) => one.textContent.includes(caption));
      if (!button) throw new Error(`no button "${caption}"`);
      button.click();
      await settle();
    },
  };
}
