import { Component, inject, signal, viewChild } from '@angular/core';
import type { ViewDidLeave, ViewWillEnter } from '@ionic/angular/common';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { ConfirmPaymentState, RepeatRecord } from '../documents.types';
import { SuccessfulPaymentComponent } from '../shared/success/successful-payment.component';
import { opensOutcome } from '../shared/tells-outcome';
import { PaymentDetailsComponent } from './payment-details.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/confirm': ConfirmPaymentState;
  }
}

/** Shows a payment for a last check before it is sent, and then its outcome. */
@Component({
  selector: 'page-confirm-payment',
  imports: [PageComponent, PaymentDetailsComponent, SuccessfulPaymentComponent],
  template: `
    <app-page
      noScroll
      [title]="state.title ?? ''"
      [backBtn]="!paidId()"
      [customBackBtnFunction]="isSbp && !paidId() ? sbpBackBtnAlert : undefined"
    >
      @if (paidId(); as id) {
        <app-successful-payment
          [id]="id"
          [title]="state.successTitle || 'Успешно!'"
          [message]="state.successMessage || 'Документ отправлен!'"
          [sendEmailButtonText]="state.successSendText || 'Отправить'"
          [successRedirect]="state.successRedirect"
          [sendOnly]="state.successSendOnly ?? false"
          [repeat]="repeat()"
        />
      } @else {
        <app-payment-details
          [paymentTitle]="state.title ?? ''"
          [details]="state.details"
          [totalAmount]="state.totalAmount"
          [type]="state.type"
          [payee]="state.payee"
          [params]="state.params"
          [create]="state.create"
          [bind]="state.bind"
          [documentID]="state.documentID"
          [docType]="state.docType"
          [confirmText]="state.confirmText || 'Оплатить'"
          [attachments]="state.attachments"
          [sbpSubSettings]="state.sbpSubSettings"
          (paymentCompleted)="onPaymentComplete($event)"
        />
      }
    </app-page>
  `,
})
export class ConfirmPaymentPage extends BasePage implements ViewDidLeave, ViewWillEnter {
  readonly #alerts = inject(AlertsService);
  readonly #navigation = inject(NavigationService);
  readonly #openOutcome = opensOutcome();

  protected readonly state = this.#navigation.state<'payment/confirm'>() ?? { details: [], params: {} };
  protected readonly isSbp = this.state.type === 'sbp';
  protected readonly paidId = signal<string | undefined>(undefined);
  protected readonly repeat = signal<RepeatRecord>({});
  protected readonly details = viewChild(PaymentDetailsComponent);

  #isOver = false;

  /** A customer who comes back from the result page is sent on to the payments, so that he can't pay again. */
  ionViewWillEnter(): void {
    if (this.#isOver && !this.paidId()) void this.#navigation.root('payments', undefined, { returns: true });
  }

  /** Restores the leave flag: on a return to the success view, only its buttons lead away from it. */
  ionViewDidLeave(): void {
    if (this.paidId()) this.setPageCanLeave(false);
  }

  /** The customer is asked before a transfer by phone is given up, unless it is done already, or may be. */
  readonly sbpBackBtnAlert = async (): Promise<void> => {
    const leave = (): void =>
      void this.#navigation.root('payments', undefined, { animated: true, animationDirection: 'back' });
    if (this.details()?.isOrdered()) return leave();
    await this.#alerts.showAlert({
      header: 'Внимание!',
      message: 'Вы уверены, что хотите отменить выполнение операции?',
      buttons: [
        { text: 'Да', handler: leave },
        { text: 'Нет', role: 'cancel' },
      ],
    });
  };

  protected async onPaymentComplete({ id, template }: { id: string; template?: object }): Promise<void> {
    const { state } = this;
    this.#isOver = true;
    state.onPaid?.();
    if (state.customRedirect) {
      const { docModule, docType, maxReqWaitSec, payee, qrDataResponse, sbpSubSettings, totalAmount } = state;
      const opening = this.#navigation.forward(state.customRedirect, {
        id,
        order: { payee, sum: totalAmount?.value, currency: totalAmount?.currencyCode },
        docModule,
        docType,
        qrDataResponse,
        sbpSubSettings,
        maxReqWaitSec,
      });
      await this.#openOutcome(opening, id, 'payments');
      return;
    }
    this.repeat.set({ docType: state.docType, docModel: template as RepeatRecord['docModel'] });
    this.setPageCanLeave(false);
    this.paidId.set(id);
  }
}
