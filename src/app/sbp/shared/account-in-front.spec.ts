import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { SbpService } from '../sbp.service';
import { AccountInFront } from './account-in-front';

it('counts only the answer for the account shown, and takes the default when the check fails', async () => {
  const late = Promise.withResolvers<boolean>();
  const sbpSubscriptionIsExist = vi.fn().mockReturnValueOnce(late.promise).mockResolvedValueOnce(false);
  TestBed.configureTestingModule({ providers: [{ provide: SbpService, useValue: { sbpSubscriptionIsExist } }] });
  const account = TestBed.runInInjectionContext(() => new AccountInFront());
  const first = account.check('1', {});
  const second = account.check('2', {});
  expect(account.asking()).toBe(true);
  await second;
  expect(account.asking()).toBe(false);
  late.resolve(true);
  await first;
  expect([account.id(), account.isBound()]).toEqual(['2', false]);

  sbpSubscriptionIsExist.mockRejectedValue({});
  await account.check('3', {}, true);
  expect(account.isBound()).toBe(true);
});
