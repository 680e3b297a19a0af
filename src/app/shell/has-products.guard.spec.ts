import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { ProductsService } from '@app/products/products.service';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';
import { HasProductsGuard } from './has-products.guard';

const standard = 'Операция недоступна. У вас нет открытых продуктов';

it.each([
  ['with products', true, () => Promise.resolve(true), '', true, undefined],
  ['without the switch', false, () => Promise.resolve(false), '', true, undefined],
  ['without products', true, () => Promise.resolve(false), 'Откройте счёт', false, 'Откройте счёт'],
  ['without products and words', true, () => Promise.resolve(false), '', false, standard],
  ['when nobody knows', true, () => Promise.reject(new Error('500')), '', false, undefined],
])('payments %s', async (_, enabled, hasProducts, text, allowed, told) => {
  const showInfoAlert = vi.fn();
  const settings = {
    isEnabledSetting: () => Promise.resolve(enabled),
    getSettingValue: () => Promise.resolve({ 'OTHER/MESSAGE_ABOUT_NO_PRODUCTS/TEXT': text }),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: AlertsService, useValue: { showInfoAlert } },
      { provide: NavigationService, useValue: {} },
      { provide: ProductsService, useValue: { hasProducts } },
      { provide: ServerSettingsService, useValue: settings },
    ],
  });
  expect(await TestBed.inject(HasProductsGuard).canActivate()).toBe(allowed);
  expect(showInfoAlert.mock.calls.map(([message]) => message as string)).toEqual(told ? [told] : []);
});
