import { generateDetailsForPayment } from '@app/core/utils/payment-details';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import type { PaymentFormField } from '@app/documents/payment-form.types';

const rubles = '810';

/** What the customer checks before he pays. */
export const rurDetails = (
  fields: readonly PaymentFormField[],
  values: Readonly<Record<string, unknown>>,
  fee: string,
): Pick<ConfirmPaymentState, 'details' | 'totalAmount'> =>
  generateDetailsForPayment(fields, values, [{ controlName: 'amount', currencyCode: rubles, total: true }], {
    afterFieldName: 'amount',
    amount: fee,
    currencyCode: rubles,
  });
