import { currencySymbol } from '@app/core/utils/currencies';
import { readDecimal, readSum, sameCurrency, sumMoney, toDecimals } from '@app/core/utils/money';
import { clearNullProps } from '@app/core/utils/values';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import type { ConversionAnswer } from '@app/documents/payments.types';
import type { Product, ShortProductCard } from '@app/accounts/products.types';
import { payerRow, pickedName } from '@app/accounts/shared/picked-name';
import type { SelffreeInitData } from '../selffree.types';

/** The product debited and the product credited. */
export interface Pair {
  readonly debit: Product;
  readonly credit: Product;
}

/** Whether money can go from one product to the other: an additional card spends from the account of its main card. */
export const canFill = (payer: ShortProductCard, filled: ShortProductCard): boolean =>
  payer.id !== filled.id && (!payer.accountNumber || payer.accountNumber !== filled.accountNumber);

/** What the form holds: both sums, each in the currency of its product. */
interface Filled {
  accId?: string | null;
  corrAccId?: string | null;
  payAmount?: string | null;
  amount?: string | null;
  agreeRules?: boolean | null;
}

/**
 * The transfer as the bank takes it. Between two currencies only the sum goes along that was fixed in `currency`:
 * the bank counts the other one itself.
 */
export function requestBodyCorrection(filled: Filled, { debit, credit }: Pair, currency?: string | null): object {
  const body: Filled & { currCode?: string } = { ...filled };
  if (currency) {
    const isDebit = sameCurrency(currency, debit.currencyCode);
    body.currCode = isDebit ? currency : credit.currencyCode;
    delete body[isDebit ? 'amount' : 'payAmount'];
  }
  clearNullProps(body);
  return body;
}

/** What the customer checks before he pays. */
export function transferDetails(
  { debit, credit }: Pair,
  { payAmount, amount }: Filled,
  commission: string | number | undefined,
  { accIdCards, corrAccIdCards }: Pick<SelffreeInitData, 'accIdCards' | 'corrAccIdCards'>,
): Pick<ConfirmPaymentState, 'details' | 'totalAmount'> {
  const fee = Math.max(0, readSum(commission));
  const { currencyCode } = debit;
  const totalAmount = { name: 'Итого к списанию', value: Number(sumMoney(payAmount, fee)), currencyCode };
  const details = [
    ...payerRow(accIdCards.find(({ id }) => id === debit.id)),
    { name: 'Счет зачисления', value: pickedName(corrAccIdCards.find(({ id }) => id === credit.id)) },
    totalAmount,
    ...(fee ? [{ name: 'Сумма комиссии', value: fee, currencyCode }] : []),
    { name: 'Итого к зачислению', value: amount, currencyCode: credit.currencyCode },
  ];
  return { details, totalAmount };
}

/** "Курс перевода 1 $ = 78.40 ₽": with rubles in the pair, the price of the other currency in rubles. */
export function conversionRateLine({ debit, credit }: Pair, quote: ConversionAnswer | undefined): string | undefined {
  // Of small currencies the bank tells the price of ten, or of a hundred.
  const price = readDecimal(quote?.rate) / (Number(quote?.scale) || 1);
  if (!(price > 0)) return undefined;
  const codes = [debit.currencyCode, credit.currencyCode];
  const foreign = codes.find((code) => !sameCurrency(code, '643'));
  const [one, other] = codes.some((code) => sameCurrency(code, '643')) ? [foreign, '643'] : codes;
  return `Курс перевода 1 ${currencySymbol(one)} = ${toDecimals(price, 2)} ${currencySymbol(other)}`;
}
