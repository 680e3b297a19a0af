import { Component, inject, signal, viewChild } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { PaymentPrefill } from '../base-payment.component';
import { P2pComponent } from './p2p.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/p2p': P2pState | undefined;
  }
}

interface P2pState {
  /** The card to replenish. */
  corrCardId?: string;
  /** A template or a finished transfer to fill the form with. */
  template?: PaymentPrefill;
}

@Component({
  selector: 'page-p2p',
  imports: [P2pComponent, PageComponent],
  template: `
    <app-page
      backBtn
      noScroll
      title="С карты на карту"
      [iconBtns]="status() === 'form' ? ['swap'] : undefined"
      (iconClicked)="form().swapCards()"
    >
      <app-p2p [corrCardId]="state.corrCardId" [template]="state.template" (statusChanged)="status.set($event)" />
    </app-page>
  `,
})
export class P2pPage extends BasePage {
  protected readonly state = inject(NavigationService).state<'payment/p2p'>() ?? {};
  protected readonly status = signal<'form' | undefined>(undefined);
  protected readonly form = viewChild.required(P2pComponent);
}
