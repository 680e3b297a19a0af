import { Component, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { NewAccountComponent } from './new-account.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/new-product/account': { readonly currencyCode?: string } | undefined;
  }
}

@Component({
  selector: 'page-new-account',
  imports: [NewAccountComponent, PageComponent],
  template: `
    <app-page noScroll title="Открыть счет" [backBtn]="showBackBtn()">
      <app-new-account [defaultCurrency]="currency" (hideBackBtn)="showBackBtn.set(false)" />
    </app-page>
  `,
})
export class NewAccountPage extends BasePage {
  protected readonly currency = inject(NavigationService).state<'product/new-product/account'>()?.currencyCode;
  protected readonly showBackBtn = signal(true);
}
