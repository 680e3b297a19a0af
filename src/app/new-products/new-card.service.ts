import { inject, Injectable } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { publicRecords } from '@app/core/api/public-records';
import { CustomerCache, FreshCache } from '@app/core/customer/customer-cache';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { sameCurrency } from '@app/core/utils/money';
import { query } from '@app/core/utils/query';
import {
  checkDocSetting,
  getArray,
  getDocSetting,
  getRecords,
  isSet,
  isTruthy,
  readMembers,
} from '@app/core/utils/values';
import type { ConversionAnswer } from '@app/documents/payments.types';
import type { OrderedDocument } from '@app/documents/shared/document-flow.types';
import { ProductsService } from '@app/accounts/products.service';
import type { GroupedProducts } from '@app/accounts/products.types';
import { getConversionString } from './cards/card-fees';
import type {
  CardBranch,
  CardCost,
  CardFormData,
  CardOrderRequest,
  CardPrefill,
  CardQuote,
  NewCardProduct,
  NewCardSettings,
  NewCardSettingsAndProducts,
} from './cards/card.types';

/** What is printed on a card, for those that exist only as a number. */
export interface CardSecrets {
  cardNumber?: string;
  /** Year and month: "2712". */
  expiryDate?: string;
  cvv?: string;
}

interface OrderSetup {
  readonly docSettings?: DocSetting[] | DocSetting;
  readonly accIdProducts?: GroupedProducts;
}

const path = 'rest/personal/request/process/fl_request_open_card';

const readCard = (card: NewCardProduct): NewCardProduct =>
  readMembers(card, { id: Number, favourites: isSet, isVirtualCard: isTruthy });

/** Ordering cards. */
@Injectable({ providedIn: 'root' })
export class NewCardService {
  readonly #api = inject(ApiService);
  readonly #products = inject(ProductsService);

  readonly #catalogue = new FreshCache<NewCardProduct[]>();
  readonly #setup = new FreshCache<OrderSetup>();
  readonly #branches = new CustomerCache<CardBranch[]>();
  readonly #prefill = new CustomerCache<CardPrefill>();

  /** What can be ordered, in the bank's order. */
  getCards(): Promise<NewCardProduct[]> {
    return this.#catalogue.get('', async () =>
      (await publicRecords<NewCardProduct>(this.#api, 'progcard')).map(readCard),
    );
  }

  async getCardById(id: number): Promise<NewCardProduct | undefined> {
    return (await this.getCards()).find((card) => card.id === id);
  }

  async getNewCardSettingsAndProducts(refresh = false): Promise<NewCardSettingsAndProducts> {
    const load = async (): Promise<OrderSetup> =>
      (await this.#api.post<OrderSetup | null>(`${path}?mode=products`, {})) ?? {};
    const { docSettings, accIdProducts } = await this.#setup.get('', load, refresh);
    return {
      settings: readSettings(getArray(docSettings)),
      products: this.#products.generateShortProductCards(this.#products.prepareProducts(accIdProducts)),
    };
  }

  /** Without a conversion only accounts in the card's own currency can pay. */
  async getCardFormData({ currCode }: NewCardProduct): Promise<CardFormData> {
    const [{ settings, products }, branches, prefill] = await Promise.all([
      // Reloaded, so that the customer sees current balances.
      this.getNewCardSettingsAndProducts(true),
      this.#getBranches(),
      this.#prefill.get('', async () => (await this.#api.get<CardPrefill | null>(path)) ?? {}),
    ]);
    const paying = settings.conversion
      ? products
      : products.filter(({ currencyCode }) => sameCurrency(currencyCode, currCode));
    return { settings, products: paying, branches, prefill };
  }

  createNewCard(request: CardOrderRequest): Promise<OrderedDocument> {
    return this.#api.post(path, request);
  }

  /** What an account in another currency is debited for the fees. The agreed order isn't that of `getConversion`. */
  async calculateCommission(debit: string, { amount, currency }: CardCost): Promise<CardQuote> {
    const params = { debit_currency: debit, credit_currency: currency, amount, currency };
    const answer = await this.#api.get<ConversionAnswer>(`rest/personal/conversion?${query(params)}`);
    return { ...answer, conversionString: getConversionString(answer, debit, currency) };
  }

  virtualCardCvv(cardId: string): Promise<CardSecrets> {
    return this.#api.get(`rest/personal/virtual_cards/card/cvv?${query({ card_owner_id: cardId })}`);
  }

  #getBranches(): Promise<CardBranch[]> {
    return this.#branches.get('', async () => {
      const answer = await this.#api.get<{ bankBranch?: CardBranch[] | CardBranch } | null>(`${path}/info/branches`);
      return getRecords(answer?.bankBranch);
    });
  }
}

function readSettings(settings: readonly DocSetting[]): NewCardSettings {
  const isOn = (name: string): boolean => checkDocSetting(settings, name);
  return {
    reserve: isOn('RESERVE'),
    conversion: isOn('CONVERSION'),
    reserveAmount: isOn('AMOUNTS/RESERVE_AMOUNT'),
    sendCommission: isOn('SEND_COMMISSION'),
    urgent: isOn('URGENT'),
    urgentCommission: isOn('URGENT_COMMISSION'),
    secretWord: isOn('SECRET_WORD'),
    cardSign: isOn('CARD_SIGN'),
    cardSignReadOnly: isOn('CARD_SIGN_READ_ONLY'),
    agreeRulesEnabled: isOn('AGREE_RULES/ENABLED'),
    agreeRulesText: getDocSetting(settings, 'AGREE_RULES/TEXT'),
    agreeRulesUrl: getDocSetting(settings, 'AGREE_RULES/URL'),
  };
}
