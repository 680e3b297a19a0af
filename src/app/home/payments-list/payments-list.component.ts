import { Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonRippleEffect } from '@ionic/angular/ion-ripple-effect';
import { filter, take } from 'rxjs';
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
import { network } from '@app/platform/network';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { SbpService } from '@app/sbp/sbp.service';
import { ScrollRowComponent } from '../scroll-row.component';
import { ownServices, qrItem, settings, transfersSection, type CatalogueSwitches } from './payments-catalogue';
import { PaymentsListItemComponent } from './payments-list-item.component';
import { QrEntry } from './qr-entry';
import type { PaymentPageItem, PaymentsListItem, PaymentsListSection } from './payments-list.types';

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
  readonly #mobile = inject(MobilePaymentService);
  readonly #navigation = inject(NavigationService);
  readonly #payments = inject(PaymentsService);
  readonly #settings = inject(ServerSettingsService);
  readonly #sbp = inject(SbpService);
  readonly #here = untilLeft();
  readonly #inView = this.#navigation.watchView();
  readonly #qr = new QrEntry();
  readonly #slots = [this.#sbp.sbpQrUrl$, this.#sbp.sbpSubUrl$];
  /** The latest link, and the page that it has opened: undefined while it is being read, empty when it led nowhere. */
  #link = '';
  #form?: string;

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
        if (link === this.#link && [undefined, this.#navigation.current()].includes(this.#form)) slot.next('');
        else void this.takeLink();
      });
    }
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
    if (!switches || !link) return;
    // A link of the other kind waits until this page comes back into view.
    for (const slot of this.#slots) if (slot.value === link) slot.next('');
    [this.#link, this.#form] = [link, undefined];
    await this.#qr.getDataFromQRCode(link, switches).finally(() => {
      this.#form = this.#inView() ? '' : this.#navigation.current();
    });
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
