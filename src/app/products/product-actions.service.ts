import { inject, Injectable } from '@angular/core';
import type { ServerSettingKey } from '@app/core/settings/server-setting-keys';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { readDecimal, sameCurrency } from '@app/core/utils/money';
import { isSet } from '@app/core/utils/values';
import { pinCode } from '@app/core/utils/words';
import { P2pService } from '@app/documents/p2p.service';
import { ProductsService } from '@app/accounts/products.service';
import type { Product, ProductAction, ProductActions, ProductType } from '@app/accounts/products.types';

/** What else decides about an offer, beside the product. */
interface Circumstances {
  /** The only open product of the customer: no other can give it money. */
  alone: boolean;
  /** The provider of transfers from other banks' cards answers. */
  p2p: boolean;
}

interface Offer extends ProductAction {
  when?: (product: Product, circumstances: Circumstances) => boolean;
  /** The action is offered while one of these switches is on. */
  switches?: readonly ServerSettingKey<'SERVICES/FL'>[];
}

const replenish: Offer = {
  type: 'replenish',
  title: 'Пополнить',
  icon: 'credit-card',
  when: ({ status, productType, depositIsMove }, { alone }) =>
    status === 'new' && !alone && (productType !== 'deposit' || !depositIsMove || depositIsMove === 'true'),
  switches: ['PAY/SELF_FREE'],
};

const paymentOrTransfer: Offer = {
  type: 'paymentOrTransfer',
  title: 'Платеж или перевод',
  icon: 'rub-coin',
  when: ({ status, productType, currencyCode, balance, limit, depositIsRemove }) => {
    const money = readDecimal(balance);
    const free = productType !== 'deposit' || (depositIsRemove !== 'false' && money > readDecimal(limit));
    return status === 'new' && money > 0 && sameCurrency(currencyCode, '810') && free;
  },
  switches: ['PAY/SELF_FREE', 'PAY/INVOICE', 'PAY/TRANSFER_RUR', 'PAY/SERVICE'],
};

const rename: Offer = { type: 'rename', title: 'Переименовать', icon: 'edit' };
const productClose: Offer = { type: 'productClose', title: 'Закрыть', icon: 'close_circle' };
const pinChange = { type: 'pinChange', icon: 'pin', switches: ['REQUEST/CHANGE_CARD_PIN_CODE'] } as const;
const accountStatement: Offer = { type: 'accountStatement', title: 'По счету', icon: 'description' };
const operations: Offer = { type: 'operations', title: 'В Интернет-банке', icon: 'tv' };
const requisites: Offer = { type: 'requisites', title: 'Реквизиты счета', icon: 'account' };

/** Everything that can be done with a product of each type, in the order of the screen. */
const offers: Readonly<Record<ProductType, Readonly<Record<keyof ProductActions, readonly Offer[]>>>> = {
  account: {
    actions: [replenish, paymentOrTransfer, rename, { ...productClose, switches: ['REQUEST/CLOSE_ACC'] }],
    operationActions: [accountStatement, operations],
    infoActions: [{ type: 'about', title: 'О счете', icon: 'info' }, requisites],
  },
  card: {
    actions: [
      { ...replenish, title: 'Пополнить с моего счета/карты' },
      {
        type: 'replenishFromP2p',
        title: 'Пополнить с карты другого банка',
        icon: 'additional-card',
        when: (_, { p2p }) => p2p,
      },
      paymentOrTransfer,
      rename,
      { type: 'additional', title: 'Доп. карта', icon: 'additional-card', switches: ['REQUEST/OPEN_ADDIT_CARD'] },
      { ...pinChange, title: `Установить ${pinCode}`, when: ({ installedPin }) => installedPin !== 'true' },
      { ...pinChange, title: `Изменить ${pinCode}`, when: ({ installedPin }) => installedPin === 'true' },
      { type: 'reopen', title: 'Перевыпустить', icon: 'refresh', switches: ['REQUEST/REOPEN_CARD'] },
      {
        type: 'lockCard',
        title: 'Заблокировать',
        icon: 'block',
        when: ({ status }) => status !== 'block',
        switches: ['REQUEST/LOCK_CARD'],
      },
      {
        type: 'unlockCard',
        title: 'Разблокировать',
        icon: 'block',
        when: ({ status }) => status !== 'new',
        switches: ['REQUEST/UNLOCK_CARD'],
      },
      { ...productClose, switches: ['REQUEST/CLOSE_CARD'] },
    ],
    operationActions: [accountStatement, { type: 'cardStatement', title: 'По карте', icon: 'credit-card' }, operations],
    infoActions: [
      requisites,
      { type: 'requisites-virtual', title: 'Реквизиты карты', icon: 'credit-card' },
      { type: 'about', title: 'О карте', icon: 'info' },
    ],
  },
  credit: {
    actions: [
      { type: 'credit-payment', title: 'Внести платеж', icon: 'rub-coin', switches: ['PAY/CREDIT'] },
      rename,
      {
        type: 'repayment-credit',
        title: 'Погасить досрочно',
        icon: 'clock',
        when: ({ creditInformation }) => String(creditInformation?.repaymentTypeConditions) !== '0',
        switches: ['REQUEST/REPAYMENT_CREDIT'],
      },
    ],
    operationActions: [],
    infoActions: [
      {
        type: 'paymentSchedule',
        title: 'График платежей',
        icon: 'access-time',
        switches: ['OTHER/PAYMENT_SCHEDULE'],
      },
      { type: 'about', title: 'О кредите', icon: 'info' },
      requisites,
      {
        type: 'legal-docs',
        title: 'Юридические документы',
        icon: 'description',
        when: ({ creditInformation }) => !creditInformation || isSet(creditInformation.idCashLoan),
      },
    ],
  },
  deposit: {
    actions: [replenish, paymentOrTransfer, rename, { ...productClose, switches: ['REQUEST/CLOSE_CONTR'] }],
    operationActions: [],
    infoActions: [
      { type: 'about', title: 'Условия вклада', icon: 'info' },
      requisites,
      { type: 'statement', title: 'Операции по вкладу', icon: 'find-in-page' },
    ],
  },
};

/** What the customer can do with a product just now. */
@Injectable({ providedIn: 'root' })
export class ProductActionsService {
  readonly #p2p = inject(P2pService);
  readonly #products = inject(ProductsService);
  readonly #settings = inject(ServerSettingsService);

  /** New lists at each call: the screen may add to them. */
  async getProductActions(product: Product): Promise<ProductActions> {
    const { actions, operationActions, infoActions } = offers[product.productType];
    const keys = [...actions, ...infoActions].flatMap(({ switches }) => switches ?? []);
    const [products, on] = await Promise.all([
      this.#products.getProducts(),
      this.#settings.getBooleanSettings('SERVICES/FL', keys),
    ]);
    const circumstances: Circumstances = {
      alone: products.filter(({ status }) => status === 'new').length === 1,
      p2p: this.#p2p.serviceAvailable(),
    };
    const offered = (list: readonly Offer[]): ProductAction[] =>
      list
        .filter(({ when }) => !when || when(product, circumstances))
        .filter(({ switches }) => !switches || switches.some((key) => on[key]))
        .map(({ type, title, icon }) => ({ type, title, icon }));
    return {
      actions: offered(actions),
      operationActions: offered(operationActions),
      infoActions: offered(infoActions),
    };
  }
}
