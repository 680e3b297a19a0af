import { Component, computed, inject, input, resource } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ShortContentBlockComponent } from '@app/shared/components/short-content-block/short-content-block.component';
import { ExchangeRatesService } from '@app/payment/exchange-rates.service';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { AmountPipe } from '@app/shared/pipes/amount.pipe';
import { CurrencyNamePipe } from './currency-name.pipe';

/** The bank's rates at a glance. */
@Component({
  selector: 'app-exchange-rates-block',
  imports: [AmountPipe, CurrencyNamePipe, LoadAgainComponent, LoaderComponent, ShortContentBlockComponent],
  template: `
    <app-short-content-block
      title="Курсы валют"
      [offered]="offered()"
      [late]="!rates.hasValue()"
      (clickHeader)="goToExchangePage()"
    >
      @if (rates.isLoading()) {
        <app-loader />
      } @else if (rates.error()) {
        <app-load-again small (again)="rates.reload()" />
      } @else if (quoted().length) {
        <!-- Keyboard users reach the same page through the heading. -->
        <!-- eslint-disable-next-line @angular-eslint/template/click-events-have-key-events, @angular-eslint/template/interactive-supports-focus -->
        <table (click)="goToExchangePage()">
          <thead>
            <tr>
              <td></td>
              <th scope="col">Покупка</th>
              <th scope="col">Продажа</th>
            </tr>
          </thead>
          @for (rate of quoted(); track rate.currencyCode) {
            <tr>
              <th scope="row">{{ rate | currencyName }}</th>
              <td class="app-num">{{ rate.getRate ? (rate.getRate | amount) : '' }}</td>
              <td class="app-num">{{ rate.putRate ? (rate.putRate | amount) : '' }}</td>
            </tr>
          }
        </table>
      }
    </app-short-content-block>
  `,
  styles: `
    app-short-content-block {
      --usual-height: calc(74px + 172 * var(--app-letter-px));
    }
    table {
      width: 100%;
      padding: 0 16px 14px;
      border-collapse: separate;
      border-spacing: 0;
      font: var(--app-type-body);
      /* both rates have room on a narrow phone, however large its text */
      font-size: min(calc(16 * var(--app-px)), 8vw / var(--app-letters));
      overflow-wrap: normal;
    }
    th {
      font-weight: 400;
      text-align: start;
    }
    thead th,
    td {
      width: 4em;
      padding-inline-start: 12px;
      text-align: end;
    }
    thead th {
      color: var(--app-ink-2);
      font-size: 0.8125em;
      line-height: 1.385;
    }
    tr > :first-child {
      width: auto;
      padding-inline-start: 0;
    }
    tr + tr > *,
    thead + tbody > tr > * {
      padding-top: 6px;
    }
  `,
})
export class ExchangeRatesBlockComponent {
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(ExchangeRatesService);

  /** Whether the bank shows its rates. */
  readonly offered = input(true);

  protected readonly rates = resource({
    params: () => (this.offered() ? 'all' : undefined),
    loader: () => this.#service.getRates(),
  });
  readonly #known = computed(() => (this.rates.hasValue() ? this.rates.value() : []));
  protected readonly quoted = computed(() => this.#known().filter(({ getRate, putRate }) => getRate || putRate));

  protected goToExchangePage(): void {
    if (this.#known().length) void this.#navigation.forward('other/exchange-rates', { fromOthers: true });
  }
}
