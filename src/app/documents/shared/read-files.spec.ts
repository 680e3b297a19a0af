import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Capacitor } from '@capacitor/core';
import { afterEach, expect, it, vi } from 'vitest';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { readFiles } from './read-files';

@Component({ template: '' })
class Form {
  readonly read = readFiles();
}

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it('delivers the files that can be read, whatever becomes of them, and names the others', async () => {
  vi.useFakeTimers();
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true);
  const showErrorAlert = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: AlertsService, useValue: { showErrorAlert, closed: () => Promise.resolve(true) } },
      { provide: LoaderControlService, useValue: { loaderTimer: 60_000, during: (work: unknown) => work } },
    ],
  });
  const { read } = TestBed.createComponent(Form).componentInstance;
  const file = (name: string, changed: object = {}) =>
    Object.assign(new File(['скан'], name, { type: 'image/png' }), changed);
  const film = Object.defineProperty(file('фильм.mp4'), 'size', { value: 2 ** 30 });
  const scan = file('скан.png');

  const reading = read([
    file('облако.pdf', { arrayBuffer: () => Promise.reject(new Error('gone')) }),
    scan,
    file('вечность.pdf', { arrayBuffer: () => new Promise(() => undefined) }),
    film,
  ]);
  await vi.advanceTimersByTimeAsync(60_000);
  const delivered = await reading;

  expect(delivered.map(({ name, file }) => [name, file.type, file === scan])).toEqual([
    ['скан.png', 'image/png', false],
  ]);
  expect(await delivered[0].file.text()).toBe('скан');
  expect(showErrorAlert).toHaveBeenCalledExactlyOnceWith(
    expect.stringMatching(
      /^облако\.pdf: Файл не читается.*\nвечность\.pdf: Файл не читается.*\nфильм\.mp4: Файл больше/,
    ),
  );
});
