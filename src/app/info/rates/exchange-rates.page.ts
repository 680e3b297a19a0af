import { Component, inject, viewChild } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { RefreshEvent } from '@app/shared/components/page/page.types';
import type { TabBarConfig } from '@app/shared/components/tab-bar/tab-bar.types';
import { ExchangeRatesComponent } from './exchange-rates.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/exchange-rates': { readonly fromOthers: true } | undefined;
  }
}

/** Open to everybody, also before the sign-in. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'exchange-rates-page',
  imports: [ExchangeRatesComponent, PageComponent],
  template: `
    <app-page title="Курсы валют" refresher [backBtn]="backBtn" [tabBar]="tabBarConfig" (refresh)="onRefresh($event)">
      <app-exchange-rates />
    </app-page>
  `,
})
export class ExchangeRatesPage {
  protected readonly backBtn = !!inject(NavigationService).state<'other/exchange-rates'>()?.fromOthers;
  protected readonly tabBarConfig: TabBarConfig | null = this.backBtn
    ? null
    : { active: 'other/exchange-rates', tabBar: 'login' };
  protected readonly list = viewChild.required(ExchangeRatesComponent);

  protected onRefresh(event: RefreshEvent): void {
    void this.list().loadRatesAndSettings(event);
  }
}
