import { formatLongDate, readDay } from '@app/core/utils/dates';
import { CardNumberPipe } from '@app/shared/pipes/card-number.pipe';
import { nextPaymentText, unbrokenSum } from '@app/shared/pipes/formats';
import type { PickedProduct, Product, ProductMessage, ProductType } from './products.types';
import { CardIconPipe } from './shared/card-icon.pipe';

/** What the customer calls the product: "Моя карта *1234". */
export function productName(product: PickedProduct, type: string = product.productType): string {
  const { alias, vid, info, typeCaption, cardNumber } = product;
  const name = alias || (type === 'card' && vid === '5' && 'Кредитная карта') || info || typeCaption || '';
  return type === 'card' && cardNumber ? `${name} ${new CardNumberPipe().transform(cardNumber)}` : name;
}

export const productIcon = ({ cardTypeCaption }: PickedProduct, type: string): string | undefined =>
  type === 'card' ? new CardIconPipe().transform(cardTypeCaption) : type;

/** "до 03/2027" on a card, "до 5 марта 2027" on everything else. */
export function endDateText({ endDate, productType }: Product): string {
  const [year, month] = readDay(endDate)?.split('-') ?? [];
  if (!year) return '';
  return `до ${productType === 'card' ? `${month}/${year}` : formatLongDate(endDate)}`;
}

const messages: Partial<Record<ProductType, (product: Product) => ProductMessage | undefined>> = {
  credit: ({ creditInformation, currencyCode }) => {
    const { nextPayDate, nextPaymentAmount } = creditInformation ?? {};
    if (!nextPayDate) return undefined;
    return { type: 'error', text: nextPaymentText(nextPayDate, unbrokenSum(nextPaymentAmount, currencyCode)) };
  },
  deposit: ({ interestRate }) => (interestRate ? { text: `Ставка ${interestRate}` } : undefined),
};

/** What the card of a credit or deposit says below its first line. */
export const productMessage = (product: Product): ProductMessage | undefined =>
  messages[product.productType]?.(product);
