import { Injectable, inject } from '@angular/core';
import { AuthService } from '@app/core/auth/auth.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { ProductsService } from '@app/accounts/products.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';

const resource = 'SERVICES/FL';

/** Where the bank wishes it, payments are closed to customers who have nothing to pay from. */
@Injectable({ providedIn: 'root' })
export class HasProductsGuard {
  readonly #alerts = inject(AlertsService);
  readonly #auth = inject(AuthService);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);
  readonly #settings = inject(ServerSettingsService);

  /** Who `leaves` a page is never kept there: when nobody can say whether he has products, he goes home. */
  async canActivate(leaves = false): Promise<boolean> {
    try {
      const [wanted, hasProducts] = await this.#loader.during(
        Promise.all([
          this.#settings.isEnabledSetting(resource, 'OTHER/MESSAGE_ABOUT_NO_PRODUCTS/ENABLE'),
          this.#products.hasProducts(),
        ]),
      );
      if (!wanted || hasProducts) return true;
      if (this.#auth.checkUserLogon()) await this.#explain();
    } catch (error) {
      // The lock may have fallen while the bank was silent.
      if (!this.#auth.checkUserLogon()) return false;
      if (leaves) void this.#goHome();
      else await this.#alerts.showFailure(error);
    }
    return false;
  }

  readonly #goHome = (): Promise<boolean> =>
    this.#navigation.root('home', undefined, { animated: true, animationDirection: 'back' });

  async #explain(): Promise<void> {
    const key = 'OTHER/MESSAGE_ABOUT_NO_PRODUCTS/TEXT';
    const text = (await this.#settings.getSettingValue(resource, key))[key];
    await this.#alerts.showInfoAlert(
      String(text || 'Операция недоступна. У вас нет открытых продуктов'),
      'Закрыть',
      this.#goHome,
    );
  }
}
