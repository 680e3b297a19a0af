import { Injectable, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { ProductsService } from '@app/products/products.service';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';

const resource = 'SERVICES/FL';

/** Where the bank wishes it, payments are closed to customers who have nothing to pay from. */
@Injectable({ providedIn: 'root' })
export class HasProductsGuard {
  readonly #alerts = inject(AlertsService);
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);
  readonly #settings = inject(ServerSettingsService);

  async canActivate(): Promise<boolean> {
    try {
      const [wanted, hasProducts] = await Promise.all([
        this.#settings.isEnabledSetting(resource, 'OTHER/MESSAGE_ABOUT_NO_PRODUCTS/ENABLE'),
        this.#products.hasProducts(),
      ]);
      if (!wanted || hasProducts) return true;
      await this.#explain();
    } catch {
      // Nobody knows whether he may enter.
    }
    return false;
  }

  async #explain(): Promise<void> {
    const key = 'OTHER/MESSAGE_ABOUT_NO_PRODUCTS/TEXT';
    const text = (await this.#settings.getSettingValue(resource, key))[key];
    await this.#alerts.showInfoAlert(
      String(text || 'Операция недоступна. У вас нет открытых продуктов'),
      'Закрыть',
      () => this.#navigation.root('home', undefined, { animated: true, animationDirection: 'back' }),
    );
  }
}
