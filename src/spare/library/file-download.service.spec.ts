/*
 * Tests both ways a file reaches the customer, with the request and the viewer replaced by mocks.
 * If saving or opening is asked for, the file is fetched as a blob and handed on; otherwise its
 * path opens in a browser window.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { AttachmentService } from '@app/core/utils/attachment.service';
import { ConfigUtilService } from './config-util.service';
import { FileDownloadService } from './file-download.service';

const get = vi.fn();
const extractAttachment = vi.fn();
let service: FileDownloadService;

beforeEach(() => {
  // The mocks outlive a single test, so recorded calls and queued answers are dropped before each.
  vi.resetAllMocks();
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiService, useValue: { get } },
      { provide: AttachmentService, useValue: { extractAttachment } },
    ],
  });
  service = TestBed.inject(FileDownloadService);
});

it.each([
  [true, false],
  [false, true],
])('hands the file to the viewer, and tells a failure: save %s, open %s', async (save, open) => {
  const pdf = new Blob(['%PDF'], { type: 'application/pdf' });
  // Queued in order: the first request gets the file, the second fails.
  get.mockResolvedValueOnce(pdf).mockRejectedValueOnce({ errorText: 'Нет файла' });
  expect(await service.getFile('print/1', save, 'a.pdf', open)).toBe('print/1');
  await expect(service.getFile('print/2', save, 'a.pdf', open)).rejects.toEqual({ errorText: 'Нет файла' });
  expect(get).toHaveBeenCalledWith('rest/personal/print/1', { responseType: 'blob' });
  // Exactly one call: the failed request must hand nothing to the viewer.
  expect(extractAttachment.mock.calls).toEqual([[pdf, 'a.pdf', 'application/pdf']]);
});

it('opens the path in the personal area, and fails without its address', async () => {
  const opened = vi.spyOn(window, 'open').mockReturnValue(null);
  // Registered before the checks, so `window.open` is restored even when one of them fails.
  onTestFinished(() => opened.mockRestore());
  // Has to come before the configuration is set below, as it needs the address to be absent.
  await expect(service.getFile('print/1')).rejects.toThrow();
  TestBed.inject(ConfigUtilService).adminConfig = { persURL: 'https://bank.example/' };
  await service.getFile('print/1');
  // A single address also shows that the failed attempt opened no window.
  expect(opened.mock.calls.map(([address]) => address)).toEqual(['https://bank.example/print/1']);
});
