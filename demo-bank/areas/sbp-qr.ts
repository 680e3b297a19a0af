import { Refusal, type Area } from '../core/area.ts';
import type { Customer } from '../core/customer.ts';
import { agreement, grouped } from '../core/lists.ts';
import { decimal, kopecks } from '../core/money.ts';
import { chargesByCode, museumCodes } from '../data/charge-codes.ts';
import { scannedShop, shops } from '../data/sbp.ts';
import { openOf } from './charges.ts';
import { bindingsOf } from './sbp-bindings.ts';

/** Codes that can't be paid, and why. */
const refused: Readonly<Record<string, string>> = {
  'QR-3100': '3100',
  'QR-3102': '3102',
  'QR-3121': '3121',
};

const usedUp = () => new Refusal('QR-код уже оплачен', { errorCode: '3121' });

/** A code that isn't active yet: the bank says so `looks` times, then it becomes the code of `shop`. */
const early = { link: 'https://qr.sbp.example/SKORO', shop: 'KOFE', looks: 2 };

const requisites = (text: string): Record<string, string> =>
  Object.fromEntries(
    text
      .split('|')
      .slice(1)
      .map((part) => part.split('=') as [string, string]),
  );

/** The account that this shop may debit. */
function bound({ products }: Customer, code: string) {
  for (const product of products) {
    const binding = bindingsOf(product).find(({ sbpQrcId }) => sbpQrcId === code);
    if (binding) return { accId: product.id, binding };
  }
  return undefined;
}

/**
 * Scanned codes and payments by them. The other subjects of fast payments: `sbp-by-phone.ts`, `sbp-pulls.ts`,
 * `sbp-bindings.ts`, `sbp-settings.ts`.
 *
 * Shops stand at the end of their links: https://qr.sbp.example/KOFE pays, https://sub.sbp.example/KNIGI binds an account.
 */
export const sbpQr: Area = (bank) => {
  /** A code with a sum for one purchase is paid once, whoever does it. */
  const isUsedUp = (code: string): boolean =>
    shops[code]?.kind === '02' &&
    bank.customers
      .flatMap((customer) => bank.documents(customer, 'doc_sbp_transferbyqrcode'))
      .some(({ confirmed, status, body }) => confirmed && status !== 'decline' && body.sbpQrcId === code);

  const looks = new Map<Customer, number>();
  bank.post('rest/personal/qr/base64', ({ customer, text, create }) => {
    const link = Buffer.from(text.replaceAll('"', ''), 'base64').toString();
    const document = (docType: string, fields: object) => ({
      docs: { ...fields, ...create(docType, fields), status: 'new' },
    });
    if (chargesByCode[link]) {
      const [charge] = openOf(bank, customer, [chargesByCode[link]]);
      if (!charge) throw usedUp();
      return { docs: { ...charge, docType: 'doc_invoice' } };
    }
    if (museumCodes[link]) return document('doc_invoice_qr_sbp', museumCodes[link]);
    if (refused[link]) throw new Refusal('Код нельзя оплатить', { errorCode: refused[link] });
    if (/^ST0001[12]\|/.test(link)) {
      const { Name, PersonalAcc, BIC, PayeeINN, Purpose, Sum } = requisites(link);
      if (!Name || !PersonalAcc || !BIC) throw new Refusal('Не хватает реквизитов', { errorCode: '3102' });
      return {
        docs: {
          docType: 'doc_pay_transfer_rur',
          corrType: 'UL',
          corrDirection: '1',
          corrFullname: Name,
          corrAccNumber: PersonalAcc,
          corrBankBik: BIC,
          corrInn: PayeeINN,
          description: Purpose,
          amount: Sum && decimal(Number(Sum)),
        },
      };
    }
    if (link === early.link) {
      const look = (looks.get(customer) ?? 0) + 1;
      looks.set(customer, look);
      const message = `Проверка ${look}: касса ещё не выставила счёт. Попробуйте через минуту.`;
      if (look <= early.looks) return { docs: { docType: 'doc_sbp_transferbyqrcode', status: 'UPDATE', message } };
      return document('doc_sbp_transferbyqrcode', scannedShop(early.shop));
    }

    const code = /([A-Z]+)(?:\?.*)?$/.exec(link)?.[1] ?? '';
    if (!shops[code]) throw new Refusal('QR-код не распознан', { errorCode: '3101' });
    const binds = shops[code].kind === '03' || link.includes('//sub.');
    if (!binds && isUsedUp(code)) throw usedUp();
    const shop = { ...scannedShop(code), ...(binds && { sbpQrcTypeCode: '03' }) };
    const existing = binds && bound(customer, code);
    if (existing) {
      const { accId, binding } = existing;
      const { sbpRedirectUrl } = shop;
      return {
        docs: { isMatchedSbpLegalEntity: 'true', accId: Number(accId), sbpRedirectUrl, sbpTspAccInfo: binding },
      };
    }
    return document(binds ? 'request_sbp_link_pay' : 'doc_sbp_transferbyqrcode', shop);
  });

  const path = 'rest/personal/sbp/transferbyqrcode';
  bank.get(`${path}/products`, ({ customer }) => ({
    accIdProducts: grouped(customer.payers('RUR')),
    docSettings: bank.docSettings({
      ...agreement(),
      'AMOUNT_LIMIT/MIN_VALUE': '10',
      'AMOUNT_LIMIT/MAX_VALUE': '600000',
      // The first customer binds his account together with the payment, the other one after it.
      'LINK_PAY/SHOW_CHECK_BOX': customer === bank.customers[0] ? 'BEFORE_PAY' : 'AFTER_PAY',
      'LINK_PAY/HINT': 'Следующие покупки в этом магазине можно будет оплачивать без QR-кода.',
    }),
  }));
  const fee = ({ sbpQrcId, amount }: { sbpQrcId: string; amount?: string }): number =>
    Math.round((kopecks(amount) * (shops[sbpQrcId]?.fee ?? 0)) / 100);
  bank.post(`${path}/commission`, ({ customer, body }) => {
    const { id, amount } = body();
    return { success: 'true', amount: decimal(fee({ sbpQrcId: bank.find(id, customer).body.sbpQrcId, amount })) };
  });
  bank.post(`${path}/update`, ({ customer, body, create }) => {
    const { id, ...payment } = body();
    // The document may hold what the payer said before a step back.
    const code = scannedShop(bank.find(id, customer).body.sbpQrcId);
    // Only a code without a sum of its own lets the payer say how much.
    const amount = Number(code.amount) ? code.amount : payment['amount'];
    return create('doc_sbp_transferbyqrcode', { ...code, ...payment, amount }, id);
  });
  bank.document('doc_sbp_transferbyqrcode', {
    name: 'Оплата по QR-коду',
    sbp: true,
    execute: ({ id, docType, body }, customer) => {
      if (isUsedUp(body.sbpQrcId)) throw usedUp();
      customer.spend(body.accId, kopecks(body.amount), {
        details: body.description || 'Оплата по QR-коду',
        category: 'Покупки',
        partner: body.corrBrandname,
        commission: fee(body),
        document: { id, docType },
      });
    },
    model: 'sbpTransferByQrCodeDocument',
    display: ({ body }) => ({
      subscriptionName: body.subscriptionPurpose,
      description: body.sbpComment || body.description,
      comissionAmount: decimal(fee(body)),
      amountAll: decimal(kopecks(body.amount) + fee(body)),
    }),
  });
};
