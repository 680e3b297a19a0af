import { Injector, inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { network } from '@app/platform/network';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';

export const networkGuard: CanActivateFn = async () => {
  const alerts = inject(AlertsService);
  if (await network.isOnline()) return true;
  await alerts.showAlert({
    header: 'Интернет недоступен',
    message: 'Нет подключения к интернету',
    buttons: ['Закрыть'],
  });
  return false;
};

/** Brings the products with it, which the first page can do without. */
export const hasProductsGuard: CanActivateFn = async () => {
  const injector = inject(Injector);
  const { HasProductsGuard } = await import('./has-products.guard');
  return injector.get(HasProductsGuard).canActivate();
};
