import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { ApiService } from '../api/api.service';
import { ServerSettingsService } from './server-settings.service';

const get = vi.fn();
let settings: ServerSettingsService;

beforeEach(() => {
  get.mockReset();
  TestBed.configureTestingModule({ providers: [{ provide: ApiService, useValue: { get } }] });
  settings = TestBed.inject(ServerSettingsService);
});

it('asks for a resource once, and again after a failure or when forced', async () => {
  get.mockRejectedValueOnce({}).mockResolvedValue({ 'PAY/CREDIT': '1', 'PAY/INVOICE': 'TRUE' });
  await expect(settings.isEnabledSetting('SERVICES/FL', 'PAY/CREDIT')).rejects.toEqual({});
  const read = (): Promise<unknown> =>
    settings.getBooleanSettings('SERVICES/FL', ['PAY/CREDIT', 'PAY/INVOICE', 'PAY/SERVICE']);
  expect(await Promise.all([read(), settings.isEnabledSetting('SERVICES/FL', 'PAY/CREDIT')])).toEqual([
    { 'PAY/CREDIT': true, 'PAY/INVOICE': false, 'PAY/SERVICE': false },
    true,
  ]);
  expect(get).toHaveBeenCalledTimes(2);

  get.mockResolvedValue({ 'PAY/CREDIT': '0' });
  void settings.getResource('SERVICES/FL', true);
  expect(await settings.isEnabledSetting('SERVICES/FL', 'PAY/CREDIT')).toBe(false);
  expect(get).toHaveBeenCalledTimes(3);
});
