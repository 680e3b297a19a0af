import { Component, computed, DestroyRef, inject, type OnInit, output, signal } from '@angular/core';
import { filter, firstValueFrom } from 'rxjs';
import { SelectedProduct } from '@app/core/customer/selected-product';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import type { DocumentRecord, RepeatRecord } from '@app/documents/documents.types';
import { BaseDocumentComponent } from '@app/documents/shared/base-document.component';
import type { DocumentOutcome } from '@app/documents/shared/document-flow.types';
import { followDocuments, unconfirmedStates } from '@app/documents/shared/follow-documents';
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
  imports: [SuccessfulPaymentComponent],
  template: `
    @if (result(); as result) {
      <app-successful-payment
        [canRepeat]="true"
        sendEmailButtonText="Отправить"
        [outcome]="outcome()"
        [message]="message()"
        [repeat]="repeat()"
        [id]="result.id"
        [sendOnly]="false"
      />
    }
  `,
})
export class P2pResultComponent extends BaseDocumentComponent implements OnInit {
  readonly #alerts = inject(AlertsService);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #p2p = inject(P2pService);
  readonly #products = inject(ProductsService);
  readonly #selected = inject(SelectedProduct);
  readonly #destroyRef = inject(DestroyRef);
  readonly #here = untilLeft();
  readonly #follow = followDocuments();
  readonly #state = this.#navigation.state<'payment/p2p-result'>() ?? { p2pUrl: undefined, id: '' };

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
    const address = await this.#visitProvider(p2pUrl).catch(() => undefined);
    // Marks the balances stale now, in case the customer leaves before the answer.
    this.#products.resetProductsCacheTimer();
    await this.checkOperation(id, address);
  }

  /** The address by which the provider sends the customer back; nothing when he has closed the page himself. */
  async #visitProvider(url: string): Promise<string | undefined> {
    const opening = openWebWindow(url);
    this.#state.p2pUrl = undefined;
    const window = await this.#loader.during(opening);
    // The lock may fall meanwhile, and nothing may lie over the PIN page.
    if (this.#destroyRef.destroyed) await window.close();
    else this.#destroyRef.onDestroy(() => void window.close());
    const returns = window.addresses$.pipe(filter((address) => !!readReturn(address)));
    const address = await firstValueFrom(returns, { defaultValue: undefined });
    await window.close();
    return address;
  }

  async checkOperation(id: string, address: string | undefined): Promise<void> {
    const told = address && readReturn(address);
    // A failure of this check is ignored: the document's status decides.
    if (told && told.reference === String(id))
      await this.#here(this.#loader.during(this.#p2p.checkPayment(told).catch(() => undefined)));
    const order = { id, docType: 'best2pay_transfer', docModule: 'best2pay' };
    const { outcome, document } = await this.#follow<P2pDocument>(order, { seconds: 10 });
    this.#products.resetProductsCacheTimer();
    const status = document?.status?.toLowerCase();
    const isUnconfirmed = !!status && unconfirmedStates.includes(status);
    // The provider may have taken the money, and the bank not have heard of it yet.
    const isInDoubt = !status || (isUnconfirmed && !!address);
    if (!isInDoubt) this.#told.set(id);
    if (isInDoubt || isUnconfirmed) {
      await this.#alerts.showInfoAlert(
        isInDoubt
          ? 'Возможно, операция уже выполняется. Результат покажет история операций.'
          : 'Перевод не подтверждён. Если деньги всё же спишутся, это покажет история операций.',
        okCyrillicSmall,
      );
      if (await this.#alerts.closed()) await this.#navigation.root('payments');
      return;
    }
    if (outcome !== 'refused') this.#selected.id = undefined;
    this.finished.emit();
    this.outcome.set(outcome);
    this.result.set(document);
  }
}
