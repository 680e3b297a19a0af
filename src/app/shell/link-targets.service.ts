import { Injectable, inject } from '@angular/core';
import { filter, firstValueFrom } from 'rxjs';
import { AppHelper } from '@app/core/app/app-helper.service';
import { AuthService } from '@app/core/auth/auth.service';
import { Interruptions } from '@app/core/navigation/interruptions';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { closeAllOverlays, overlayIsOpen } from '@app/core/navigation/overlays';
import type { PageAddress, PageState, Passed } from '@app/core/navigation/page-states';
import { PushNotificationsService } from '@app/core/push/push-notifications.service';
import { failureText, isAnswer } from '@app/core/utils/errors';
import { network } from '@app/platform/network';
import { SbpService } from '@app/sbp/sbp.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';

/** What a link, or a push about the chat, asked the app to open. */
export type LinkTarget = 'pull' | 'pullBanks' | 'sbpay' | 'payments' | 'agreement' | 'chat';

/** Opens the page in the caller's way. */
type Go = <Address extends PageAddress>(path: Address, ...state: Passed<Address>) => Promise<unknown>;

/**
 * Opens what incoming links and pushes ask for. They wait in their slots until a customer is signed in, and until he is
 * free to be led to another page.
 */
@Injectable({ providedIn: 'root' })
export class LinkTargets {
  readonly #alerts = inject(AlertsService);
  readonly #appHelper = inject(AppHelper);
  readonly #auth = inject(AuthService);
  readonly #interruptions = inject(Interruptions);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #push = inject(PushNotificationsService);
  readonly #sbp = inject(SbpService);

  /** In the order in which they came. */
  #came: readonly LinkTarget[] = [];
  /** The one that opens next, in this session. */
  #next?: { readonly target: LinkTarget };

  constructor() {
    this.#push.chatWaits$.pipe(filter(Boolean)).subscribe(() => void this.come('chat'));
  }

  /**
   * Opens it as soon as the customer is free, unless another one comes until then. With `waits` only a sign-in opens it.
   */
  async come(target: LinkTarget, waits = false): Promise<void> {
    this.#came = [...this.#came.filter((other) => other !== target), target];
    if (waits) return;
    const next = (this.#next = { target });
    // The page in view may have taken it by itself. A link that names no bank leads to the banks all the same.
    const isDue = (): boolean => next === this.#next && (target === 'pullBanks' || this.#waits(target));
    // An editor or a sheet of the page in view would lie over the new one.
    const makeWay = async (): Promise<void> => {
      if (!isDue()) return;
      await closeAllOverlays();
      // While a notice left, he may have opened one. If he has begun an order, the prompt for its code stays.
      if (overlayIsOpen() && this.#interruptions.canNavByDeeplink()) await closeAllOverlays();
    };
    if (!(await this.#interruptions.whenFree(makeWay)) || !isDue()) return;
    this.#next = undefined;
    const stillFree = target === 'pull' ? this.#watchPull() : () => true;
    const go = async (path: PageAddress, state?: PageState<PageAddress>): Promise<boolean> =>
      target === 'chat'
        ? this.#navigation.root(path, state, { animated: true })
        : (await stillFree()) && this.#navigation.forward(path, state);
    await this.open(target, go, stillFree);
  }

  /** After a sign-in: the target that came last among those that wait. It is the caller's to open. */
  take(): LinkTarget | undefined {
    this.#sbp.claimLinks();
    this.#next = undefined;
    return this.#came.findLast((target) => this.#waits(target));
  }

  /** When there is nothing to open, `stay` runs before the customer is told why. If it gives false, he isn't told. */
  async open(target: LinkTarget, go: Go, stay: () => unknown = () => undefined): Promise<unknown> {
    switch (target) {
      case 'pull':
        return this.#openPull(go, stay);
      case 'pullBanks':
        return go('other/sbp-set-pull-banks', { transferBankMemberId: this.#sbp.transferPullBankMemberId$.value });
      case 'sbpay':
        return go('other/sbp-pay-setup', { tokenIntentId: this.#sbp.sbpayTokenIntentId$.value });
      case 'payments':
        return go('payments');
      case 'agreement':
        // The page in view is not opened a second time, and so would not empty the slot.
        if (await go('other/sbp-agreement')) this.#sbp.sbpAgreement$.next(false);
        return;
      case 'chat':
        this.#push.chatWaits$.next(false);
        return go('chat');
    }
  }

  #waits(target: LinkTarget): boolean {
    const sbp = this.#sbp;
    const slots: Record<LinkTarget, readonly { readonly value: unknown }[]> = {
      pull: [sbp.transferPullDocId$],
      pullBanks: [sbp.transferPullBankMemberId$],
      sbpay: [sbp.sbpayTokenIntentId$],
      payments: [sbp.sbpQrUrl$, sbp.sbpSubUrl$],
      agreement: [sbp.sbpAgreement$],
      chat: [this.#push.chatWaits$],
    };
    return slots[target].some(({ value }) => value);
  }

  async #openPull(go: Go, stay: () => unknown): Promise<unknown> {
    let tell: () => Promise<void>;
    try {
      const found = await this.#loader.during(this.#sbp.geTransferPullRedirectData());
      if (found.isRedirect) return await go('payment/sbp-transfer-pull', { doc: found.doc });
      tell = () => this.#alerts.showInfoAlert(found.noRedirectMessage, 'Закрыть');
    } catch (error) {
      tell = () => this.#showFailure(error);
    }
    return (await stay()) !== false && tell();
  }

  /**
   * The bank is first asked what a request for money is about. If the customer has begun an order by then, the request
   * goes back to its slot and waits anew.
   */
  #watchPull(): () => Promise<boolean> {
    const slot = this.#sbp.transferPullDocId$;
    const id = slot.value;
    return async () => {
      if (await this.#interruptions.isFree()) return true;
      if (this.#auth.checkUserLogon()) {
        slot.next(slot.value || id);
        void this.come('pull');
      }
      return false;
    };
  }

  async #showFailure(error: unknown): Promise<void> {
    if (isAnswer(error) || (await network.isOnline())) return this.#alerts.showErrorAlert(failureText(error));
    // The request is still in its slot.
    void firstValueFrom(network.changes$.pipe(filter(Boolean))).then(() => this.come('pull'));
    return this.#appHelper.showDisconnectedAlert(false);
  }
}
