import { generateDetailsForPayment } from '@app/core/utils/payment-details';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import type { PaymentFormField } from '@app/documents/payment-form.types';
import type { ShortProductCard } from '@app/accounts/products.types';
import { payerRow } from '@app/accounts/shared/picked-name';

const rubles = '810';

/** What the customer checks before he pays. */
export const rurDetails = (
  fields: readonly PaymentFormField[],
  values: Readonly<Record<string, unknown>>,
  fee: string,
  account: ShortProductCard | undefined,
): Pick<ConfirmPaymentState, 'details' | 'totalAmount'> => {
  const amounts = [{ controlName: 'amount', currencyCode: rubles, total: true }];
  const commission = { afterFieldName: 'amount', amount: fee, currencyCode: rubles };
  const { details, totalAmount } = generateDetailsForPayment(fields, values, amounts, commission);
  return { details: [...payerRow(account), ...details], totalAmount };
};
