import { TestBed } from '@angular/core/testing';
import { Validators } from '@angular/forms';
import { describe, expect, it } from 'vitest';
import type { AttachedFile, FieldConfig } from '@app/dynamic-forms/field-config.types';
import { handsOn, showForm } from '../../../testing/dynamic-form';
import { FileAttachmentsComponent } from '../../kit/file-attachments.component';
import { ToastService } from '../../kit/toast.service';

const scan = (name: string, kilobytes = 1): File => new File([new Uint8Array(kilobytes * 1024)], name);
const names = (files: readonly AttachedFile[] | null): string[] => (files || []).map(({ name }) => name);
const toasts = (): unknown[] =>
  TestBed.inject(ToastService)
    .toasts()
    .map(({ message }) => message);

async function choose(tap: (caption: string) => Promise<void>, files: File[]): Promise<void> {
  await tap('Прикрепить файлы');
  const chooser = document.querySelector('input[type=file]')!;
  Object.defineProperty(chooser, 'files', { value: files });
  chooser.dispatchEvent(new Event('change'));
  await new Promise((resolve) => setTimeout(resolve));
  TestBed.tick();
}

async function show(attachment: FieldConfig['attachment']) {
  const page = await showForm([
    { name: 'scans', validators: [Validators.required], component: { type: 'attachment', title: 'Сканы' }, attachment },
  ]);
  return {
    ...page,
    pick: (...files: File[]) => choose(page.tap, files),
    /** What the page shows, and what the form holds. */
    both: () => [page.texts('li'), names(page.control.value)],
  };
}

describe('the web field of files', () => {
  it.each([[['pdf', 'jpg']], ['pdf,jpg']])('takes the types %j and refuses each other file', async (formats) => {
    const { pick, both, texts } = await show({ fileAvailableExpansion: formats });
    expect(texts('p')).toContain('Допустимые форматы: pdf,jpg.');
    await pick(...['a.pdf', 'scan.PDF', 'pdf', 'scan.', 'a.b.jpg'].map((name) => scan(name)));
    expect(both()).toEqual(Array(2).fill(['a.pdf', 'a.b.jpg']));
    expect(toasts()).toEqual(Array(3).fill('Unsupported file type!'));
  });

  it.each([
    [[150], []],
    [
      [60, 40, 1, 30],
      ['0.pdf', '1.pdf'],
    ],
  ])('of files with %j KB keeps what fits into 100', async (sizes, kept) => {
    const { pick, both } = await show({ fileMaxSize: '100' });
    await pick(...sizes.map((size, at) => scan(`${at}.pdf`, size)));
    expect(both()).toEqual([kept, kept]);
    expect(toasts()).toEqual(['Максимальный размер вложения 100 КБ']);
  });

  it('offers the chooser only while it holds no file, and is marked while it needs one', async () => {
    const { both, tap, pick, all, texts, control } = await show({ files: { id: '7', name: `${'д'.repeat(21)}.pdf` } });
    expect([texts('h3'), texts('li')]).toEqual([['Сканы *'], [`${'д'.repeat(20)}...`]]);
    expect(all('.upload, .invalid')).toEqual([]);
    await tap('Удалить');
    expect(all('.upload, .invalid.touched')).toHaveLength(2);
    await pick();
    expect(both()).toEqual([[], []]);
    const file = scan('big.any', 5000);
    await pick(file);
    expect(control.value).toEqual([{ name: 'big.any', file }]);
  });

  it('shows what its control holds, and gives nothing up when it is read-only', async () => {
    const { both, all, control, config, settle } = await show({ files: [{ id: '7', name: 'old.pdf' }] });
    config.visual.visualDisabled.set(true);
    await settle();
    expect(all('button')).toEqual([]);
    control.reset();
    await settle();
    expect([both(), all('.invalid button:disabled').length]).toEqual([[[], []], 1]);
  });
});

describe('FileAttachmentsComponent', () => {
  it('takes a stored file away neither for its type nor along with a picked one', async () => {
    const fixture = TestBed.createComponent(FileAttachmentsComponent);
    const reported: unknown[] = [];
    fixture.componentInstance.fileListChanged.subscribe((files) => reported.push(names(files)));
    fixture.componentInstance.fileRemoved.subscribe(({ name }) => reported.push(name));
    fixture.componentRef.setInput('formats', ['pdf']);
    for (const list of [[{ name: 'old.doc', file: { id: '1' } }], undefined]) {
      fixture.componentRef.setInput('prefillData', list);
      await fixture.whenStable();
    }
    const { tap } = handsOn(fixture.nativeElement, () => fixture.whenStable());
    await choose(tap, [scan('new.pdf')]);
    await tap('Удалить new.pdf');
    expect(reported).toEqual([['old.doc', 'new.pdf'], 'new.pdf', ['old.doc']]);
  });
});
