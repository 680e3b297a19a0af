import { inject, Injectable } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { CustomerCache } from '@app/core/customer/customer-cache';
import { UserDataService } from '@app/core/customer/user-data.service';
import { dayText } from '@app/core/utils/dates';
import { query } from '@app/core/utils/query';
import { getRecords } from '@app/core/utils/values';
import type { RfclDocument } from '@app/accounts/cash-loan.types';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import { unbrokenSum } from '@app/shared/pipes/formats';
import type {
  CardInfo,
  CardRequisites,
  CreditPaymentSchedule,
  ProductInfoState,
  ProductRequisites,
  SchedulePayment,
} from '@app/accounts/product-info.types';
import { ProductsService } from '@app/accounts/products.service';
import type { Product } from '@app/accounts/products.types';
import { productAbout, requisites } from './product-info';

/** What there is to read about a product. */
@Injectable({ providedIn: 'root' })
export class ProductInfoService {
  readonly #api = inject(ApiService);
  readonly #products = inject(ProductsService);
  readonly #userData = inject(UserDataService);
  readonly #cards = new CustomerCache<CardInfo | null>();

  /** The page "product/info". */
  getProductAbout(product: Product): ProductInfoState {
    const { id, productType } = product;
    return { ...productAbout(product), subtitle: this.#products.getProductInfo(product), type: productType, id };
  }

  getProductRequisites(product: Product): ProductRequisites {
    return { title: this.#products.getProductInfo(product), requisites: requisites(product), id: product.id };
  }

  getVirtualCardRequisites(product: Product): CardRequisites {
    return { title: 'Реквизиты карты', id: product.id, product };
  }

  /** The page "product/schedule". */
  getCreditPaymentSchedule(credit: Product): ProductInfoState {
    return {
      title: 'График платежей',
      subtitle: this.#products.getProductInfo(credit),
      id: credit.id,
      scheduleMode: true,
      iconBtns: ['save'],
    };
  }

  /**
   * The same page for a cash loan that isn't signed yet: the bank has no PDF of its schedule.
   * @spare
   */
  getRfclPaymentSchedule({ id, alias, info, typeCaption }: RfclDocument): ProductInfoState {
    return { title: 'График платежей', subtitle: alias || info || typeCaption, id, scheduleMode: true, iconBtns: [] };
  }

  /** The payments made, then those to come. */
  async generateCreditPaymentSchedule(creditId: string): Promise<CreditPaymentSchedule> {
    const { factPays, planPays, currency } = await this.#userData.getPaymentSchedule(creditId, true);
    const schedule: SchedulePayment[] = [
      ...getRecords(factPays).map((payment) => ({ ...payment, type: 'fact' as const })),
      ...getRecords(planPays).map((payment) => ({ ...payment, type: 'plan' as const })),
    ];
    return { schedule, currencyCode: currency?.code ?? '' };
  }

  async getTariffInfo(productId: string): Promise<InfoListItem[]> {
    type Tariff = { label: string; value: string };
    const uri = `rest/personal/product/tariff?${query({ accId: productId })}`;
    const tariff = await this.#api.get<Tariff | Tariff[] | null>(uri);
    return getRecords<Tariff>(tariff).map(({ label, value }) => ({ title: label, value }));
  }

  getCardInfo(cardId: string, refresh = false): Promise<CardInfo | null> {
    const uri = `rest/personal/kalvord/additional_card_info?${query({ card_id: cardId })}`;
    return this.#cards.get(cardId, () => this.#api.get<CardInfo | null>(uri), refresh);
  }

  /** Reminds of the next payment on the card and at home. */
  updateCreditCardNextPaymentInfo(card: Product, info: CardInfo | null): void {
    const { compPaymentDate, compPayment } = info?.creditCardInfo ?? {};
    const text = `Ближайший платеж ${dayText(compPaymentDate)}: ${unbrokenSum(compPayment, card.currencyCode)}`;
    this.#products.updateProductCardMessage(card.id, compPaymentDate ? { type: 'error', text } : undefined);
  }
}
