import { inject, Injectable } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import type { CreatedDocument } from '@app/core/confirm/confirm.types';
import { UserDataService } from '@app/core/customer/user-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { readDecimal, sameCurrency } from '@app/core/utils/money';
import { checkDocSetting, getArray } from '@app/core/utils/values';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ProductsService } from '@app/accounts/products.service';
import type { GroupedProducts, Product } from '@app/accounts/products.types';
import { isAdditional } from '@app/accounts/shared/additional-card';

const requests = 'rest/personal/request/process';

const closing = {
  account: { request: 'close_account', caption: 'закрываемого счета' },
  deposit: { request: 'close_contr', caption: 'закрываемого вклада' },
  card: { request: 'close_card', caption: 'закрываемой карты' },
} as const;

export type ClosableType = keyof typeof closing;

/** What the page "product/close" takes. */
export interface ProductCloseState {
  product: Product;
  type: ClosableType;
  /** The customer's other products of this type. */
  accIdCards: readonly Product[];
  /** Those that can take the money. */
  endAccIdCards: readonly Product[];
  docSettings: readonly DocSetting[];
}

export interface ProductCloseData {
  /** Whether the product can be closed now. */
  result: boolean;
  product: Product;
  navParams: ProductCloseState;
}

export interface ReasonOption {
  value: string;
  caption: string;
}

export interface CardRequestData {
  docSettings: readonly DocSetting[];
  /** Absent where the customer writes his own. */
  reasons?: readonly ReasonOption[];
}

/** Nothing on it has to go elsewhere. Up to its limit the money on a credit card is the bank's. */
export const isEmpty = ({ productType, vid, balance, limit }: Product): boolean =>
  productType !== 'deposit' && readDecimal(balance) === (vid === '5' ? readDecimal(limit) : 0);

type Setup = { docSettings?: DocSetting | DocSetting[] } | null;

/** What the customer can ask the bank to do with a product. The screens send the requests and have them confirmed. */
@Injectable({ providedIn: 'root' })
export class ProductRequestsService {
  readonly #alerts = inject(AlertsService);
  readonly #api = inject(ApiService);
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);
  readonly #settings = inject(ServerSettingsService);
  readonly #userData = inject(UserDataService);

  /** Whether an account, deposit or card can be closed, and where its money can go. */
  async closeProduct(product: Product): Promise<ProductCloseData> {
    const { id, number, currencyCode } = product;
    const type = product.productType as ClosableType;
    const info = `${requests}/${closing[type].request}/info`;
    const products = await this.#products.getProducts();
    const accIdCards = products.filter((other) => other.productType === type && other.id !== id);

    // The bank may write nothing where an account holds nothing.
    const empty = isEmpty(product) || (type === 'account' && product.balance === '');
    let endAccIdCards: Product[] = [];
    // To an empty card money may still come back, such as for goods that were returned.
    if (!empty || type === 'card') {
      const answer = await this.#api.get<{ endAccIdProducts?: GroupedProducts } | null>(`${info}/products`);
      endAccIdCards = this.#products
        .prepareProducts(answer?.endAccIdProducts)
        // Another card on the account that is being closed can't take the money.
        .filter(
          (other) => sameCurrency(other.currencyCode, currencyCode) && other.id !== id && other.number !== number,
        );
    }
    // An additional card leaves its money where it is.
    const leaves = isAdditional(product) && accIdCards.some((other) => !!number && other.number === number);
    const result = empty || leaves || endAccIdCards.length > 0;
    const docSettings = result ? getArray((await this.#api.get<Setup>(`${info}/setup`))?.docSettings) : [];
    return { result, product, navParams: { product, type, accIdCards, endAccIdCards, docSettings } };
  }

  /** Says that there is nowhere to send the money, and offers an account where the bank opens any. */
  async showProductCloseError({ productType, currencyCode }: Product): Promise<void> {
    const canOpen = await this.#settings.isEnabledSetting('SERVICES/FL', 'REQUEST/OPEN_ACC').catch(() => false);
    const open = {
      text: 'Открыть счет',
      handler: () => void this.#navigation.forward('product/new-product/account', { currencyCode }),
    };
    const { caption } = closing[productType as ClosableType];
    await this.#alerts.showAlert({
      header: 'Нет доступных счетов',
      message: `У Вас нет доступных счетов для перевода средств с ${caption}.`,
      buttons: [{ text: 'Отмена', role: 'cancel' }, ...(canOpen ? [open] : [])],
    });
  }

  accountClose(body: object): Promise<CreatedDocument> {
    return this.#send(closing.account.request, body);
  }

  depositClose(body: object): Promise<CreatedDocument> {
    return this.#send(closing.deposit.request, body);
  }

  cardClose(body: object): Promise<CreatedDocument> {
    return this.#send(closing.card.request, body);
  }

  loadReopenCardData(body: object): Promise<CreatedDocument> {
    return this.#send('fl_request_reopen_card', body);
  }

  lockCard(body: object): Promise<CreatedDocument> {
    return this.#send('lock_card_request', body);
  }

  unlockCard(body: object): Promise<CreatedDocument> {
    return this.#send('unlock_card_request', body);
  }

  async getReopenCardData(): Promise<CardRequestData> {
    const [reasons, docSettings] = await Promise.all([
      this.#reasons('reopen_card_reasons'),
      this.#setup('fl_request_reopen_card'),
    ]);
    return { reasons, docSettings };
  }

  async getLockCardData(): Promise<CardRequestData> {
    const docSettings = await this.#setup('lock_card_request');
    if (!checkDocSetting(docSettings, 'USE_LOCK_CARD_REASONS')) return { docSettings };
    return { docSettings, reasons: await this.#reasons('lock_card_reasons') };
  }

  async getUnlockCardData(): Promise<CardRequestData> {
    return { docSettings: await this.#setup('unlock_card_request') };
  }

  #send<T = CreatedDocument>(request: string, body: object): Promise<T> {
    return this.#api.post<T>(`${requests}/${request}`, body);
  }

  /** An empty request answers what the form needs. */
  async #setup(request: string): Promise<DocSetting[]> {
    return getArray((await this.#send<Setup>(request, {}))?.docSettings);
  }

  async #reasons(dictionary: string): Promise<ReasonOption[]> {
    const entries = await this.#userData.getServiceData<{ code: string; caption: string }>(dictionary);
    return entries.map(({ code, caption }) => ({ value: code, caption }));
  }
}
