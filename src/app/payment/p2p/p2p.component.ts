import { Component, computed, effect, inject, input, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { okCyrillicSmall, okLatin } from '@app/core/utils/button-texts';
import { readDecimal, sumMoney } from '@app/core/utils/money';
import { removeSpaces } from '@app/core/utils/text';
import { isTrue } from '@app/core/utils/values';
import { type PaymentFormOption, paymentFormField } from '@app/documents/payment-form.types';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import { Commission } from '@app/documents/shared/commission';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import type { OrderedDocument } from '@app/documents/shared/document-flow.types';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { UnansweredOrders } from '@app/documents/shared/unanswered-orders';
import { isSecureAddress } from '@app/platform/secure-address';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { PlaceholderLoadingComponent } from '@app/shared/components/placeholder-loading/placeholder-loading.component';
import { BasePaymentComponent } from '../base-payment.component';
import { P2pService } from '@app/documents/p2p.service';
import type { P2pCard, P2pPaymentRequest, P2pResultState } from '@app/documents/p2p.types';
import { CardSide, type ChosenCard, isSameCard } from './card-side';

interface P2pData {
  readonly cards: readonly P2pCard[];
  readonly docSettings: readonly DocSetting[];
}

/** Both cards and the sum, as the customer sees them. */
interface Transfer {
  readonly client: ChosenCard;
  readonly corr: ChosenCard;
  readonly amount: string;
}

interface P2pOrder extends OrderedDocument {
  /** The provider's page for this transfer, without the card's CVC. A later tap may be the one to open it. */
  address: string;
}

const lastDigits = (number = ''): string => `*${number.slice(-4)}`;

/** From any card to any card. The customer confirms it on the page of an outside provider. */
@Component({
  selector: 'app-p2p',
  imports: [
    AgreeRulesComponent,
    AmountComponent,
    ButtonBlockComponent,
    PaymentFormComponent,
    PlaceholderLoadingComponent,
  ],
  templateUrl: './p2p.component.html',
  styleUrl: './p2p.component.css',
})
export class P2pComponent extends BasePaymentComponent<P2pData> {
  readonly #p2p = inject(P2pService);
  readonly #flow = new DocumentFlow();
  readonly #unanswered = inject(UnansweredOrders);

  /** The card to replenish. */
  readonly corrCardId = input<string>();
  /** "form": the cards are there. */
  readonly statusChanged = output<'form'>();

  readonly client = new CardSide('client');
  readonly corr = new CardSide('corr');
  protected readonly sides = [this.client, this.corr];
  readonly amountsForms = new FormGroup({ amount: new FormControl<string | null>(null) });
  readonly additForm = new FormGroup({ agreeRules: new FormControl(false) });
  protected readonly amountFields = [
    paymentFormField({ controlName: 'amount', type: 'amount', title: 'Сумма списания', removeSpaces: true }),
  ];
  readonly #amounts = controlSignals(this.amountsForms);
  readonly #addit = controlSignals(this.additForm);

  /** All cards that can be offered. */
  readonly cards = signal<readonly P2pCard[]>([]);

  readonly #transfer = computed((): Transfer | undefined => {
    const [client, corr] = [this.client.chosen(), this.corr.chosen()];
    const amount = removeSpaces(this.#amounts.value().amount);
    return client && corr && readDecimal(amount) > 0 ? { client, corr, amount } : undefined;
  });
  protected readonly commission = new Commission({
    request: this.#transfer,
    load: async (transfer) => {
      const answer = await this.#p2p.getCommission(await this.#prepareCards(transfer));
      if (!isTrue(answer?.success)) throw answer;
      return answer;
    },
    debounceMs: 500,
    button: okCyrillicSmall,
  });
  protected readonly total = computed(() => sumMoney(this.#transfer()?.amount, this.commission.fee()?.amount));
  protected readonly ready = computed(
    () => !!this.#transfer() && this.client.cvc().length === 3 && this.#addit.valid(),
  );

  constructor() {
    super();
    // Neither side offers the card of the other one.
    effect(() => {
      const [client, corr] = [this.client.card(), this.corr.card()];
      const others = (card?: P2pCard) => this.cards().filter((one) => !isSameCard(one, card));
      this.client.cardField.options.set(others(corr).filter(({ pay }) => pay === 'true') as PaymentFormOption[]);
      this.corr.cardField.options.set(others(client) as PaymentFormOption[]);
    });
    this.#p2p.removed$.pipe(takeUntilDestroyed()).subscribe((removed) => {
      this.cards.update((cards) => cards.filter((card) => !isSameCard(card, removed)));
      // The editor may have been left before the provider answered.
      for (const side of this.sides) if (isSameCard(removed, side.card())) side.select(undefined);
    });
  }

  protected async load(): Promise<P2pData> {
    const [cards, docSettings] = await Promise.all([this.#p2p.getTokenList(), this.#p2p.getInitData()]);
    return { docSettings, cards };
  }

  protected open({ cards }: P2pData): boolean {
    const named = cards.map((card) => ({
      ...card,
      description: `${card.description ?? ''} ${lastDigits(card.caption)}`,
    }));
    this.cards.set(named);
    if (this.template()) this.#setTemplate();
    else this.preselectCards();
    this.statusChanged.emit('form');
    return true;
  }

  preselectCards(): void {
    const own = this.cards().filter(({ id }) => id);
    const selected = this.selectedId();
    const first = own.find(({ id }) => id === selected) ?? own[0];
    const replenished = this.corrCardId();
    const corr = own.find(({ id }) => (replenished ? id === replenished : id !== first?.id));
    if (first !== corr) this.client.select(first);
    this.corr.select(corr);
  }

  /** Swaps the two cards, whatever their kinds. The CVC typed for the first one is dropped. */
  swapCards(): void {
    const now = ({ card, term }: CardSide) => ({ card: card(), term });
    const [client, corr] = [now(this.client), now(this.corr)];
    if (!client.card?.bin || !corr.card?.bin) return;
    this.client.select(corr.card, corr.term);
    this.corr.select(client.card, client.term);
  }

  /** Has the provider keep a card that was typed in. */
  async saveCard(side: CardSide): Promise<void> {
    const { role, values } = await this.alerts.ask<{ cardName: string }>({
      header: 'Сохранить карту',
      message: 'Введите название',
      inputs: [{ name: 'cardName', placeholder: 'Название карты' }],
      buttons: [{ text: 'Отмена', role: 'cancel' }, { text: okLatin }],
    });
    const typed = side.chosen();
    if (role === 'cancel' || !values || !typed || !('number' in typed)) return;
    const name = values.cardName.trim();
    try {
      const kept = await this.here(this.loader.during(this.#p2p.registerCard({ ...typed, name, save: true })));
      const description = name ? `${name} ${lastDigits(kept.caption)}` : kept.caption;
      const card: P2pCard = { pay: String(!!typed.term), ...kept, description };
      this.cards.update((cards) => [card, ...cards]);
      // It is still the same card, so its CVC is kept.
      const cvc = side.cvc();
      side.select(card);
      side.form.patchValue({ cvc });
      await this.alerts.showAlert({
        header: 'Карта сохранена!',
        message: 'Теперь вы можете использовать данные карты при переводах с карты на карту',
        buttons: [okLatin],
      });
    } catch (error) {
      await this.alerts.showFailure(error, okCyrillicSmall);
    }
  }

  /** Card-to-card templates can't be edited: opened for editing, the form pays as usual. */
  protected rewrite(): Promise<void> {
    return this.pay();
  }

  protected async pay(): Promise<void> {
    // Nobody pays a total that he hasn't seen.
    if (!this.commission.fee()) {
      await this.commission.ask();
      return;
    }
    const transfer = this.#transfer()!;
    const document = await this.#flow.run({
      request: transfer,
      pays: { title: 'Перевод с карты на карту', sum: this.total(), currency: '810' },
      confirmedOutside: true,
      create: async (): Promise<P2pOrder> => {
        const request = await this.#prepareCards(transfer);
        const answer = await this.#p2p.sendPayment({ ...request, agreeRules: true });
        if (!answer?.id) throw answer;
        return { id: answer.id, docType: 'best2pay_transfer', docModule: 'best2pay', address: '' };
      },
      prepare: async (order) => {
        const answer = await this.#p2p.registerPayment(order.id);
        if (!answer?.id || !answer.url) throw answer;
        // The address will carry the card's CVC.
        if (!isSecureAddress(answer.url)) throw new Error('Insecure address of the card provider');
        order.address = `${answer.url}?${answer.content ?? ''}`;
      },
      tell: ({ error }) => this.alerts.showFailure(error, okCyrillicSmall),
    });
    if (!document) return;
    const number = 'number' in transfer.corr ? transfer.corr.number : this.corr.card()?.caption;
    const order = { payee: `На карту ${lastDigits(number)}`, sum: this.total(), currency: '810' };
    const p2pUrl = `${document.address}&cvc=${encodeURIComponent(this.client.cvc())}`;
    const state: P2pResultState = { p2pUrl, id: document.id, order };
    const isOpen = await this.navigation.forward('payment/p2p-result', state).catch(() => false);
    if (isOpen) this.client.form.controls.cvc.reset();
    // Nothing can have been paid without the provider's page.
    else await this.#unanswered.withdraw(document.id);
  }

  /** Cards that were typed in are registered anew for each request. */
  async #prepareCards({ client, corr, amount }: Transfer): Promise<P2pPaymentRequest> {
    const [from, to] = await Promise.all([this.#prepareCard(client), this.#prepareCard(corr)]);
    return {
      ...('id' in from ? { accId: from.id } : { token: from.token }),
      ...('id' in to ? { corrAccId: to.id } : { corrToken: to.token }),
      amount,
    };
  }

  async #prepareCard(card: ChosenCard): Promise<{ id: string } | { token: string }> {
    if (!('number' in card)) return card;
    const registered = await this.#p2p.registerCard(card);
    if (!registered.token) throw registered;
    return { token: registered.token };
  }

  #setTemplate(): void {
    const { accId, token, corrAccId, corrToken, amount } = this.template()!;
    const find = (id: unknown, kept: unknown) =>
      this.cards().find((card) => (id ? card.id === id : !!kept && card.token === kept));
    this.client.select(find(accId, token));
    this.corr.select(find(corrAccId, corrToken));
    this.amountsForms.setValue({ amount: amount ? String(amount) : null });
  }
}
