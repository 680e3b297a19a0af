import { Component, computed, DestroyRef, inject, type OnInit, output, signal } from '@angular/core';
import { lastValueFrom, takeWhile, toArray } from 'rxjs';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import type { DocumentRecord, RepeatRecord } from '@app/documents/documents.types';
import { BaseDocumentComponent } from '@app/documents/shared/base-document.component';
import type { DocumentOutcome } from '@app/documents/shared/document-flow.types';
import { areConfirmed, followDocuments } from '@app/documents/shared/follow-documents';
import { OrderOutcomeComponent } from '@app/documents/shared/success/order-outcome.component';
import { SuccessfulPaymentComponent } from '@app/documents/shared/success/successful-payment.component';
import { tellsOutcome } from '@app/documents/shared/tells-outcome';
import { openWebWindow } from '@app/platform/web-window';
import { ProductsService } from '@app/accounts/products.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { P2pService } from '@app/documents/p2p.service';
import { readReturn } from './provider-return';

interface P2pDocument extends DocumentRecord {
  statusCaption?: string;
  /** The card that gets the money, as it is shown. */
  corrAccDisplay?: string;
  templateName?: string;
}

/** Shows the provider's page, and then what the bank says about the transfer: nothing else tells whether money has left. */
@Component({
  selector: 'app-p2p-result-component',
  imports: [OrderOutcomeComponent, SuccessfulPaymentComponent],
  template: `
    @if (result()) {
      <app-successful-payment
        [canRepeat]="true"
        sendEmailButtonText="Отправить"
        [outcome]="outcome()"
        [message]="message()"
        [repeat]="repeat()"
        [id]="id"
        [sendOnly]="false"
      />
    } @else if (order.sum) {
      <app-order-outcome [order]="order" />
    }
  `,
})
export class P2pResultComponent extends BaseDocumentComponent implements OnInit {
  readonly #alerts = inject(AlertsService);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #p2p = inject(P2pService);
  readonly #products = inject(ProductsService);
  readonly #destroyRef = inject(DestroyRef);
  readonly #here = untilLeft();
  readonly #follow = followDocuments();
  readonly #state = this.#navigation.state<'payment/p2p-result'>() ?? { p2pUrl: undefined, id: '', order: {} };
  protected readonly id = this.#state.id;
  protected readonly order = this.#state.order;

  readonly finished = output<void>();

  /** The transfer, once the customer can know what became of it. */
  readonly #told = signal<string | undefined>(undefined);

  readonly result = signal<P2pDocument | undefined>(undefined);
  protected readonly outcome = signal<DocumentOutcome>('waiting');
  protected readonly message = computed(() => {
    const { statusCaption = '', declineInfo = '' } = this.result() ?? {};
    return { success: undefined, waiting: statusCaption, refused: declineInfo }[this.outcome()];
  });
  protected readonly repeat = computed((): RepeatRecord => {
    const { docType, templateName, corrAccDisplay = '', ...fields } = this.result() ?? {};
    return {
      docType,
      docModel: { ...fields, docType, corrAccDisplay },
      templateName: templateName || `На карту *${corrAccDisplay.slice(-4)}`,
    };
  });

  constructor() {
    super();
    tellsOutcome(this.#told);
  }

  async ngOnInit(): Promise<void> {
    const { p2pUrl, id } = this.#state;
    if (!p2pUrl || !id) {
      await this.#navigation.root('payments');
      return;
    }
    const addresses = await this.#visitProvider(p2pUrl).catch(() => []);
    // Marks the balances stale now, in case the customer leaves before the answer.
    this.#products.resetProductsCacheTimer();
    await this.checkOperation(id, addresses);
  }

  /** The addresses of all pages that he saw there. The last one sends him back, unless he has closed the page himself. */
  async #visitProvider(url: string): Promise<string[]> {
    const opening = openWebWindow(url);
    this.#state.p2pUrl = undefined;
    const window = await this.#loader.during(opening);
    // The lock may fall meanwhile, and nothing may lie over the PIN page.
    if (this.#destroyRef.destroyed) await window.close();
    else this.#destroyRef.onDestroy(() => void window.close());
    const visited = window.addresses$.pipe(
      takeWhile((address) => !readReturn(address), true),
      toArray(),
    );
    const addresses = await lastValueFrom(visited);
    await window.close();
    return addresses;
  }

  async checkOperation(id: string, addresses: readonly string[]): Promise<void> {
    const told = readReturn(addresses.at(-1) ?? '');
    // A failure of this check is ignored: the document's status decides.
    if (told && told.reference === id) await this.#here(this.#p2p.checkPayment(told).catch(() => undefined));
    const order = { id, docType: 'best2pay_transfer', docModule: 'best2pay' };
    const { outcome, document, documents } = await this.#follow<P2pDocument>(order, {
      seconds: 10,
      inSight: true,
      confirmedOutside: true,
    });
    this.#products.resetProductsCacheTimer();
    const isConfirmed = areConfirmed(documents);
    // He may have given his code on the first page, and the bank not have heard of it yet.
    const isInDoubt = !document?.status || (!isConfirmed && (!!told || addresses.length > 1));
    if (!isInDoubt) this.#told.set(id);
    if (!isConfirmed) {
      await this.#alerts.showInfoAlert(
        isInDoubt
          ? 'Возможно, операция уже выполняется. Прежде чем повторить её, проверьте, не списались ли деньги.'
          : 'Перевод не подтверждён. Прежде чем повторить его, проверьте, не списались ли деньги.',
        okCyrillicSmall,
      );
      if (await this.#alerts.closed()) await this.#navigation.root('payments', undefined, { returns: true });
      return;
    }
    this.finished.emit();
    this.outcome.set(outcome);
    this.result.set(document);
  }
}
