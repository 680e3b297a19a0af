import { Component, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { P2pResultState } from '@app/documents/p2p.types';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { P2pResultComponent } from './p2p-result.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/p2p-result': P2pResultState;
  }
}

@Component({
  selector: 'app-p2p-result',
  imports: [P2pResultComponent, PageComponent],
  template: `
    <app-page noScroll title="С карты на карту" [backBtn]="!isOver()" [customBackBtnFunction]="toPayments">
      <app-p2p-result-component (finished)="isOver.set(true)" />
    </app-page>
  `,
})
export class P2pResultPage extends BasePage {
  readonly #navigation = inject(NavigationService);

  protected readonly isOver = signal(false);
  /** The way back never leads to the filled form: the transfer may be on its way. */
  protected readonly toPayments = (): Promise<boolean> =>
    this.#navigation.root('payments', undefined, { returns: true });
}
