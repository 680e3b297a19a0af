import type { Area } from '../core/area.ts';
import { grouped } from '../core/lists.ts';

/** Transfers and payments to others. */
export const transfers: Area = (bank) => {
  bank.post('rest/personal/document/create/pay_transfer_rur', ({ customer }) => ({
    accIdProducts: grouped(
      customer.products.filter(
        ({ productType, currency, status }) =>
          status === 'new' && currency === 'RUR' && ['card', 'account'].includes(productType),
      ),
    ),
    docSettings: [
      { name: 'SHOW_PHONE_DIRECTION', value: '1' },
      { name: 'AMOUNT_NUMBER/MIN_VALUE', value: '1' },
      { name: 'AMOUNT_NUMBER/MAX_VALUE', value: '1000000' },
    ],
  }));
};
