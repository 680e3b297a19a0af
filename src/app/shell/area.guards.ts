import { Injector, inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { AppHelper } from '@app/core/app/app-helper.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { network } from '@app/platform/network';

export const networkGuard: CanActivateFn = async () => {
  const appHelper = inject(AppHelper);
  // Otherwise the customer could not leave the page in view.
  if (inject(NavigationService).isLeaving()) return true;
  if (await network.isOnline()) return true;
  await appHelper.showDisconnectedAlert(false);
  return false;
};

/** Imported lazily: the guard brings the products' code with it, which the first download can do without. */
export const hasProductsGuard: CanActivateFn = async () => {
  const injector = inject(Injector);
  const navigation = inject(NavigationService);
  if (navigation.isReturning()) return true;
  const leaves = navigation.isLeaving();
  // Guards run side by side: without a network `networkGuard` tells why, and no second alert may follow it.
  if (!leaves && !(await network.isOnline())) return false;
  const { HasProductsGuard } = await import('./has-products.guard');
  return injector.get(HasProductsGuard).canActivate(leaves);
};
