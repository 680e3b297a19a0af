import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { getArray, isTrue } from '@app/core/utils/values';
import { numberToCase } from '@app/core/utils/words';
import type { GroupedProducts, ShortProductCard } from '@app/accounts/products.types';
import { pickedName } from '@app/accounts/shared/picked-name';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import { formatMoney } from '@app/shared/pipes/formats';
import { amountsFor } from './amounts';
import type { DepositOffer, DepositProduct, PreparedDeposits } from './deposit.types';
import { getAvailableDays } from './filters';
import { bestRate } from './income';

/** What the bank allows for one deposit. */
export interface OpeningSettings {
  readonly accIdProducts?: GroupedProducts;
  readonly percentAccIdProducts?: GroupedProducts;
  readonly endAccIdProducts?: GroupedProducts;
  /** At the end the deposit goes to a product (0), is renewed (2), or either (1). */
  readonly endSelf?: string;
  /** Where the interest may go: "true". */
  readonly percentOnAcc?: string;
  readonly percentOnCard?: string;
  readonly percentOnDeposit?: string;
  readonly docSettings?: DocSetting[] | DocSetting;
}

export interface DepositFormSettings {
  readonly amounts: readonly number[];
  /** The terms to choose from, in days. A single one is fixed; a deposit on demand has none. */
  readonly days: readonly number[];
  readonly accIdProducts: readonly ShortProductCard[];
  readonly percentAccIdProducts: readonly ShortProductCard[];
  readonly endAccIdProducts: readonly ShortProductCard[];
  readonly docSettings: readonly DocSetting[];
}

/** As the customer has filled the form. */
export interface DepositChoice {
  readonly amount: number;
  readonly progValidDay: number;
  readonly acc: string | null;
  readonly percentAcc: string | null;
  readonly endAcc: string | null;
}

export interface NewDepositRequest {
  readonly progContrId: number;
  readonly amount: number;
  /** Only where there is a choice. */
  readonly progValidDay?: number;
  readonly accId?: string;
  readonly percentAccId?: string;
  readonly endAccId?: string;
}

/** Choices that stand for no product. */
const noProduct = 'EMPTY';
export const capitalisation: ShortProductCard = {
  id: noProduct,
  name: 'Прибавлять ко вкладу',
  info: 'Капитализировать проценты',
  type: 'info',
};
const prolongation: ShortProductCard = {
  id: noProduct,
  name: 'Открыть вклад на новый срок',
  info: 'Пролонгировать вклад на новый срок',
  type: 'info',
};

type ToCards = (groups: GroupedProducts | undefined) => ShortProductCard[];

export function prepareNewDepositFormSettings(
  deposit: DepositOffer,
  answer: OpeningSettings,
  prepared: PreparedDeposits,
  toCards: ToCards,
): DepositFormSettings {
  return {
    amounts: amountsFor(deposit, prepared.deposits),
    days: daysFor(deposit, prepared),
    accIdProducts: toCards(answer.accIdProducts),
    percentAccIdProducts: preparePercentAccIdProducts(deposit, answer, toCards),
    endAccIdProducts: prepareEndAccIdProducts(answer, toCards),
    docSettings: getArray(answer.docSettings),
  };
}

function daysFor(deposit: DepositProduct, prepared: PreparedDeposits): number[] {
  if (deposit.isDemand) return [];
  if (!prepared.settings.selectAnyPeriod) return [Number(deposit.validDay)];
  const [from, to] = [Number(deposit.validDayFrom), Number(deposit.validDayTo)];
  return getAvailableDays(deposit.currCode, prepared).filter((day) => day >= from && day <= to);
}

function preparePercentAccIdProducts(
  deposit: DepositProduct,
  { percentAccIdProducts, percentOnAcc, percentOnCard, percentOnDeposit }: OpeningSettings,
  toCards: ToCards,
): ShortProductCard[] {
  const toAccount = isTrue(percentOnAcc) && !!deposit.percentOnAccount;
  const toCard = isTrue(percentOnCard) && !!deposit.percentOnCard;
  const products =
    toAccount || toCard
      ? toCards(percentAccIdProducts).filter(
          ({ type }) => (toCard || type !== 'card') && (toAccount || type !== 'account'),
        )
      : [];
  return isTrue(percentOnDeposit) && deposit.percentOnDeposit ? [capitalisation, ...products] : products;
}

function prepareEndAccIdProducts({ endSelf, endAccIdProducts }: OpeningSettings, toCards: ToCards): ShortProductCard[] {
  const end = String(endSelf);
  if (end === '2') return [prolongation];
  if (end !== '0' && end !== '1') return [];
  return [...(end === '1' ? [prolongation] : []), ...toCards(endAccIdProducts)];
}

export function saveNewDeposit(
  { id }: DepositProduct,
  { days }: DepositFormSettings,
  { amount, progValidDay, acc, percentAcc, endAcc }: DepositChoice,
): NewDepositRequest {
  return {
    progContrId: id,
    amount,
    progValidDay: days.length > 1 ? progValidDay : undefined,
    accId: productId(acc),
    percentAccId: productId(percentAcc),
    endAccId: productId(endAcc),
  };
}

const productId = (chosen: string | null): string | undefined => (chosen && chosen !== noProduct ? chosen : undefined);

/** What the customer signs: the terms of the deposit with the amount, the term and the accounts that he chose. */
export function prepareNewDepositConditions(
  deposit: DepositOffer,
  settings: DepositFormSettings,
  choice: DepositChoice,
): InfoListItem[] {
  const { caption, percentValue, useProgressiveRate, day, amount, minRefillAmount, description } = deposit;
  const sum = (value: unknown): string => (Number(value) ? formatMoney(value, deposit.currCode) : '');
  const rate = useProgressiveRate ? `до ${bestRate(deposit).toFixed(2)}%` : percentValue && `${percentValue} %`;
  const chosen = (products: readonly ShortProductCard[], id: string | null | undefined): string | undefined =>
    pickedName(products.find((product) => product.id === id));

  const rows: InfoListItem[] = [
    { title: 'Наименование', value: caption },
    { title: 'Процентная ставка', value: rate },
    { title: 'Сумма вклада', value: sum(amount) },
    { title: 'Срок вклада', value: deposit.isDemand ? 'До востребования' : `${day} ${numberToCase(day, 'day')}` },
    { title: 'Счет списания', value: chosen(settings.accIdProducts, choice.acc) },
    {
      title: 'Перечисление процентов на карту счет',
      value: chosen(settings.percentAccIdProducts, productId(choice.percentAcc)),
    },
    { title: 'Перечислить по окончанию срока', value: chosen(settings.endAccIdProducts, choice.endAcc) },
    { title: 'Минимальная сумма пополнения', value: sum(minRefillAmount) },
    { title: 'Описание вклада', value: wordsOf(description ?? '') },
    {
      title: 'Возможность перечислять проценты на счёт',
      value: deposit.percentOnAccount ? 'Можно перечислить проценты на счет' : 'Нельзя перечислить проценты на счет',
    },
    {
      title: 'Возможность прибавления процентов к вкладу',
      value: deposit.percentOnDeposit ? 'Можно прибавить проценты к вкладу' : 'Нельзя прибавить проценты к вкладу',
    },
    {
      title: 'Возможность перечисления процентов на карту',
      value: deposit.percentOnCard ? 'Можно перечислить проценты на карту' : 'Нельзя перечислить проценты на карту',
    },
    {
      title: 'Возможность досрочного снятия',
      value: deposit.remove ? 'Есть досрочное снятие' : 'Нет досрочного снятия',
    },
    {
      title: 'Возможность пополнения',
      value: deposit.move ? 'Есть возможность пополнения' : 'Нет возможности пополнения',
    },
  ];
  return rows.filter(({ value }) => value);
}

/** The text without its markup; what stood on lines of its own is kept apart. */
function wordsOf(html: string): string {
  const apart = html.replace(/<(br|\/p|\/li|\/div|\/h\d)/gi, ' $&');
  const { body } = new DOMParser().parseFromString(apart, 'text/html');
  return body.textContent.replace(/\s+/g, ' ').trim();
}
