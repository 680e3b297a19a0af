import { Component, inject, signal, viewChild } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular/common';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ModalsService } from '@app/core/alerts/modals.service';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { NothingHereComponent } from '@app/shared/components/nothing-here/nothing-here.component';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { PaymentPrefill } from '../base-payment.component';
import { SelffreeAnotherComponent } from './selffree-another.component';
import { SelffreeComponent } from './selffree.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/selffree': SelffreeState | undefined;
  }
}

interface SelffreeState {
  /** "another": to the customer's account in another bank. */
  type?: 'current' | 'another';
  /** A template or a finished transfer to fill the form with. */
  template?: PaymentPrefill;
  /** When set, the form edits this template and pays nothing. */
  templateId?: string;
  /** The product to replenish. */
  corrAccId?: string;
}

/** Transfers to the customer himself. */
@Component({
  selector: 'page-selffree',
  imports: [ButtonComponent, NothingHereComponent, PageComponent, SelffreeAnotherComponent, SelffreeComponent],
  template: `
    <app-page backBtn noScroll [title]="title">
      @if (noCards()) {
        <app-nothing-here icon="exchange">
          Нет доступных счетов для перевода себе.
          <app-button type="primary-outline" (buttonClicked)="goBack()">Назад</app-button>
        </app-nothing-here>
      } @else if (type === 'another') {
        <app-selffree-another [template]="template" [templateId]="templateId" />
      } @else {
        <app-selffree
          [corrAccId]="corrAccId"
          [template]="template"
          [templateId]="templateId"
          (noCardsEmitter)="noCards.set($event)"
        />
      }
    </app-page>
  `,
})
export class SelffreePage extends BasePage implements ViewWillEnter {
  readonly #navigation = inject(NavigationService);
  readonly #modals = inject(ModalsService);
  readonly #state = this.#navigation.state<'payment/selffree'>() ?? {};

  readonly type = this.#state.type ?? 'current';
  readonly template = this.#state.template;
  readonly templateId = this.#state.templateId;
  readonly corrAccId = this.#state.corrAccId;
  readonly title = this.type === 'another' ? 'На счёт в другом банке' : 'На свой счёт/карту';
  readonly noCards = signal(false);
  protected readonly form = viewChild(SelffreeComponent);
  protected readonly anotherForm = viewChild(SelffreeAnotherComponent);

  ionViewWillEnter(): void {
    void (this.form() ?? this.anotherForm())?.refresh();
  }

  goBack(): void {
    void this.#modals.closeModals();
    void this.#navigation.back();
  }
}
