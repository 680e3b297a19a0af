import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/common';
import { describe, expect, it, vi } from 'vitest';
import { masks } from '@app/core/utils/masks';
import { ModalsService } from '@app/core/alerts/modals.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { handsOn } from '../../../../testing/dynamic-form';
import { DynamicFormService } from '../../dynamic-form.service';
import { type ComponentType, fieldConfig, type FieldSetup, type SelectItem } from '../../field-config.types';
import { ModalPaymentService } from '../../modal-payment.service';
import { MobileModalPaymentComponent } from './mobile-modal-payment.component';

type More = Partial<FieldSetup>;

const field = (name: string, type: ComponentType = 'input', more: More = {}): FieldSetup => ({
  name,
  component: { type, title: name },
  ...more,
});

/** The editor over blocks with these fields, opened by a tap on the one at that place among them all. */
async function open(blocks: FieldSetup[][], tapped = 0) {
  const modal = Object.assign(document.createElement('div'), { dismiss: vi.fn() });
  const wheels = vi
    .fn<(component: unknown, props: object) => Promise<string | undefined>>()
    .mockResolvedValue(undefined);
  TestBed.configureTestingModule({
    providers: [
      { provide: IonModalToken, useValue: modal },
      { provide: ModalsService, useValue: { showModal: wheels } },
    ],
  });
  const groups = blocks.map((setups, index) => {
    const config = setups.map(fieldConfig);
    const formGroup = TestBed.inject(DynamicFormService).generateFormGroup(config);
    return { name: 'block', index, visible: signal(false), config, formGroup };
  });
  const configs = groups.flatMap(({ config }) => config);
  const mps = TestBed.inject(ModalPaymentService);
  mps.forms.set(groups);
  const asked: boolean[] = [];
  mps.reCalc$.subscribe((wanted) => asked.push(wanted));

  const fixture = TestBed.createComponent(MobileModalPaymentComponent);
  fixture.componentRef.setInput('fieldConfig', configs[tapped]);
  const settle = async (): Promise<void> => {
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  };
  await settle();
  const hands = handsOn(fixture.nativeElement as HTMLElement, settle);
  return {
    ...hands,
    asked,
    configs,
    modal,
    settle,
    wheels,
    control: groups[0].formGroup.controls[blocks[0][0].name],
    values: () => groups.map(({ formGroup }) => formGroup.value as unknown),
    inView: () => hands.texts('.slot:not([inert]) :is(label, h2), .count').join(', '),
    rows: () => hands.texts('.caption'),
    picked: () => hands.texts('.picked .caption'),
  };
}

describe('the steps', () => {
  it('are the visible fields that have an editor, of all blocks', async () => {
    const hidden = field('hidden', 'input', { visual: { hideBySetting: true } });
    const { all, inView } = await open(
      [[field('a1'), hidden, field('a2', 'checkbox'), field('tabs', 'tabBar')], [field('b1')]],
      2,
    );
    expect(inView()).toBe('a2, 2 из 3');
    expect(all('.slot').map((slot) => slot.hasAttribute('inert'))).toEqual([true, false, true]);
  });

  it('ask for a recalculation by the field before the new step, and stop at the first and the last', async () => {
    const interactive = field('a1', 'input', { visual: { interactive: true } });
    const { asked, inView, tap } = await open([[interactive, field('a2')], [field('b1')]]);
    for (const caption of ['Назад', 'Далее', 'Далее', 'Далее', 'Назад', 'Назад']) await tap(caption);
    expect(asked).toEqual([true, false, true, false]);
    expect(inView()).toBe('a1, 1 из 3');
  });

  it('take the focus: a line, the title of a list, or the button of the wheels', async () => {
    const { tap } = await open([[field('a'), field('b', 'checkbox'), field('c', 'datepicker'), field('d')]]);
    const focused: (string | undefined)[] = [document.activeElement?.tagName];
    for (let step = 1; step < 4; step++) {
      await tap('Далее');
      focused.push(document.activeElement?.tagName);
    }
    expect(focused).toEqual(['INPUT', 'H2', 'BUTTON', 'INPUT']);
  });

  it('keep their number when one is added; with too few the last is shown, with none the window closes', async () => {
    const hidden = field('a', 'input', { visual: { hideBySetting: true } });
    const { configs, inView, modal, settle } = await open([[hidden, field('b'), field('c')]], 2);
    const showOnly = (names: string): Promise<void> => {
      for (const { field, visual } of configs) visual.hideBySetting.set(!names.includes(field.name));
      return settle();
    };
    await showOnly('abc');
    expect(inView()).toBe('b, 2 из 3');
    await showOnly('a');
    expect(inView()).toBe('a, 1 из 1');
    expect(modal.dismiss).not.toHaveBeenCalled();
    await showOnly('');
    expect(modal.dismiss).toHaveBeenCalledOnce();
  });
});

describe('closing', () => {
  type Editor = Awaited<ReturnType<typeof open>>;

  it.each<[string, boolean[], (editor: Editor) => unknown]>([
    ['"Применить"', [true], ({ tap }) => tap('Применить')],
    [
      'Enter on the last step',
      [true],
      ({ line }) => line().dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true })),
    ],
    ['a tap beside the window', [], ({ all }) => all('.beside')[0].click()],
    ['the swipe back', [], () => TestBed.inject(LoaderControlService).iosSwipeBack$.next()],
  ])('by %s keeps the entry; asks for a recalculation: %j', async (_, asked, close) => {
    const editor = await open([[field('a')]]);
    await editor.type('Текст');
    await close(editor);
    expect([editor.control.value, editor.asked]).toEqual(['Текст', asked]);
    expect(editor.modal.dismiss).toHaveBeenCalledOnce();
  });

  it('by "Сбросить" empties the field in view, not another of the same name', async () => {
    const { asked, line, modal, tap, values } = await open(
      [[field('fio', 'input', { value: 'А' })], [field('fio', 'input', { value: 'Б' })]],
      1,
    );
    await tap('Назад');
    // The keyboard ends its last word.
    line().addEventListener('blur', () => line().dispatchEvent(new Event('input')));
    await tap('Сбросить');
    expect([values(), asked]).toEqual([
      [{ fio: null }, { fio: 'Б' }],
      [false, true],
    ]);
    expect(modal.dismiss).toHaveBeenCalledOnce();
  });
});

describe('a text', () => {
  it.each<[More['mask'], string, string, string]>([
    [undefined, 'Улица 1', 'Улица 1', 'text'],
    [{ TextMask: masks.amount, type: 'amount' }, '1 234 567', '1234567', 'decimal'],
    [{ type: 'amount', stripMask: true }, '1 500,50', '1500.50', 'decimal'],
    [{ type: 'amount', stripMask: true }, '1 500,', '1500', 'decimal'],
    [{ TextMask: masks.docOrganCode, stripMask: true }, '123-456', '123456', 'numeric'],
    [{ TextMask: masks.docOrganCode }, '123-456', '123-456', 'numeric'],
    [{ TextMask: [/[А-Я]/, '-', /\d/, '.', /\d/], stripMask: true, decimalSymbol: '.' }, 'Ж-1.5', 'Ж1.5', 'text'],
    [{ TextMask: masks.phone, stripMask: true }, '+7 (812) 123-4567', '8121234567', 'numeric'],
  ])('in mask %# shows %j and holds %j', async (mask, shown, held, keypad) => {
    const { control, line, type } = await open([[field('a', 'input', { mask })]]);
    await type(shown);
    expect([line().value, control.value, line().getAttribute('inputmode') ?? 'text']).toEqual([shown, held, keypad]);
  });

  it('follows its control, and the beginning of a mask is no value', async () => {
    const { control, line, settle, type } = await open([[field('a', 'input', { mask: { TextMask: masks.phone } })]]);
    control.setValue('9161234567');
    await settle();
    expect(line().value).toBe('+7 (916) 123-4567');
    await type('+7 (');
    expect(control.value).toBe('');
  });
});

it.each<[ComponentType, string, string, string]>([
  ['datepicker', 'day', '2027-03-05', '2027-03-05'],
  ['timePicker', 'time', '14:30:00', '14:30'],
  ['dateTimePicker', 'dayAndTime', '2027-03-05 14:30:00', '2027-03-05 14:30'],
])(
  "%s takes the date picker's answer, and keeps it when the picker is cancelled",
  async (type, asksFor, value, shown) => {
    const { control, tap, texts, wheels } = await open([[field('Когда', type)]]);
    wheels.mockResolvedValueOnce(value).mockResolvedValueOnce(undefined);
    for (const times of [1, 2]) {
      await tap('Когда');
      expect(wheels).toHaveBeenCalledTimes(times);
    }
    expect(wheels).toHaveBeenLastCalledWith(expect.anything(), { asksFor, value, buttonText: 'Готово' });
    expect([control.value, texts('.value')]).toEqual([value, [shown]]);
  },
);

it('the wheels open at the day that the bank has written with points', async () => {
  const { tap, wheels } = await open([[field('Когда', 'datepicker', { value: '05.03.2027' })]]);
  await tap('Когда');
  expect(wheels.mock.lastCall![1]).toMatchObject({ value: '2027-03-05' });
});

describe('a list', () => {
  const options = [
    { value: '1', caption: 'Москва' },
    { value: '2', caption: 'Мурманск' },
    { value: 'lux', caption: 'Псков' },
  ];
  const radios = options.map(({ value, caption }) => ({ value, label: caption, chosen: false }));
  const lists: [ComponentType, unknown, string, string, unknown][] = [
    ['select', '1', 'Москва', 'Мурманск', '2'],
    ['radioGroup', '1', 'Москва', 'Мурманск', '2'],
    ['autocomplete', '1', 'Москва', 'Мурманск', options[1]],
    ['checkbox', 'true', 'Да', 'Нет', false],
  ];

  it.each(lists)('of %s marks what is held, and tells a new choice', async (type, value, before, after, written) => {
    const { control, picked, tap } = await open([[field('a', type, { value, options, radios })]]);
    const told = vi.fn();
    control.valueChanges.subscribe(told);
    expect(picked()).toEqual([before]);
    await tap(after);
    expect(picked()).toEqual([after]);
    expect(told).toHaveBeenCalledExactlyOnceWith(written);
  });

  it.each(lists)('of %s that is read-only takes no tap and is not emptied', async (type, value, _, other) => {
    const { control, modal, tap } = await open([
      [field('a', type, { value, options, radios, visual: { visualDisabled: true } })],
    ]);
    await tap(other);
    await tap('Сбросить');
    expect(control.value).toBe(value);
    expect(modal.dismiss).not.toHaveBeenCalled();
  });

  it('is searched locally by captions and codes, and narrows to the chosen entry', async () => {
    const { line, rows, tap, type } = await open([[field('a', 'autocomplete', { options })]]);
    await type('LU');
    expect(rows()).toEqual(['Псков']);
    await type(' М ');
    expect(rows()).toEqual(['Москва', 'Мурманск']);
    await tap('Москва');
    expect([line().value, rows()]).toEqual(['Москва', ['Москва']]);
  });

  it("shows the bank's newest answer, works on after a failed search, and keeps the chosen entry", async () => {
    const searches = new Map<string, PromiseWithResolvers<SelectItem[]>>();
    const filterFunction = (text: string) => searches.set(text, Promise.withResolvers()).get(text)!.promise;
    const { configs, line, rows, settle, type } = await open([
      [field('a', 'autocomplete', { value: '1', options, filterFunction })],
    ]);
    await type(' МУ');
    await type('Пс');
    searches.get('пс')!.resolve([options[2]]);
    searches.get('му')!.resolve([options[1]]);
    await settle();
    expect([line().value, rows()]).toEqual(['Пс', ['Псков']]);
    expect(configs[0].select.items()).toEqual([options[2], options[0]]);

    await type('x');
    searches.get('x')!.reject(new Error('no answer'));
    await settle();
    expect(rows()).toEqual(['Псков']);
    await type('');
    searches.get('')!.resolve(options);
    await settle();
    expect(rows()).toHaveLength(3);
  });

  it('says that nothing was found once it is searched, and not while the bank is asked or out of reach', async () => {
    const local = await open([[field('a', 'autocomplete', { options })]]);
    const empty = ['Ничего не найдено'];
    await local.type('ы');
    expect(local.texts('[role=status]')).toEqual(empty);

    TestBed.resetTestingModule();
    let search = Promise.withResolvers<SelectItem[]>();
    const filterFunction = () => (search = Promise.withResolvers()).promise;
    const { settle, texts, type } = await open([[field('a', 'autocomplete', { filterFunction })]]);
    const told = [texts('[role=status]')];
    for (const answer of [() => search.resolve([]), () => search.reject(new Error('no answer'))]) {
      await type('ы');
      told.push(texts('[role=status]'));
      answer();
      await settle();
      told.push(texts('[role=status]'));
    }
    expect(told).toEqual([[], [], empty, [], []]);
  });
});
