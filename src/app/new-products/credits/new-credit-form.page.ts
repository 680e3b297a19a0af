import { Component, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { NewCreditFormComponent } from './new-credit-form.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/new-product/credit-form': { readonly id: string };
  }
}

@Component({
  selector: 'page-new-credit-form',
  imports: [NewCreditFormComponent, PageComponent],
  template: `
    <app-page noScroll title="Заявка на кредит" [backBtn]="showBackBtn()">
      <app-new-credit-form [id]="id" (hideBackBtn)="showBackBtn.set(false)" />
    </app-page>
  `,
})
export class NewCreditFormPage extends BasePage {
  protected readonly id = inject(NavigationService).state<'product/new-product/credit-form'>()?.id;
  protected readonly showBackBtn = signal(true);
}
