import { Refusal, type Area } from '../core/area.ts';
import { agreement, grouped } from '../core/lists.ts';
import { kopecks } from '../core/money.ts';
import { chargeCodes } from '../data/charge-codes.ts';
import { scannedShop, shops } from '../data/sbp.ts';

/**
 * Scanned codes and payments by them. The other subjects of fast payments: `sbp-by-phone.ts`, `sbp-pulls.ts`,
 * `sbp-bindings.ts`, `sbp-settings.ts`.
 */
export const sbpQr: Area = (bank) => {
  bank.post('rest/personal/qr/base64', ({ text, create }) => {
    const link = Buffer.from(text.replaceAll('"', ''), 'base64').toString();
    const charge = chargeCodes[link];
    if (charge?.docType === 'doc_invoice') return { docs: charge };
    if (charge) return { docs: { ...charge, ...create(charge.docType, charge), status: 'new' } };

    // The end of a shop's link: https://qr.sbp.example/KOFE
    const code = /([A-Z]+)(?:\?.*)?$/.exec(link)?.[1] ?? '';
    if (!shops[code]) throw new Refusal('QR-код не распознан', { errorCode: '3101' });
    const shop = scannedShop(code);
    const type = shop.sbpQrcTypeCode === '03' ? 'request_sbp_link_pay' : 'doc_sbp_transferbyqrcode';
    return { docs: { ...shop, ...create(type, shop), status: 'new' } };
  });

  const path = 'rest/personal/sbp/transferbyqrcode';
  bank.get(`${path}/products`, ({ customer }) => ({
    accIdProducts: grouped(customer.payers('RUR')),
    docSettings: bank.docSettings({
      ...agreement(),
      'AMOUNT_LIMIT/MIN_VALUE': '10',
      'AMOUNT_LIMIT/MAX_VALUE': '600000',
      'LINK_PAY/SHOW_CHECK_BOX': 'BEFORE_PAY',
      'LINK_PAY/HINT': 'Следующие покупки в этом магазине можно будет оплачивать без QR-кода.',
    }),
  }));
  bank.post(`${path}/commission`, () => ({ success: 'true', amount: '0.00' }));
  bank.post(`${path}/update`, ({ customer, body, create }) => {
    const { id, ...payment } = body();
    const code = bank.find(id, customer);
    // Only a code without a sum of its own lets the payer say how much.
    return create(
      'doc_sbp_transferbyqrcode',
      { ...code.body, ...payment, amount: code.body.amount ?? payment['amount'] },
      id,
    );
  });
  bank.document('doc_sbp_transferbyqrcode', {
    name: 'Оплата по QR-коду',
    sbp: true,
    execute: ({ id, docType, body }, customer) => {
      customer.spend(body.accId, kopecks(body.amount), {
        details: body.description || 'Оплата по QR-коду',
        category: 'Покупки',
        partner: body.corrBrandname,
        document: { id, docType },
      });
    },
    model: 'sbpTransferByQrCodeDocument',
    display: ({ body }) => ({ subscriptionName: body.subscriptionPurpose }),
  });
};
