import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { NewAccountService } from './new-account.service';

it('asks each time what can be opened and on which terms, and fails with either answer', async () => {
  const api = { get: vi.fn(), post: vi.fn() };
  TestBed.configureTestingModule({ providers: [{ provide: ApiService, useValue: api }] });
  const service = TestBed.inject(NewAccountService);
  const [type, setting] = [{ id: 1 }, { name: 'AGREE_RULES/ENABLED', value: '1' }];
  api.get.mockResolvedValueOnce(type).mockResolvedValueOnce([type, type]).mockResolvedValue([type]);
  api.post.mockResolvedValueOnce({ docSettings: setting }).mockResolvedValueOnce(null).mockRejectedValue('lost');

  expect(await service.getNewAccountData()).toEqual({ accountTypes: [type], docSettings: [setting] });
  expect(await service.getNewAccountData()).toEqual({ accountTypes: [type, type], docSettings: [] });
  await expect(service.getNewAccountData()).rejects.toBe('lost');
});
