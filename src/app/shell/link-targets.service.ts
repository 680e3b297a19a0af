import { Injectable, inject } from '@angular/core';
import { PushNotificationsService } from '@app/core/push/push-notifications.service';
import { SbpService } from '@app/sbp/sbp.service';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';
import { LoaderControlService } from '@app/shared/components/loader/loader-control.service';

/** What a link, or a push about the chat, asked the app to open. */
export type LinkTarget = 'pull' | 'pullBanks' | 'sbpay' | 'payments' | 'agreement' | 'chat';

type Go = (path: string, state?: object) => Promise<unknown>;

/** Opens what incoming links ask for. They wait in their slots until a customer is signed in. */
@Injectable({ providedIn: 'root' })
export class LinkTargets {
  readonly #alerts = inject(AlertsService);
  readonly #loader = inject(LoaderControlService);
  readonly #push = inject(PushNotificationsService);
  readonly #sbp = inject(SbpService);

  /** The first target that waits to be opened. */
  waiting(): LinkTarget | undefined {
    const sbp = this.#sbp;
    if (sbp.transferPullDocId$.value) return 'pull';
    if (sbp.transferPullBankMemberId$.value) return 'pullBanks';
    if (sbp.sbpayTokenIntentId$.value) return 'sbpay';
    if (sbp.sbpQrUrl$.value || sbp.sbpSubUrl$.value) return 'payments';
    if (sbp.sbpAgreement$.value) return 'agreement';
    return this.#push.chatWaits ? 'chat' : undefined;
  }

  /** `close` runs when there is nothing to open and the customer has read why. */
  async open(target: LinkTarget, go: Go, close: () => unknown = () => undefined): Promise<unknown> {
    switch (target) {
      case 'pull':
        return this.#openPull(go, close);
      case 'pullBanks':
        return go('other/sbp-set-pull-banks', { transferBankMemberId: this.#sbp.transferPullBankMemberId$.value });
      case 'sbpay':
        return go('other/sbp-pay-setup', { tokenIntentId: this.#sbp.sbpayTokenIntentId$.value });
      case 'payments':
        return go('payments');
      case 'agreement':
        return go('other/sbp-agreement');
      case 'chat':
        this.#push.chatWaits = false;
        return go('chat');
    }
  }

  async #openPull(go: Go, close: () => unknown): Promise<unknown> {
    try {
      const found = await this.#loader.during(this.#sbp.geTransferPullRedirectData());
      if (found.isRedirect) return await go('payment/sbp-transfer-pull', { doc: found.doc });
      return await this.#alerts.showInfoAlert(found.noRedirectMessage, 'Закрыть', close);
    } catch (error) {
      const failure = error as { errorText?: string; error?: { errorText?: string } } | null;
      return this.#alerts.showErrorAlert((failure?.error ?? failure)?.errorText, close);
    }
  }
}
