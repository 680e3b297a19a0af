import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { AuthService } from '@app/core/auth/auth.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { type CurrencyRate, ExchangeRatesService } from '@app/payment/exchange-rates.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import type { RefreshEvent } from '@app/shared/components/page/page.types';
import { AmountPartPipe } from '@app/shared/pipes/amount-part.pipe';
import { AmountPipe } from '@app/shared/pipes/amount.pipe';
import { CurrencyNamePipe } from '../shared/currency-name.pipe';

/** The rates of the bank, each of which begins an exchange, and those of the central bank. */
@Component({
  selector: 'app-exchange-rates',
  imports: [
    AmountPartPipe,
    AmountPipe,
    ButtonComponent,
    CurrencyNamePipe,
    LoadAgainComponent,
    LoaderComponent,
    NgTemplateOutlet,
  ],
  templateUrl: './exchange-rates.component.html',
  styleUrl: './exchange-rates.component.css',
})
export class ExchangeRatesComponent {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #serverSettings = inject(ServerSettingsService);
  readonly #service = inject(ExchangeRatesService);

  protected readonly sides = ['buy', 'sell'] as const;
  protected readonly loading: ScreenLoading<readonly CurrencyRate[]> = new ScreenLoading(
    () => this.#service.getRates(true),
    // Old rates must not pass for new ones.
    { loader: false, alert: () => !!this.rates(), atOnce: false },
  );
  protected readonly rates = this.loading.data;
  protected readonly isExchange = signal(false);
  protected readonly userIsLoggedIn = inject(AuthService).checkUserLogon();
  protected readonly showButton = computed(() => this.userIsLoggedIn && this.isExchange());
  protected readonly quoted = computed(() => (this.rates() ?? []).filter(({ getRate, putRate }) => getRate || putRate));
  protected readonly official = computed(() => (this.rates() ?? []).filter(({ cbrfRate }) => cbrfRate));

  constructor() {
    void this.loadRatesAndSettings();
  }

  async loadRatesAndSettings(refreshEvent?: RefreshEvent): Promise<void> {
    void this.#serverSettings.isEnabledSetting('SERVICES/FL', 'PAY/SELF_CONVERSION').then(
      (enabled) => this.isExchange.set(enabled),
      () => undefined,
    );
    await this.loading.load();
    void refreshEvent?.target.complete();
  }

  /** `exchangeType` is the bank's view: with "buy" the customer sells. */
  protected async goSelfconv(exchangeType?: 'buy' | 'sell', currencyCode = ''): Promise<void> {
    if (!this.isExchange()) return;
    if (exchangeType === 'buy' && !(await this.#canSell(currencyCode))) return;
    const template = { exchangeType, currencyCode };
    await this.#navigation.forward('currency-exchange', exchangeType && { template });
  }

  async #canSell(currencyCode: string): Promise<boolean> {
    try {
      if (await this.#here(this.#loader.during(this.#service.getSelfconvAccProduct(currencyCode)))) return true;
    } catch (error) {
      await this.#alerts.showFailure(error);
      return false;
    }
    await this.#alerts.showInfoAlert('Нет доступных счетов/карт для продажи валюты', 'Закрыть');
    return false;
  }
}
