import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { SecureStorageService } from '@app/core/storage/secure-storage.service';

/** Holds the sign-in pages until the secure store, which knows the customer, can be read. */
export const storageReadyGuard: CanActivateFn = () =>
  firstValueFrom(inject(SecureStorageService).ready$.pipe(filter(Boolean)));

/** Sends a customer who has a PIN from the login page to the PIN page. */
export const canEnterPinGuard: CanActivateFn = async () => {
  const auth = inject(AuthService);
  const navigation = inject(NavigationService);
  await firstValueFrom(inject(SecureStorageService).ready$.pipe(filter(Boolean)));
  // If the store can't be read, somebody is registered on this phone: an empty store would have said so.
  const held = { canEnterPin: true, useFingerprint: false };
  const { canEnterPin, useFingerprint } = await auth.canEnterPin().catch(() => held);
  if (!canEnterPin) return true;
  void navigation.root('pin', { fingerprint: useFingerprint, mode: 'auth' }, { keep: true, force: true });
  return false;
};
