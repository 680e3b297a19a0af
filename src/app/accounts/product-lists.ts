import { computed, type Signal } from '@angular/core';
import { getArray, getRecords, isTruthy, readMembers, withTexts } from '@app/core/utils/values';
import { isAdditional } from './shared/additional-card';
import { endDateText, productIcon, productMessage, productName } from './product-texts';
import type {
  CreditInformation,
  GroupedProducts,
  PickedProduct,
  Product,
  ProductCard,
  ProductMessage,
  ProductsListGroup,
  ProductsListItem,
  ProductType,
  ShortProductCard,
} from './products.types';

/** Reminders that arrive after the products, by product. */
export type Reminders = Signal<ReadonlyMap<string, ProductMessage>>;

/** The order of the types everywhere, and their headings. */
const types: readonly (readonly [ProductType, string])[] = [
  ['card', 'Карты'],
  ['account', 'Счета'],
  ['deposit', 'Вклады'],
  ['credit', 'Кредиты'],
];

/** The state in small letters; the bank's "true" and "false", and the numbers of a credit, as texts. */
const members = {
  status: (state: string) => state.toLowerCase(),
  depositIsMove: String,
  depositIsRemove: String,
  installedPin: String,
  isCapitaliz: String,
  isProlongAuto: String,
  smsInformOn: String,
  creditInformation: withTexts<CreditInformation>,
};

/** One flat list of what the bank groups: cards first, then the others as they come. */
export function flatProducts(groups: GroupedProducts | null | undefined): Product[] {
  const { cards, ...others } = groups ?? {};
  return Object.entries({ cards, ...others }).flatMap(([group, records]) => {
    const productType = group.slice(0, -1) as ProductType;
    return getRecords(records as Product[] | Product | null).map((record) => ({
      ...readMembers(withTexts(record), members),
      productType,
      ...(productType === 'card' && { isVirtual: isTruthy(record.isVirtual) }),
    }));
  });
}

const ofType = (products: readonly Product[], type: ProductType): Product[] =>
  products.filter(({ productType }) => productType === type);

/** The slides of the products screen. */
export function productCards(products: readonly Product[], reminders: Reminders): ProductCard[] {
  return types.flatMap(([type]) =>
    ofType(products, type).map((product) => {
      const { id, balance, currencyCode, status, cardNumber, number, formattedNumber, creditInformation } = product;
      const message = productMessage(product);
      return {
        id,
        type,
        balance,
        currencyCode,
        status,
        endDate: endDateText(product),
        message: computed(() => reminders().get(id) ?? message),
        icon: productIcon(product, type),
        isVirtual: type === 'card' && product.isVirtual === true,
        minimumAmount: Math.max(0, Number(creditInformation?.minimumAmount) || 0),
        number: type === 'card' ? cardNumber : type === 'credit' ? undefined : number,
        accountNumber: number,
        formattedNumber,
      };
    }),
  );
}

/** The sections of the home screen. */
export function productsList(products: readonly Product[], reminders: Reminders): ProductsListGroup[] {
  const item = (product: Product): ProductsListItem => {
    const { id, productType: type, balance, currencyCode, status } = product;
    return {
      id,
      type,
      icon: productIcon(product, type),
      info: productName(product),
      balance,
      currencyCode,
      status,
      isVirtual: type === 'card' && product.isVirtual === true,
      additionalInfo: computed(() => reminders().get(id)),
    };
  };
  return types
    .map(([type, title]) => ({
      title,
      type,
      items:
        type === 'card'
          ? mainCards(products).map(({ card, additional }) => ({ ...item(card), additional: additional.map(item) }))
          : ofType(products, type).map(item),
    }))
    .filter(({ items }) => items.length);
}

/** Each main card with its additional ones. Those whose main card is not there stand for themselves. */
function mainCards(products: readonly Product[]): { card: Product; additional: Product[] }[] {
  const cards = ofType(products, 'card');
  const main = cards.filter((card) => !isAdditional(card));
  const additional = cards.filter(isAdditional);
  const orphans = additional.filter((card) => !main.some(({ cardNumber }) => cardNumber === card.generalCardNumber));
  return [...main, ...orphans].map((card) => ({
    card,
    additional: additional.filter(({ generalCardNumber }) => generalCardNumber === card.cardNumber),
  }));
}

/** The items of an account picker. The account bound to the subscription that is being paid carries its id. */
export function shortCards(products: readonly PickedProduct[], subscription?: string): ShortProductCard[] {
  return products.map((product) => {
    const { id, productType: type, balance, currencyCode, alias, info, number, formattedNumber } = product;
    const bound =
      !!subscription &&
      getArray(product.sbpLinkPayInfo).some(({ sbpSubscriptionId }) => sbpSubscriptionId === subscription);
    return {
      id,
      type,
      name: alias || info,
      info: productName(product),
      icon: productIcon(product, type),
      balance,
      currencyCode,
      number: type === 'card' ? product.cardNumber : number,
      accountNumber: number,
      ...(formattedNumber && { formattedNumber }),
      ...(bound && { sbpSubscriptionId: subscription }),
    };
  });
}
