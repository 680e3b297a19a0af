import { TestBed } from '@angular/core/testing';
import { files } from '@app/platform/files';
import { Capacitor } from '@capacitor/core';
import { ToastController } from '@ionic/angular/toast-controller';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { AttachmentService } from './attachment.service';
import { getContactList } from './contacts';
import { calculateTruncateLimit } from './text-fitting';

afterEach(() => vi.restoreAllMocks());

describe('a file on the phone', () => {
  const present = vi.fn();
  const create = vi.fn(() => Promise.resolve({ present, onWillDismiss: () => Promise.resolve() }));
  const data = new Blob(['x'], { type: 'application/pdf' });
  let attachments: AttachmentService;

  beforeEach(() => {
    vi.clearAllMocks();
    vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true);
    TestBed.configureTestingModule({ providers: [{ provide: ToastController, useValue: { create } }] });
    attachments = TestBed.inject(AttachmentService);
  });

  it.each([
    ['../../Выписка #2  за май?.xls', 'xls', 'Выписка_2_за_май.xls'],
    ['Ответ 12.05.2027', 'pdf', 'Ответ_12.05.2027.pdf'],
    ['Договор', 'application/msword', 'Договор.doc'],
    ['Фото.JPEG', 'image/jpeg', 'Фото.JPEG'],
    ['Правила', 'Text/Plain; charset=utf-8', 'Правила.txt'],
    ['Подпись.sig', 'application/octet-stream', 'Подпись.sig'],
    ['Схема', 'image/gif; charset=binary', 'Схема.gif'],
    ['Справка', undefined, 'Справка.pdf'],
    ['Справка 12.05.2027', 'application/octet-stream', 'Справка_12.05.2027.pdf'],
    ['Подпись.sig', null, 'Подпись.sig'],
  ])('"%s" of the type "%s" is written as "%s" and opened', async (name, type, written) => {
    const write = vi.spyOn(files, 'write').mockResolvedValue('file:///cache/%D0%B0.xls');
    const open = vi.spyOn(files, 'open').mockResolvedValue();
    await attachments.extractAttachment(data, name, type);
    expect(write).toHaveBeenCalledWith(written, data);
    expect(open).toHaveBeenCalledWith('file:///cache/а.xls');
    expect(create).not.toHaveBeenCalled();
  });

  it.each([
    ['write', 'Не удалось сохранить файл'],
    ['open', 'Нет подходящей программы для открытия файла данного формата'],
  ] as const)('that the phone fails to %s is told in a toast', async (step, message) => {
    vi.spyOn(files, 'write').mockResolvedValue('file:///a');
    vi.spyOn(files, step).mockRejectedValue(new Error('failed'));
    await attachments.extractAttachment(data, 'a', 'image/png');
    expect(create).toHaveBeenCalledWith(expect.objectContaining({ message }));
    expect(present).toHaveBeenCalledOnce();
  });
});

it('lists each phone of the address book once, by name', () => {
  const contacts = [
    { name: { formatted: 'Яна Ли', givenName: 'Яна', familyName: 'Ли' }, phoneNumbers: [{ value: '8 912 345-67-89' }] },
    {
      name: { formatted: 'Анна' },
      nickname: 'Анечка',
      phoneNumbers: [{ value: '+7 (912) 345-67-89' }, { value: '112' }],
    },
    { name: {}, phoneNumbers: [{ value: '9990000000' }] },
    { name: { formatted: 'Без телефона' } },
  ];
  expect(getContactList(contacts)).toEqual([
    { caption: 'Анна', value: '112', searchValue: '12', searchText: 'анечкаанна' },
    { caption: 'Яна Ли', value: '+79123456789', searchValue: '9123456789', searchText: 'яналиянали' },
  ]);
  expect(getContactList(contacts, true).map(({ searchValue }) => searchValue)).toEqual(['112', '79123456789']);
});

it('measures how much text fits once for each size', () => {
  const height = vi.spyOn(HTMLElement.prototype, 'offsetHeight', 'get').mockImplementation(function (
    this: HTMLElement,
  ) {
    return Math.ceil(this.textContent.length / 30) * 22;
  });
  expect(calculateTruncateLimit(240, 16, 22, 2)).toBe(58);
  const measured = height.mock.calls.length;
  expect(calculateTruncateLimit(240, 16, 22, 2)).toBe(58);
  expect(height).toHaveBeenCalledTimes(measured);
  expect(document.body.textContent).toBe('');
});
