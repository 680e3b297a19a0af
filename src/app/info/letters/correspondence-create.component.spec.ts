import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { confirmCancel, refusedForGood } from '@app/core/api/silent-errors';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { DocumentService } from '@app/documents/document.service';
import { ProductsService } from '@app/accounts/products.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { CorrespondenceService, FilesMissing } from '../correspondence.service';
import type { MailMessage } from '../correspondence.types';
import { CorrespondenceCreateComponent } from './correspondence-create.component';

const sendMail = vi.fn();
const setDirection = vi.fn();
const backTo = vi.fn();
const showAlert = vi.fn();
const getSettingsValues = vi.fn();

beforeEach(() => {
  vi.resetAllMocks();
  TestBed.configureTestingModule({
    providers: [
      { provide: AlertsService, useValue: { showAlert } },
      { provide: CorrespondenceService, useValue: { sendMail, setDirection } },
      { provide: DocumentService, useValue: {} },
      { provide: LoaderControlService, useValue: { during: (work: unknown) => work } },
      { provide: NavigationService, useValue: { backTo } },
      { provide: ProductsService, useValue: {} },
      { provide: ServerSettingsService, useValue: { getSettingsValues } },
    ],
  });
});
afterEach(() => vi.restoreAllMocks());

async function open(limit: [size: unknown, unit?: string] = [10, 'MB'], original?: Partial<MailMessage>) {
  getSettingsValues.mockResolvedValue({ 'ATTACH/MAX_TOTAL_SIZE': limit[0], 'ATTACH/FILESIZE_UNIT': limit[1] });
  const fixture = TestBed.createComponent(CorrespondenceCreateComponent);
  fixture.componentRef.setInput('original', original);
  await fixture.whenStable();
  const element: HTMLElement = fixture.nativeElement;
  const pick = async (...bytes: number[]): Promise<void> => {
    const files = bytes.map((size) => Object.defineProperty(new File([], `${size}.pdf`), 'size', { value: size }));
    vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
      Object.defineProperty(this, 'files', { value: files });
      this.dispatchEvent(new Event('change'));
    });
    await fixture.componentInstance.attachFile();
    await fixture.whenStable();
  };
  const send = async (): Promise<void> => {
    fixture.componentInstance.mailForm.controls.description.setValue('Мой ответ');
    await fixture.whenStable();
    [...element.querySelectorAll('button')].find(({ textContent }) => textContent.includes('Отправить'))!.click();
    await fixture.whenStable();
  };
  const attached = (): number => element.querySelectorAll('app-attachment-row').length;
  return { pick, send, attached, form: fixture.componentInstance };
}

const mb = 1024 * 1024;

it.each<[[unknown, string?], number[], string | undefined]>([
  [[10, 'MB'], [6 * mb, 4 * mb], undefined],
  [[10, 'MB'], [6 * mb, 4 * mb + 1], '10 MB'],
  [['500', 'KB'], [512_000], undefined],
  [['500', 'KB'], [512_001], '500 KB'],
  [[1, 'GB'], [90 * mb], undefined],
  [[undefined], [90 * mb], undefined],
])('with a limit of %j a pick of %j bytes is refused for: %s', async (limit, sizes, told) => {
  const { pick, attached } = await open(limit);
  await pick(1);
  await pick(...sizes);
  expect(attached()).toBe(told ? 1 : 1 + sizes.length);
  expect(showAlert.mock.calls.map(([{ message }]) => message as string)).toEqual(
    told ? [`Превышен максимальный размер вложения: ${told}`] : [],
  );
});

it('quotes the letter it answers, and leads to the letters sent', async () => {
  const { send } = await open(undefined, { caption: 'На: Тарифы', description: 'Первая\n\nТретья' });
  await send();
  expect(sendMail.mock.lastCall![0]).toEqual({
    caption: 'На: На: Тарифы',
    description: 'Мой ответ\n\n>> Первая\n\n>> Третья',
    attachments: [],
  });
  expect(setDirection).toHaveBeenCalledWith('outbox');
  expect(backTo).toHaveBeenCalledWith('other/correspondence-list', 'home');
});

it.each<[string, unknown, string[]]>([
  ['a cancelled code', confirmCancel, ['Ошибка сервера']],
  ["the bank's refusal", { errorText: 'Нет прав' }, ['Нет прав']],
  ['an end that was told already', refusedForGood, []],
])('stays open after %s, and tells it once', async (_, error, told) => {
  const { send } = await open(undefined, { description: '' });
  sendMail.mockRejectedValue(error);
  await send();
  await send();
  expect(sendMail).toHaveBeenCalledTimes(2);
  expect(showAlert.mock.calls.map(([{ message }]) => message as string)).toEqual([...told, ...told]);
  expect(backTo).not.toHaveBeenCalled();
});

it('counts a letter as sent when only its files are missing, until he changes it', async () => {
  const { form, send } = await open();
  const { caption } = form.mailForm.controls;
  caption.setValue('Вклад');
  sendMail
    .mockRejectedValueOnce({ errorText: 'Нет прав' })
    .mockRejectedValueOnce(new FilesMissing('скан.png: мало места'));
  await send();
  expect(form.isSent()).toBe(false);
  await send();
  expect(form.isSent()).toBe(true);
  caption.setValue('Ещё о вкладе');
  expect(form.isSent()).toBe(false);
});
