import { Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonRippleEffect } from '@ionic/angular/ion-ripple-effect';
import { filter, fromEvent, take } from 'rxjs';
import { Interruptions } from '@app/core/navigation/interruptions';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { pathSegment } from '@app/core/navigation/path-segment';
import { untilLeft } from '@app/core/navigation/until-left';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { isTrue } from '@app/core/utils/values';
import { PaymentsService } from '@app/documents/payments.service';
import { MobilePaymentService } from '@app/payment/mobile-payment.service';
import { P2pService } from '@app/documents/p2p.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { network } from '@app/platform/network';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { SbpService } from '@app/sbp/sbp.service';
import { ScrollRowComponent } from '../scroll-row.component';
import { ownServices, qrItem, settings, transfersSection, type CatalogueSwitches } from './payments-catalogue';
import { PaymentsListItemComponent } from './payments-list-item.component';
import { QrEntry } from './qr-entry';
import type { PaymentPageItem, PaymentsListItem, PaymentsListSection } from './payments-list.types';

/** So long after it was read a link may still be delivered a second time. */
const echoMs = 1000;

/** Everything that can be paid, as far as the bank's switches allow. */
@Component({
  selector: 'app-payments-list',
  imports: [IonRippleEffect, LoaderComponent, PaymentsListItemComponent, ScrollRowComponent],
  templateUrl: './payments-list.component.html',
  styleUrl: './payments-list.component.css',
})
export class PaymentsListComponent {
  readonly #alerts = inject(AlertsService);
  readonly #cardToCard = inject(P2pService).serviceAvailable();
  readonly #destroyRef = inject(DestroyRef);
  readonly #interruptions = inject(Interruptions);
  readonly #loader = inject(LoaderControlService);
  readonly #mobile = inject(MobilePaymentService);
  readonly #navigation = inject(NavigationService);
  readonly #payments = inject(PaymentsService);
  readonly #settings = inject(ServerSettingsService);
  readonly #sbp = inject(SbpService);
  readonly #here = untilLeft();
  readonly #inView = this.#navigation.watchView();
  readonly #qr = new QrEntry();
  readonly #slots = [this.#sbp.sbpQrUrl$, this.#sbp.sbpSubUrl$];
  /** The link that came last, and until when the same one is taken for its echo: for ever while it is being read. */
  #latest = { link: '', until: 0 };

  protected readonly qrItem = qrItem;
  protected readonly switches = signal<CatalogueSwitches | undefined>(undefined);
  protected readonly hideService = computed(() => this.switches()?.['PAY/SERVICE'] === false);
  /** Services that stand after the tile for QR codes. */
  protected readonly paymentGroups = signal<readonly PaymentsListItem[]>([]);
  protected readonly paymentsList = signal<readonly PaymentsListSection[]>([]);
  /** Services may still arrive. */
  protected readonly loading = signal(true);

  constructor() {
    void this.#start();
    for (const slot of this.#slots) {
      slot.pipe(filter(Boolean), takeUntilDestroyed()).subscribe((link) => {
        // Some phones deliver a link twice, and each reading makes a document.
        if (link === this.#latest.link && performance.now() < this.#latest.until) return slot.next('');
        this.#latest = { link, until: 0 };
        void this.takeLink();
      });
    }
    // He may come back by the same link, and wants what it stands for by then.
    const leaves$ = fromEvent(document, 'visibilitychange').pipe(filter(() => document.hidden));
    leaves$.pipe(takeUntilDestroyed()).subscribe(() => (this.#latest.until = 0));
  }

  /**
   * Opens what a link has brought, once, and when the customer is free for it. Only the catalogue in view does: another
   * one may lie below it. The page calls it when it comes back into view.
   */
  async takeLink(): Promise<void> {
    const waiting = (): string | undefined =>
      this.#inView() ? this.#slots.map(({ value }) => value).find(Boolean) : undefined;
    if (!waiting() || !(await this.#here(this.#interruptions.whenFree()))) return;
    const [switches, link] = [this.switches(), waiting()];
    // One at a time: a link of the other kind waits until this page comes back into view.
    if (!switches || !link || this.#latest.until === Infinity) return;
    for (const slot of this.#slots) if (slot.value === link) slot.next('');
    // The answer to an earlier link may still be on its way: nobody waits for it any more.
    this.#loader.enableLoader(false);
    const latest = (this.#latest = { link, until: Infinity });
    await this.#qr.getDataFromQRCode(link, switches, () => latest === this.#latest);
    latest.until &&= performance.now() + echoMs;
    // It may have led nowhere.
    void this.takeLink();
  }

  protected goCreatePayment({ link }: Pick<PaymentPageItem, 'link'>): void {
    const isSbpPhone = !!this.switches()?.['SBP/TRANSFER_BY_PHONE'];
    if (link === 'transfer-sbp') void this.#navigation.forward('payment/transfer-sbp', { isSbpPhone });
    else void this.#navigation.forward(`payment/${link}`);
  }

  protected openPaymentGroup(item: PaymentsListItem): void {
    const { link, name } = item;
    if (link === 'gis' || link === 'references') {
      this.goCreatePayment({ link });
    } else if (isTrue(item.fastPay)) {
      this.#mobile.group = item;
      this.#mobile.mobileData$.next(undefined);
      void this.#navigation.root('mobile/payment', {}, { animated: true, animationDirection: 'forward' });
    } else if (link) {
      // Without the id of its group it would open the whole catalogue.
      void this.#navigation.forward(`terminal/${pathSegment(link)}`, { group: link, name });
    }
  }

  protected openQRScanner(): void {
    void this.#qr.openQRScanner(this.switches()!);
  }

  protected allServices(): void {
    void this.#navigation.forward('terminal/all', { group: 'all', name: 'Услуги' });
  }

  async #start(): Promise<void> {
    try {
      const switches = await this.#here(this.#settings.getBooleanSettings('SERVICES/FL', settings));
      this.switches.set(switches);
      this.paymentGroups.set(ownServices(switches));
      this.paymentsList.set([transfersSection(switches, this.#cardToCard)]);
      void this.takeLink();
      if (switches['PAY/SERVICE']) await this.#loadGroups();
    } catch (error) {
      this.paymentsList.set([transfersSection(undefined, this.#cardToCard)]);
      await this.#alerts.showFailure(error);
    } finally {
      this.loading.set(false);
    }
  }

  /** Without the bank's groups the row keeps what it has. Who came without a network gets them with it. */
  async #loadGroups(): Promise<void> {
    const groups = await this.#payments.getPaymentGroups().catch(() => undefined);
    if (!groups) {
      const back = network.changes$.pipe(filter(Boolean), take(1), takeUntilDestroyed(this.#destroyRef));
      back.subscribe(() => void this.#loadGroups());
      return;
    }
    const tiles = groups.map(({ id, name, image, fastPay }) => ({
      name,
      ...(image ? { image: this.#payments.getPaymentImage(image) } : { icon: 'balance-wallet' }),
      link: id,
      fastPay,
    }));
    this.paymentGroups.update((items) => [...items, ...tiles]);
  }
}
