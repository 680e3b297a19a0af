import { afterEach, expect, it, vi } from 'vitest';
import { pickFiles } from './file-picker';

afterEach(() => vi.restoreAllMocks());

it('opens a new chooser in the tap for each pick, and settles also when it is closed without one', async () => {
  const opened: HTMLInputElement[] = [];
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    opened.push(this);
  });
  const scan = new File(['scan'], 'scan.pdf');
  const pick = (end: 'change' | 'cancel', files: File[]): Promise<File[]> => {
    const picked = pickFiles();
    const chooser = opened.at(-1)!;
    Object.defineProperty(chooser, 'files', { value: files });
    chooser.dispatchEvent(new Event(end));
    return picked;
  };

  expect(await pick('change', [scan])).toEqual([scan]);
  expect(await pick('cancel', [])).toEqual([]);
  expect(await pick('change', [scan])).toEqual([scan]);
  expect(new Set(opened).size).toBe(3);
  expect(opened.some((chooser) => chooser.isConnected)).toBe(false);
});
