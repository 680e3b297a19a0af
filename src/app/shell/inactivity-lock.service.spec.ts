import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { AuthService } from '@app/core/auth/auth.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { RequestForCashLoanService } from '@app/new-products/request-for-cash-loan.service';
import { clipboard } from '@app/platform/clipboard';
import { LoaderControlService } from '@app/shared/components/loader/loader-control.service';
import { InactivityLock } from './inactivity-lock.service';

it('leaves no secret of the customer behind', async () => {
  const forgotten = vi.spyOn(clipboard, 'forgetSecret').mockResolvedValue();
  const root = vi.fn(async () => true);
  const updateNotificationState = vi.fn();
  const navigation = { current: () => 'home', hold: () => () => undefined, root };
  TestBed.configureTestingModule({
    providers: [
      { provide: NavigationService, useValue: navigation },
      { provide: RequestForCashLoanService, useValue: { updateNotificationState } },
      { provide: LoaderControlService, useValue: { enableLoader: vi.fn() } },
    ],
  });
  const auth = TestBed.inject(AuthService);
  vi.spyOn(auth, 'canEnterPin').mockResolvedValue({ canEnterPin: true, useFingerprint: true });
  auth.setPin('2749');

  await TestBed.inject(InactivityLock).reAuthenticate();
  expect(root).toHaveBeenCalledWith('pin', { fingerprint: true }, { force: true });
  expect([auth.checkUserLogon(), auth.userPassword$.value]).toEqual([false, '']);
  expect(forgotten).toHaveBeenCalledOnce();
  await vi.waitFor(() => expect(updateNotificationState).toHaveBeenCalledWith(false));
});
