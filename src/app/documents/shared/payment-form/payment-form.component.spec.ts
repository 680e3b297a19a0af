import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { CmsService } from '@app/core/content/cms.service';
import { masks } from '@app/core/utils/masks';
import { type PaymentFormFieldSetup, paymentFormField } from '@app/documents/payment-form.types';
import { cardScanner } from '@app/platform/card-scanner';
import { ModalsService } from '@app/core/alerts/modals.service';
import { afterEach, beforeAll, describe, expect, it, vi } from 'vitest';
import { PaymentFormComponent } from './payment-form.component';
import { shownText } from './shown-text';
import { stepOf } from './steps';

const field = (setup: Partial<PaymentFormFieldSetup>) => paymentFormField({ type: 'input', ...setup });

describe('stepOf', () => {
  const list = [
    field({ controlName: 'hidden', isHidden: true }),
    field({ controlName: 'b' }),
    field({ type: 'title' }),
    field({ controlName: 'fixed', fakeDsbl: true }),
    field({ controlName: 'fio', onlyMainForm: true, parts: ['hidden', 'first', 'last'] }),
    field({ controlName: 'last', onlyModalForm: true }),
    field({ controlName: 'first', onlyModalForm: true }),
    field({ controlName: 'alone', onlyMainForm: true }),
  ];

  it.each([
    ['b', 1],
    ['fixed', 0],
    ['fio', 4],
    ['last', 3],
    ['alone', 0],
  ])('opens "%s" at step %i', (name, step) => {
    expect(
      stepOf(
        list.find(({ controlName }) => controlName === name)!,
        list,
      ),
    ).toBe(step);
  });
});

describe('shownText', () => {
  const options = [{ value: 2, caption: 'Второй' }];

  it.each<[string, Partial<PaymentFormFieldSetup>, unknown, string]>([
    ['the caption of an option', { type: 'invert-list', options }, '2', 'Второй'],
    ['nothing for an unknown option', { type: 'invert-list', options }, '3', ''],
    ['a choice that is false', { type: 'select', options: [{ value: false, caption: 'Обычный' }] }, false, 'Обычный'],
    ['the value where the screen wants it', { type: 'select', options, selectedTextValue: true }, 2, '2'],
    ['a card by its name', { type: 'p2p' }, { description: '4276 1234' }, '4276 1234'],
    [
      'a phone in its mask',
      { type: 'autocomplete', options: [], textMask: masks.phone },
      '+7(912)100-0074',
      '+7 (912) 100-0074',
    ],
    ['nothing without suggestions', { type: 'autocomplete' }, '7701', ''],
    [
      'the calling code where a number abroad is still to come',
      { type: 'autocomplete', options: [], fieldType: 'otherCountryPhone', codeE164: '375' },
      null,
      '+375',
    ],
    ['a sum as it is written everywhere', { type: 'amount' }, '1234567.5', '1 234 567,50'],
    ['nothing for no sum', { type: 'amount' }, '', ''],
    ['dots for a secret', { type: 'password' }, 'мама', '••••'],
  ])('is %s', (_, setup, value, text) => {
    expect(shownText(field(setup), value)).toBe(text);
  });
});

@Component({
  selector: 'app-host',
  imports: [PaymentFormComponent],
  template: `
    <app-payment-form
      [formGroup]="form"
      [formFieldsList]="fields()"
      [termsCode]="code()"
      (complete)="seen.push('complete')"
      (clear)="seen.push('clear')"
    />
  `,
})
class HostComponent {
  readonly form = new FormGroup({
    card: new FormControl(''),
    term: new FormControl(''),
    banks: new FormControl(['1']),
  });
  readonly fields = signal([
    field({ controlName: 'card', title: 'Карта', cardScan: 'primary' }),
    field({ controlName: 'term', title: 'Срок' }),
    field({ controlName: 'banks', title: 'Банки', type: 'multipick', options: [{ value: '1', caption: 'Первый' }] }),
  ]);
  readonly code = signal<string | undefined>(undefined);
  readonly seen: string[] = [];
}

describe('PaymentFormComponent', () => {
  beforeAll(() => import('./modal-payment-form.component'));
  afterEach(() => vi.restoreAllMocks());

  const create = async (result?: string) => {
    vi.spyOn(cardScanner, 'canScan').mockResolvedValue(true);
    const showModal = vi.fn().mockResolvedValue(result);
    const terms = [{ code: 'doc_service', description: 'За один день' }];
    TestBed.configureTestingModule({
      providers: [
        { provide: ModalsService, useValue: { showModal } },
        { provide: CmsService, useValue: { getCollection: async () => terms } },
      ],
    });
    const fixture = TestBed.createComponent(HostComponent);
    await fixture.whenStable();
    const element = fixture.nativeElement as HTMLElement;
    const tap = async (selector: string): Promise<void> => {
      element.querySelector<HTMLElement>(selector)!.click();
      await new Promise((resolve) => setTimeout(resolve));
      await fixture.whenStable();
    };
    return { host: fixture.componentInstance, element, showModal, tap, settle: () => fixture.whenStable() };
  };

  it.each([
    ['complete', ['complete']],
    ['clear', ['clear']],
    ['close', []],
    [undefined, []],
  ])('tells the screen how the editor was left: %s', async (result, seen) => {
    const { host, tap } = await create(result);
    await tap('app-payment-form-row');
    expect(host.seen).toEqual(seen);
  });

  it('shows values that come without an event, and those of the editor', async () => {
    const { host, element, settle } = await create();
    const shown = () => element.querySelector('app-payment-form-row button')?.getAttribute('aria-label');
    host.form.controls.card.setValue('1', { emitEvent: false });
    await settle();
    expect(shown()).toBe('Карта: 1');
    host.form.controls.card.setValue('2', { emitModelToViewChange: false });
    await settle();
    expect(shown()).toBe('Карта: 2');
  });

  it('shows a wrong value in red until the screen puts a right one there', async () => {
    const { host, element, settle } = await create();
    const { card } = host.form.controls;
    const red = () => !!element.querySelector('app-payment-form-row .invalid');
    card.setValidators(Validators.required);
    card.markAsTouched();
    card.setValue('');
    await settle();
    expect(red()).toBe(true);
    card.setValue('1', { emitEvent: false });
    await settle();
    expect(red()).toBe(false);
  });

  it('ties the error to its field, and keeps the camera apart from it', async () => {
    const { host, element, settle } = await create();
    host.fields()[0].error.set('Карта не найдена');
    await settle();
    const [field, camera] = element.querySelectorAll('app-payment-form-row button');
    expect(document.getElementById(field.getAttribute('aria-describedby')!)?.textContent).toBe('Карта не найдена');
    expect([camera.getAttribute('aria-label'), field.contains(camera)]).toEqual(['Сканировать карту', false]);
  });

  it.each([
    [12, 2027, '12/27'],
    [3, 2027, '03/27'],
    [0, 2027, ''],
  ])('fills in a scanned card valid until %i %i', async (expiryMonth, expiryYear, term) => {
    const { host, tap, showModal } = await create();
    vi.spyOn(cardScanner, 'scan').mockResolvedValue({ cardNumber: '4276123412341234', expiryMonth, expiryYear });
    await tap('button[aria-label="Сканировать карту"]');
    expect([host.form.value.card, host.form.value.term]).toEqual(['4276123412341234', term]);
    expect(showModal).not.toHaveBeenCalled();
  });

  it('takes a picked option away', async () => {
    const { host, tap } = await create();
    await tap('button[aria-label="Убрать: Первый"]');
    expect(host.form.value.banks).toEqual([]);
  });

  it('shows the terms of the code it was given last', async () => {
    const { host, element, settle } = await create();
    const terms = () => element.querySelector('.terms')?.textContent;
    host.code.set('doc_service');
    await settle();
    expect(terms()).toBe('За один день');
    host.code.set('other');
    await settle();
    expect(terms()).toBeUndefined();
  });
});
