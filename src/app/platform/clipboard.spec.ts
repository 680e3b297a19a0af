import { Capacitor } from '@capacitor/core';
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { clipboard } from './clipboard';

const minute = 60_000;
let held: string;
const writeText = vi.fn(async (text: string) => void (held = text));
const readText = vi.fn((): Promise<string> => Promise.reject(new Error('Not allowed')));

beforeAll(async () => {
  vi.stubGlobal('navigator', Object.assign(Object.create(navigator), { clipboard: { readText, writeText } }));
  await clipboard.write('the browser half is loaded at the first call');
});
beforeEach(() => void vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it.each([
  ['a minute', () => vi.advanceTimersByTimeAsync(minute)],
  ['the lock', () => clipboard.forgetSecret()],
])('clears a copied secret after %s', async (_, pass) => {
  await clipboard.writeSecret('035');
  await vi.advanceTimersByTimeAsync(minute - 1);
  expect(held).toBe('035');
  await pass();
  expect(held).toBe('');
});

it('keeps what was copied after a secret', async () => {
  await clipboard.writeSecret('035');
  await clipboard.write('2200 1200 0007 4471');
  await vi.advanceTimersByTimeAsync(minute);
  expect(held).toBe('2200 1200 0007 4471');
});

it('tries again when the browser has the focus back', async () => {
  await clipboard.writeSecret('035');
  writeText.mockRejectedValueOnce(new Error('Document is not focused'));
  await clipboard.forgetSecret();
  expect(held).toBe('035');
  window.dispatchEvent(new Event('focus'));
  await vi.advanceTimersByTimeAsync(0);
  expect(held).toBe('');
});

it.each([
  ['an iPhone, which forgets it by itself, is left alone', 'ios', 'another app’s text', 0],
  ['Android clears it, also when the clipboard can not be read', 'android', '', 1],
])('a copied secret: %s', async (_, system, left, reads) => {
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true);
  vi.spyOn(Capacitor, 'getPlatform').mockReturnValue(system);
  readText.mockClear();
  await clipboard.writeSecret('035');
  expect(held).toBe('035');
  held = 'another app’s text';
  await vi.advanceTimersByTimeAsync(minute);
  await clipboard.forgetSecret();
  expect(held).toBe(left);
  expect(readText).toHaveBeenCalledTimes(reads);
  vi.restoreAllMocks();
});
