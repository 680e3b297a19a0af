import { Injectable, inject, signal } from '@angular/core';
import { Subject } from 'rxjs';
import { ApiService } from '@app/core/api/api.service';
import { HttpService } from '@app/core/api/http.service';
import { query } from '@app/core/utils/query';
import { getArray, getRecords, isTrue, readMembers } from '@app/core/utils/values';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { environment } from '@env';
import type {
  BankBinStyle,
  P2pAnswer,
  P2pCard,
  P2pCardKind,
  P2pCommission,
  P2pPaymentRequest,
  P2pRegistration,
  P2pReturn,
  P2pTokenRequest,
  TypedCard,
} from './p2p.types';

const provider = 'rest/personal/best2pay';
const readCard = (card: P2pCard): P2pCard => readMembers(card, { bin: String, pay: String, balance: String });

/** Transfers from any card to any card, which an outside provider carries out behind the bank. */
@Injectable({ providedIn: 'root' })
export class P2pService {
  readonly #api = inject(ApiService);
  readonly #http = inject(HttpService).http;
  readonly #available = signal(false);

  /** Whether such transfers are offered, as the last `ping` found. */
  readonly serviceAvailable = this.#available.asReadonly();

  /** Cards that the provider has forgotten. */
  readonly removed$ = new Subject<P2pCard>();

  /** A ping that fails says nothing about the provider. */
  async ping(): Promise<boolean> {
    const answer = await this.#api.get<{ success?: string } | null>(`${provider}/ping`);
    this.#available.set(isTrue(answer?.success));
    return this.#available();
  }

  async getInitData(): Promise<DocSetting[]> {
    const answer = await this.#api.get<{ docSettings?: DocSetting | DocSetting[] } | null>(`${provider}/info/setup`);
    return getArray<DocSetting>(answer?.docSettings);
  }

  /** The customer's own cards, and those the provider keeps as tokens. */
  async getTokenList(): Promise<P2pCard[]> {
    const answer = await this.#api.get<{ best2PayCardAndToken?: P2pCard | P2pCard[] } | null>(`${provider}/token/list`);
    return getRecords(answer?.best2PayCardAndToken).map(readCard);
  }

  /** How a card with these first digits looks. */
  async getStyleData(bin: string): Promise<BankBinStyle | undefined> {
    const uri = `public/json?${query({ service: 'bank_bin', bin })}`;
    return getRecords(await this.#api.publicGet<BankBinStyle | BankBinStyle[] | null>(uri))[0];
  }

  getPublicKey(): Promise<string> {
    return this.#api.get<string>(`${provider}/token/key/public/base64`, { responseType: 'text' });
  }

  /** Registers a card typed in by hand with the provider, which knows it by its token from then on. */
  async registerCard(card: TypedCard): Promise<P2pCard> {
    const [{ encryptCard }, publicKey] = await Promise.all([import('./p2p-cipher'), this.getPublicKey()]);
    return this.saveDebitCard(await encryptCard(card, publicKey), card.term ? 'debit' : 'credit');
  }

  async saveDebitCard(body: P2pTokenRequest, kind: P2pCardKind): Promise<P2pCard> {
    const card = await this.#api.post<P2pCard | null>(`${provider}/token/encrypted/${kind}`, body);
    if (!card?.bin) throw card;
    return readCard(card);
  }

  /** The provider forgets a card. */
  async removeToken(card: P2pCard): Promise<void> {
    const { pay, token } = card;
    const kind: P2pCardKind = pay === 'false' ? 'credit' : 'debit';
    await this.#api.delete(`${provider}/token/${kind}?${query({ token })}`);
    this.removed$.next(card);
  }

  getCommission(body: P2pPaymentRequest): Promise<P2pCommission> {
    return this.#api.post(`${provider}/commission`, body);
  }

  /** Creates the document "best2pay_transfer". */
  sendPayment(body: P2pPaymentRequest): Promise<P2pAnswer> {
    return this.#api.post(`${provider}/create`, body);
  }

  /** Hands the created document to the provider. */
  registerPayment(id: string): Promise<P2pRegistration> {
    return this.#api.post(`${provider}/send`, { id, callbackUrl: environment.cardToCardReturnUrl });
  }

  /** Tells the bank how it went on the provider's page. */
  async checkPayment(result: P2pReturn): Promise<void> {
    await this.#api.post(`${provider}/check`, result);
  }

  /**
   * A page of the provider, by its full address.
   * @spare
   */
  async getPaymentData(address: string): Promise<string | undefined> {
    const { status, body } = await this.#http.get<string, 'response'>(address, {}, 'text', 'response');
    return status === 200 ? body : undefined;
  }
}
