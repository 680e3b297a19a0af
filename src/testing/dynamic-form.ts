/*
 * Renders a real dynamic form in TestBed and hands a test the means to work it. `showForm` turns
 * the setups into configs, builds the form group from them, feeds both to the component and waits
 * until it settles. The helpers of `handsOn` need only an element and a way to settle, so they
 * also serve without `showForm`.
 */
import type { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DynamicFormService } from '@app/dynamic-forms/dynamic-form.service';
import { fieldConfig, type FieldSetup, type FormEvent } from '@app/dynamic-forms/field-config.types';
import { DynamicFormComponent } from '@app/dynamic-forms/shared/dynamic-form.component';
import {
  IndividualsApplicationType,
  MobileApplicationType,
  provideDynamicForms,
} from '@app/dynamic-forms/shared/form-settings';

interface Setting {
  /** The phone's layout with the app's own fields. Otherwise the web layout with the built-in ones. */
  mobile?: boolean;
  providers?: Provider[];
  rethrowApplicationErrors?: boolean;
}

/** A form with these fields, and what a customer does there. */
export async function showForm(setups: FieldSetup[], { mobile, providers = [], ...options }: Setting = {}) {
  const settings = mobile
    ? provideDynamicForms({ type: MobileApplicationType })
    : provideDynamicForms({ type: IndividualsApplicationType }, {});
  // The caller's providers come after the settings, so theirs win where both provide the same
  // token.
  TestBed.configureTestingModule({ ...options, providers: [settings, providers] });
  const configs = setups.map(fieldConfig);
  const form = TestBed.inject(DynamicFormService).generateFormGroup(configs);
  const fixture = TestBed.createComponent(DynamicFormComponent);
  // The component gets the same config objects that the test receives, so setting a signal on
  // `config` changes the drawn field.
  fixture.componentRef.setInput('documentItem', configs);
  fixture.componentRef.setInput('formGroup', form);
  const events: FormEvent[] = [];
  fixture.componentInstance.event.subscribe((event) => events.push(event));
  const settle = (): Promise<void> => fixture.whenStable();
  await settle();

  const element = fixture.nativeElement as HTMLElement;
  return {
    fixture,
    element,
    configs,
    form,
    events,
    settle,
    /** Of the first field. */
    config: configs[0],
    control: form.controls[setups[0].name],
    ...handsOn(element, settle),
  };
}

/** Helpers for reading, typing and tapping inside an element. */
export function handsOn(element: HTMLElement, settle: () => Promise<void>) {
  const all = <T extends HTMLElement>(selector: string): T[] => [...element.querySelectorAll<T>(selector)];
  // Looked up anew at each call, since a rendering may replace the element. With no field in reach
  // the result is undefined, whatever the type says.
  const line = (): HTMLInputElement => all<HTMLInputElement>('input, textarea').find(isInReach)!;
  return {
    all,
    line,
    texts: (selector: string): string[] => all(selector).map((one) => one.textContent.trim()),
    async type(text: string, into = line()): Promise<void> {
      into.value = text;
      // The caret goes to the end, as it would after typing. Inputs without a text selection, such
      // as `number`, give null here and would throw on `setSelectionRange`.
      if (into.selectionStart !== null) into.setSelectionRange(text.length, text.length);
      into.dispatchEvent(new Event('input', { bubbles: true }));
      await settle();
    },
    async tap(caption: string): Promise<void> {
      // An `aria-label` takes the place of the text, and a part of it is enough: `Pay` taps `Pay
      // later` if that button comes first.
      const button = all('button')
        .filter(isInReach)
        .find((one) => (one.getAttribute('aria-label') ?? one.textContent).includes(caption));
      if (!button) throw new Error(`no button "${caption}"`);
      button.click();
      await settle();
    },
  };
}

/**
 * `closest` starts at the element itself, so an element that is inert and one inside an inert
 * parent are both out of reach.
 */
const isInReach = (element: HTMLElement): boolean => !element.closest('[inert]');
