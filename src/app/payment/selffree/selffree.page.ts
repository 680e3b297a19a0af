import { Component, inject, signal, viewChild } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular/common';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ModalsService } from '@app/core/alerts/modals.service';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import type { PaymentPrefill } from '../base-payment.component';
import { SelffreeAnotherComponent } from './selffree-another.component';
import { SelffreeComponent } from './selffree.component';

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
  imports: [ButtonComponent, PageComponent, SelffreeAnotherComponent, SelffreeComponent, SvgIconComponent],
  template: `
    <app-page backBtn noScroll [title]="title">
      @if (noCards()) {
        <section>
          <span><app-svg-icon icon="exchange" /></span>
          <h2>Нет доступных счетов для перевода себе.</h2>
          <app-button type="primary-outline" (buttonClicked)="goBack()">Назад</app-button>
        </section>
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
  styles: `
    section {
      display: grid;
      align-content: center;
      justify-items: center;
      min-height: 100%;
      padding: 32px;
      text-align: center;
    }
    span {
      --icon-size: 48px;

      display: grid;
      place-items: center;
      width: 104px;
      height: 104px;
      border-radius: 50%;
      background: var(--app-green-tint);
      color: var(--app-green-text);
    }
    h2 {
      margin: 24px 0 32px;
      font: var(--app-type-headline);
      text-wrap: balance;
    }
    app-button {
      width: 100%;
    }
  `,
})
export class SelffreePage extends BasePage implements ViewWillEnter {
  readonly #navigation = inject(NavigationService);
  readonly #modals = inject(ModalsService);
  readonly #state = this.#navigation.state<SelffreeState>() ?? {};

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
