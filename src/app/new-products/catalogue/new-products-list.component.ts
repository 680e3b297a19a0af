import { Component, inject, resource } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { NewProductsService } from '../new-products.service';
import { NewProductsSliderComponent } from './new-products-slider.component';

const products = [
  { title: 'Карты', icon: 'credit-card', setting: 'REQUEST/OPEN_CARD', page: 'card-details' },
  { title: 'Вклады', icon: 'deposit', setting: 'REQUEST/OPEN_CONTR', page: 'deposit-list' },
  { title: 'Кредиты', icon: 'credit', setting: 'REQUEST/OPEN_CREDIT', page: 'credit-details' },
  { title: 'Счета', icon: 'account', setting: 'REQUEST/OPEN_ACC', page: 'account' },
] as const;

/** What can be opened: the bank's offers, and below them each kind that is switched on. */
@Component({
  selector: 'app-new-products-list',
  imports: [LoadAgainComponent, NewProductsSliderComponent, SvgIconComponent],
  template: `
    <app-new-products-slider [banners]="banners.hasValue() ? banners.value() : undefined" />
    @if (tiles.hasValue()) {
      @for (product of tiles.value(); track product.page) {
        <button type="button" (click)="open(product.page)">
          {{ product.title }}<app-svg-icon [icon]="product.icon" />
        </button>
      }
    } @else if (!tiles.isLoading()) {
      <app-load-again (again)="tiles.reload()" />
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: 16px;
    }
    button {
      display: flex;
      gap: 16px;
      justify-content: space-between;
      align-items: center;
      min-height: 72px;
      margin: 0;
      padding: 12px 16px;
      border: 0;
      border-radius: var(--app-radius-m);
      background: var(--app-paper);
      box-shadow: var(--app-shadow-card);
      color: var(--app-ink);
      font: var(--app-type-sum);
      text-align: start;
    }
    app-svg-icon {
      --icon-size: 32px;
      color: var(--app-green);
    }
  `,
})
export class NewProductsListComponent {
  readonly #navigation = inject(NavigationService);
  readonly #newProducts = inject(NewProductsService);
  readonly #settings = inject(ServerSettingsService);

  protected readonly banners = resource({ loader: () => this.#newProducts.getBanners() });
  protected readonly tiles = resource({
    loader: async () => {
      const keys = products.map(({ setting }) => setting);
      const enabled = await this.#settings.getBooleanSettings('SERVICES/FL', keys);
      return products.filter(({ setting }) => enabled[setting]);
    },
  });

  protected open(page: (typeof products)[number]['page']): void {
    void this.#navigation.forward(`product/new-product/${page}`);
  }
}
