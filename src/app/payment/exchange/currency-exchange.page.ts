import { Component, inject, viewChild } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular/common';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { PaymentPrefill } from '../base-payment.component';
import { CurrencyExchangeComponent } from './currency-exchange.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/currency-exchange': CurrencyExchangeState | undefined;
  }
}

interface CurrencyExchangeState {
  /** A template, a finished exchange, or only what to buy or sell. */
  template?: PaymentPrefill;
  /** When set, the form edits this template and exchanges nothing. */
  templateId?: string;
}

@Component({
  selector: 'page-currency-exchange',
  imports: [CurrencyExchangeComponent, PageComponent],
  template: `
    <app-page backBtn noScroll title="Обмен валюты">
      <app-currency-exchange [template]="state.template" [templateId]="state.templateId" />
    </app-page>
  `,
})
export class CurrencyExchangePage extends BasePage implements ViewWillEnter {
  protected readonly state = inject(NavigationService).state<'payment/currency-exchange'>() ?? {};
  protected readonly form = viewChild.required(CurrencyExchangeComponent);

  ionViewWillEnter(): void {
    void this.form().refresh();
  }
}
