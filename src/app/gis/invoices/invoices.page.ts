import { Component, inject, signal, viewChild } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { RefreshEvent } from '@app/shared/components/page/page.types';
import { InvoicesListComponent } from './invoices-list.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/invoices': undefined;
  }
}

/** The charges that the state has found for the customer. */
@Component({
  selector: 'page-invoices',
  imports: [InvoicesListComponent, PageComponent],
  template: `
    <app-page
      backBtn
      refresher
      title="Оплата начислений"
      [iconBtns]="['description']"
      [customBackBtnFunction]="goToPayments"
      [keyBackFunction]="pressBack"
      (iconClicked)="list().openDocs()"
      (refresh)="onRefresh($event)"
    >
      <app-invoices-list [selectMode]="selectMode()" (selectModeChanged)="selectMode.set(true)" />
    </app-page>
  `,
})
export class InvoicesPage extends BasePage {
  readonly #navigation = inject(NavigationService);

  /** Charges are marked to be paid together. */
  readonly selectMode = signal(false);
  protected readonly list = viewChild.required(InvoicesListComponent);

  readonly goToPayments = (): void => {
    if (!this.#leaveSelectMode()) void this.#navigation.backTo('payment/gis', 'payments');
  };

  protected readonly pressBack = (): void => {
    if (this.#leaveSelectMode()) return;
    void this.#navigation.root('payments', undefined, { animated: true, animationDirection: 'back' });
  };

  protected onRefresh({ target }: RefreshEvent): void {
    // The list has a loading state of its own.
    setTimeout(() => void target.complete(), 100);
    this.list().refresh();
  }

  /** Leaves the select mode and keeps the marks. Returns whether the mode was on. */
  #leaveSelectMode(): boolean {
    const was = this.selectMode();
    this.selectMode.set(false);
    return was;
  }
}
