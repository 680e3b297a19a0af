import { TestBed } from '@angular/core/testing';
import type { ActivatedRouteSnapshot, RouterStateSnapshot } from '@angular/router';
import { expect, it, vi } from 'vitest';
import { AuthService } from '@app/core/auth/auth.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { network } from '@app/platform/network';
import { ProductsService } from '@app/accounts/products.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { hasProductsGuard } from './area.guards';
import { HasProductsGuard } from './has-products.guard';

const standard = 'Операция недоступна. У вас нет открытых продуктов';

let signedIn: boolean;

function failAfterLock(): Promise<boolean> {
  signedIn = false;
  return Promise.reject('Сбой');
}

it.each([
  ['with products', true, () => Promise.resolve(true), '', true, undefined],
  ['without the switch', false, () => Promise.resolve(false), '', true, undefined],
  ['without products', true, () => Promise.resolve(false), 'Откройте счёт', false, 'Откройте счёт'],
  ['without products and words', true, () => Promise.resolve(false), '', false, standard],
  ['when the products fail', true, () => Promise.reject('Сбой'), '', false, 'Сбой'],
  ['when they fail after the lock', true, failAfterLock, '', false, undefined],
  ['on the way back, with products', true, () => Promise.resolve(true), '', true, undefined, []],
  ['on the way back, without products', true, () => Promise.resolve(false), '', false, standard, []],
  ['on the way back, when the products fail', true, () => Promise.reject('Сбой'), '', false, undefined, ['home']],
])('payments %s', async (_, enabled, hasProducts, text, allowed, told, opened?: string[]) => {
  signedIn = true;
  const root = vi.fn();
  const showInfoAlert = vi.fn();
  const during = vi.fn((work: Promise<unknown>) => work);
  const settings = {
    isEnabledSetting: () => Promise.resolve(enabled),
    getSettingValue: () => Promise.resolve({ 'OTHER/MESSAGE_ABOUT_NO_PRODUCTS/TEXT': text }),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: AlertsService, useValue: { showInfoAlert, showFailure: showInfoAlert } },
      { provide: AuthService, useValue: { checkUserLogon: () => signedIn } },
      { provide: LoaderControlService, useValue: { during } },
      { provide: NavigationService, useValue: { root } },
      { provide: ProductsService, useValue: { hasProducts } },
      { provide: ServerSettingsService, useValue: settings },
    ],
  });
  expect(await TestBed.inject(HasProductsGuard).canActivate(!!opened)).toBe(allowed);
  expect(root.mock.calls.map(([path]) => path as string)).toEqual(opened ?? []);
  expect(during).toHaveBeenCalledOnce();
  expect(showInfoAlert.mock.calls.map(([message]) => message as string)).toEqual(told ? [told] : []);
});

it('without a network the bank is not asked for the products', async () => {
  const isOnline = vi.spyOn(network, 'isOnline').mockResolvedValue(false);
  const canActivate = vi.fn(() => true);
  TestBed.configureTestingModule({ providers: [{ provide: HasProductsGuard, useValue: { canActivate } }] });
  const allowed = await TestBed.runInInjectionContext(() =>
    hasProductsGuard({} as ActivatedRouteSnapshot, {} as RouterStateSnapshot),
  );
  isOnline.mockRestore();
  expect(allowed).toBe(false);
  expect(canActivate).not.toHaveBeenCalled();
});
