import { Refusal, type Area } from '../core/area.ts';
import type { Product } from '../core/customer.ts';
import { grouped } from '../core/lists.ts';

const paysRubles = ({ productType, currency, status }: Product) =>
  status === 'new' && currency === 'RUR' && (productType === 'card' || productType === 'account');

/** Transfers and payments to others. */
export const transfers: Area = (bank) => {
  /** So far only what the form needs. */
  bank.post('rest/personal/document/create/pay_transfer_rur', ({ customer, body }) => {
    if (Object.keys(body()).length) throw new Refusal('Сервис недоступен.');
    return {
      accIdProducts: grouped(customer.products.filter(paysRubles)),
      docSettings: [
        { name: 'SHOW_PHONE_DIRECTION', value: '1' },
        { name: 'AMOUNT_NUMBER/MIN_VALUE', value: '1' },
        { name: 'AMOUNT_NUMBER/MAX_VALUE', value: '1000000' },
      ],
    };
  });
};
