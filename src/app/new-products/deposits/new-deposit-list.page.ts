import { Component } from '@angular/core';
import { PageComponent } from '@app/shared/components/page/page.component';
import { NewDepositListComponent } from './new-deposit-list.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/new-product/deposit-list': undefined;
  }
}

@Component({
  selector: 'page-new-deposit-list',
  imports: [NewDepositListComponent, PageComponent],
  template: `
    <app-page
      backBtn
      defaultPadding
      title="Открыть вклад"
      [iconBtns]="['filter-with-indent']"
      (iconClicked)="list.openFilters()"
    >
      <app-new-deposit-list #list />
    </app-page>
  `,
})
export class NewDepositListPage {}
