import { TestBed } from '@angular/core/testing';
import { Validators } from '@angular/forms';
import { BehaviorSubject } from 'rxjs';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiUrlService } from '@app/core/api/api-url.service';
import { masks } from '@app/core/utils/masks';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { showForm } from '../../../testing/dynamic-form';
import type { AttachedFile, ComponentType, FieldSetup } from '../field-config.types';
import { ModalPaymentService } from '../modal-payment.service';

type More = Partial<FieldSetup>;

const alerts = { showAlert: vi.fn(), closed: vi.fn<() => Promise<boolean>>() };

async function show(type: ComponentType, more: More = {}) {
  const shown = await showForm([{ name: 'a.b', component: { type, title: 'Поле' }, ...more }], {
    mobile: true,
    providers: [
      { provide: AlertsService, useValue: alerts },
      { provide: ApiUrlService, useValue: { getApiUrl: () => new BehaviorSubject('https://bank.test') } },
    ],
  });
  const mps = TestBed.inject(ModalPaymentService);
  const asked: boolean[] = [];
  mps.reCalc$.subscribe((wanted) => asked.push(wanted));
  const set = (value: unknown): Promise<void> => {
    shown.control.setValue(value);
    return shown.settle();
  };
  const chosen = () => shown.all('[aria-checked="true"]').map((one) => one.ariaLabel ?? one.textContent.trim());
  return { ...shown, mps, asked, set, chosen };
}

beforeEach(() => {
  alerts.showAlert.mockReset();
  alerts.closed.mockResolvedValue(true);
  vi.stubGlobal(
    'ResizeObserver',
    class {
      observe = vi.fn();
      disconnect = vi.fn();
    },
  );
});
afterEach(() => vi.unstubAllGlobals());

describe('a box', () => {
  const options = [{ value: '2', caption: 'Два' }];

  it.each<[ComponentType, More, string | undefined]>([
    ['input', { value: 'Иванов' }, 'Иванов'],
    ['input', { value: 0 }, '0'],
    ['input', { value: '9161234567', mask: { TextMask: masks.phone } }, '+7 (916) 123-4567'],
    ['input', { value: '1234567.5', mask: { TextMask: masks.amount } }, '1 234 567,5'],
    ['input', { value: '-1.234', mask: { TextMask: masks.amount } }, '-1,234'],
    ['input', { value: '1234567', mask: { TextMask: masks.docOrganCode } }, '1234567'],
    ['datepicker', { value: '2027-03-05' }, '2027-03-05'],
    ['datepicker', { value: '2027-03-05T00:00:00' }, '2027-03-05'],
    ['timePicker', { value: '14:30:00.000' }, '14:30'],
    ['dateTimePicker', { value: '2027-03-05 14:30:00' }, '2027-03-05 14:30'],
    ['select', { value: '2', options }, 'Два'],
    ['select', { value: 2, options }, 'Два'],
    ['radioGroup', { value: '2', radios: [{ value: '2', label: 'Два', chosen: false }] }, 'Два'],
    ['autocomplete', { value: '2', options }, 'Два'],
    ['autocomplete', { value: { value: '3', caption: 'Три' }, options }, 'Три'],
  ])('of %s shows %j at once as %j, and nothing when it is emptied', async (type, more, text) => {
    const { texts, set } = await show(type, more);
    expect(texts('.value')[0]).toBe(text);
    await set(null);
    expect(texts('.value')).toEqual([]);
  });

  it('follows its configuration, and is marked once it is touched and wrong', async () => {
    const { all, texts, config, control, settle } = await show('select', { validators: [Validators.required] });
    expect(all('.invalid')).toEqual([]);
    config.visual.mandatory.set(true);
    control.markAsTouched();
    await settle();
    expect(texts('.invalid .label')).toEqual(['Поле*']);
    control.setValue('2');
    config.select.items.set(options);
    await settle();
    expect([texts('.value'), all('.invalid')]).toEqual([['Два'], []]);
  });
});

it.each<ComponentType>(['checkbox', 'tabBar', 'carousel'])('%s tells screen readers that it is wrong', async (type) => {
  const { all, control, settle } = await show(type, { validators: [Validators.required] });
  const errors = () => all('*').filter((one) => /ошибка$/.test(one.ariaLabel ?? one.textContent.trim()));
  expect(errors()).toEqual([]);
  control.markAsTouched();
  await settle();
  expect(errors()).not.toEqual([]);
});

it('a switch tells its change, asks the bank a moment later, and can be set back', async () => {
  const { all, asked, form, mps, set } = await show('checkbox', { value: '1' });
  const [toggle] = all<HTMLIonToggleElement>('ion-toggle');
  const told = vi.fn();
  form.valueChanges.subscribe(told);
  expect(toggle.checked).toBe(false);
  toggle.checked = true;
  toggle.dispatchEvent(new CustomEvent('ionChange'));
  expect(told).toHaveBeenCalledWith({ 'a.b': true });
  expect(asked).toEqual([]);
  await mps.due;
  expect(asked).toEqual([true]);
  await set('false');
  await vi.waitFor(() => expect(toggle.checked).toBe(false));
});

describe('tabs and pictures', () => {
  const items = ['a', 'b', 'c'].map((code) => ({ code, caption: code, imageUrl: `/${code}.png` }));
  const lists = (list: More['tabs']): More => ({ tabs: list, carousel: list });

  it.each<[ComponentType, More, string | null]>([
    ['tabBar', lists({ items }), 'a'],
    ['tabBar', lists({ items, selectedItem: { code: 'c' } }), 'c'],
    ['tabBar', { ...lists({ items, selectedItem: { code: 'c' } }), value: 'b' }, 'b'],
    ['tabBar', { ...lists({ items }), visual: { visualDisabled: true } }, null],
    ['tabBar', {}, null],
    ['carousel', lists({ items }), 'b'],
    ['carousel', lists({ items, selectedItem: { code: 'c' } }), 'c'],
    ['carousel', lists({ items: items.slice(0, 1) }), 'a'],
  ])('%s %# starts with what it shows, without asking the bank', async (type, more, code) => {
    const { asked, chosen, control, mps } = await show(type, more);
    await mps.due;
    expect([control.value, chosen()[0] ?? null, asked]).toEqual([code, code, []]);
  });

  it.each<[ComponentType, string]>([
    ['tabBar', 'a'],
    ['carousel', 'b'],
  ])('%s begins with one of the entries that come later', async (type, code) => {
    const { config, control, settle } = await show(type);
    expect(control.value).toBeNull();
    config[type === 'tabBar' ? 'tabs' : 'carousel'].items.set(items);
    await settle();
    expect(control.value).toBe(code);
  });

  it('nothing is chosen that the customer has not seen, and the bank learns of what he sees later', async () => {
    const hidden = { ...lists({ items }), visual: { hideBySetting: true } };
    const { asked, config, control, mps, settle } = await show('tabBar', hidden);
    expect(control.value).toBeNull();
    config.visual.hideBySetting.set(false);
    await settle();
    await mps.due;
    expect([control.value, asked]).toEqual(['a', [true]]);
  });

  it('the entry that the bank names is found by its code, be it a text or a number', async () => {
    const numbered = [1, 2].map((code) => ({ code: code as unknown as string, caption: `Вид ${code}` }));
    expect((await show('tabBar', lists({ items: numbered, selectedItem: { code: '2' } }))).chosen()).toEqual(['Вид 2']);
  });

  it.each<[ComponentType, boolean[]]>([
    ['tabBar', [true]],
    ['carousel', []],
  ])('%s takes a tap unless it is read-only, and follows its control', async (type, questions) => {
    const { asked, chosen, config, control, mps, set, tap } = await show(type, lists({ items }));
    await tap('c');
    await mps.due;
    expect([control.value, asked]).toEqual(['c', questions]);
    config.visual.visualDisabled.set(true);
    await set('a');
    await tap('b');
    expect([control.value, chosen()]).toEqual(['a', ['a']]);
  });

  it('the picture that is moved into the middle is chosen', async () => {
    const { all, config, control } = await show('carousel', lists({ items }));
    expect(all<HTMLImageElement>('img')[0].src).toBe('https://bank.test/a.png');
    const slides = config.nativeElement!;
    Object.defineProperties(slides, {
      clientWidth: { value: 400 },
      scrollWidth: { value: 1020 },
      scrollLeft: { value: 620, writable: true },
    });
    for (const event of ['pointerdown', 'scroll']) slides.dispatchEvent(new Event(event));
    await vi.waitFor(() => expect(control.value).toBe('c'));
    // Tab and screen readers bring into view what they come to.
    slides.scrollLeft = 0;
    for (const event of ['click', 'focusin']) {
      for (const one of ['pointerdown', event, 'scroll']) slides.dispatchEvent(new Event(one));
      await new Promise((resolve) => setTimeout(resolve, 150));
      expect(control.value, event).toBe('c');
    }
  });
});

describe('attachments', () => {
  const wrongType = 'Неподдерживаемый тип файла!';
  const limits = { fileAvailableExpansion: ['pdf', 'jpg'], fileMaxSize: '1000' };
  const headers = () => alerts.showAlert.mock.calls.map(([{ header }]) => header as string);

  async function showFiles(attachment: More['attachment'], more: More = {}) {
    const shown = await show('attachment', { attachment, ...more });
    return {
      ...shown,
      held: () => ((shown.control.value ?? []) as AttachedFile[]).map(({ name }) => name),
      async pick(names: string[], kilobytes = 1) {
        await shown.tap('Прикрепить файлы');
        const chooser = document.querySelector('input[type="file"]')!;
        const value = names.map((name) => new File([new Uint8Array(kilobytes * 1024)], name));
        Object.defineProperty(chooser, 'files', { value }).dispatchEvent(new Event('change'));
        await new Promise((resolve) => setTimeout(resolve));
        await shown.settle();
      },
    };
  }

  it.each<[More['attachment'], string[], number, string[], string[]]>([
    [limits, ['a.PDF', 'b.exe', 'IMG_0412.jpeg'], 1, ['a.PDF', 'IMG_0412.jpeg'], [wrongType]],
    [{ fileAvailableExpansion: '' }, ['a.exe', 'b.', 'c'], 2000, ['a.exe'], [wrongType, wrongType]],
    [limits, ['a.pdf', 'b.pdf'], 600, [], ['Превышен максимальный размер вложения: 1000 Кбайт.']],
    [{ fileMaxSize: 0 }, ['a.pdf'], 1, [], ['Превышен максимальный размер вложения: 0 Кбайт.']],
  ])('with the limits %j and the files %j of %i KB each, take %j', async (attachment, names, size, taken, told) => {
    const { held, pick, texts } = await showFiles(attachment);
    await pick(names, size);
    expect([held(), texts('.file'), headers()]).toEqual([taken, taken, told]);
  });

  it('limit the size of each pick by itself, and can remove stored files, too', async () => {
    const { held, pick, tap } = await showFiles({ ...limits, files: { id: '1', fileName: 'old.pdf' } });
    await pick(['a.pdf'], 600);
    await pick(['a.pdf'], 600);
    expect(held()).toEqual(['old.pdf', 'a.pdf', 'a.pdf']);
    await tap('Удалить old.pdf');
    await tap('Удалить a.pdf');
    expect(held()).toEqual(['a.pdf']);
  });

  it('remove exactly the files that were tapped, also before the rows are redrawn', async () => {
    const { all, held, pick } = await showFiles(limits);
    await pick(['a.pdf', 'b.pdf', 'c.pdf']);
    const [a, b] = all<HTMLElement>('.file button');
    for (const cross of [a, a, b]) cross.click();
    expect(held()).toEqual(['c.pdf']);
  });

  it('tell of the next refused file when the last alert is read, and of none after the lock', async () => {
    const read = Promise.withResolvers<boolean>();
    alerts.closed.mockReturnValueOnce(read.promise).mockResolvedValue(false);
    const { pick } = await showFiles(limits);
    await pick(['a', 'b', 'c']);
    expect(headers()).toHaveLength(1);
    read.resolve(true);
    await new Promise((resolve) => setTimeout(resolve));
    expect(headers()).toHaveLength(2);
  });

  it('that are read-only show their files and offer nothing', async () => {
    const { all, texts } = await showFiles(
      { files: [{ id: '1', name: 'old.pdf' }] },
      { visual: { visualDisabled: true } },
    );
    expect([texts('.file'), all('button:enabled')]).toEqual([['old.pdf'], []]);
  });

  it.each<[More, string]>([
    [
      {},
      'Загрузите сканы или фотографии подписанного документа. Формат файлов: pdf,jpg. Максимальный размер файлов вложений: 1000 Кбайт.',
    ],
    [{ attachment: { fileMaxSize: '0' } }, 'Загрузите сканы или фотографии подписанного документа.'],
    [{ component: { type: 'attachment', tooltip: 'Паспорт' } }, 'Паспорт'],
  ])('show a hint on what to attach: %#', async (more, hint) => {
    expect((await showFiles(limits, more)).texts('p')).toEqual([hint]);
  });
});
