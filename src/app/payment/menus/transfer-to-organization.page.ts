import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import {
  TransferMenuComponent,
  type TransferMenuItem,
} from '@app/shared/components/transfer-menu/transfer-menu.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/transfer-org': undefined;
  }
}

type Item = TransferMenuItem<'ip' | 'ul'>;

/** The menu of ruble transfers to entrepreneurs and organisations. */
@Component({
  selector: 'page-transfer-to-organization',
  imports: [TransferMenuComponent],
  template: `<app-transfer-menu title="ИП/Организациям в рублях" [actions]="actions" (choose)="clickItem($event)" />`,
})
export class TransferToOrganizationPage extends BasePage {
  readonly #navigation = inject(NavigationService);

  readonly actions: readonly Item[] = [
    { title: 'Индивидуальному предпринимателю', icon: 'business', type: 'ip' },
    { title: 'Юридическому лицу', icon: 'business-center', type: 'ul' },
  ];

  clickItem({ type }: Item): void {
    void this.#navigation.forward('rur', { mode: type });
  }
}
