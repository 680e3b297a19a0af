import { Refusal, type Area, type BankDocument } from '../core/area.ts';
import type { Customer, Product } from '../core/customer.ts';
import { grouped, settings, some } from '../core/lists.ts';
import { decimal, kopecks } from '../core/money.ts';
import { members, ownMember, shops, type Shop } from '../data/sbp.ts';
import { payers, rules, told } from './sbp.ts';

/** A binding as the products tell it. */
interface Binding {
  subscriptionToken: string;
  subscriptionName?: string;
  sbpSubscriptionName?: string;
  sbpSubscriptionId: string;
  sbpBrandName: string;
  sbpLegalName: string;
  sbpLegalEntity: string;
  sbpQrcId: string;
  subscriptionPurpose?: string;
  maxAmount?: string;
}

const bindingsOf = ({ sbpLinkPayInfo }: Product): Binding[] => [sbpLinkPayInfo ?? []].flat() as Binding[];

/** Shops in the Faster Payments System: payment by QR code, accounts bound to a shop, the system's own app. */
export const sbpShops: Area = (bank) => {
  let lastToken = 880_100;
  const bind = (product: Product, [code, shop]: [string, Shop], more: Partial<Binding> = {}) => {
    const binding: Binding = {
      subscriptionToken: `ST${++lastToken}`,
      sbpSubscriptionId: `S-${code}`,
      sbpBrandName: shop.brand,
      sbpLegalName: shop.legalName,
      sbpLegalEntity: shop.legalEntity,
      sbpQrcId: code,
      subscriptionPurpose: shop.subscription,
      ...more,
    };
    product.sbpLinkPayInfo = [...bindingsOf(product), binding];
  };
  const found = ({ products }: Customer, token: string) => {
    const product = products.find((one) =>
      bindingsOf(one).some(({ subscriptionToken }) => subscriptionToken === token),
    );
    const binding = product && bindingsOf(product).find(({ subscriptionToken }) => subscriptionToken === token);
    if (!binding) throw new Refusal('Привязка не найдена');
    return { product, binding };
  };
  const unbind = (product: Product, token: string) => {
    product.sbpLinkPayInfo = bindingsOf(product).filter(({ subscriptionToken }) => subscriptionToken !== token);
  };

  for (const customer of bank.customers) {
    if (customer.login === 'demo') bind(payers(customer)[0], ['KINO', shops['KINO']], { maxAmount: '3000.00' });
  }

  // The code is the end of the shop's link: https://qr.sbp.example/KOFE

  const scanned = ([code, shop]: [string, Shop]) => ({
    sbpQrcId: code,
    sbpQrcTypeCode: shop.kind,
    amount: shop.amount,
    description: shop.purpose,
    corrBrandname: shop.brand,
    corrFullname: shop.legalName,
    corrBankId: members[2].memberId,
    corrBankName: members[2].memberNameRus,
    sbpLegalEntity: shop.legalEntity,
    sbpBrandName: shop.brand,
    sbpLegalName: shop.legalName,
    sbpSubscriptionId: `S-${code}`,
    subscriptionPurpose: shop.subscription,
    merchantCountryCode: 'RU',
    merchantCity: 'Заречье',
    merchantInn: shop.inn,
    merchantUrl: 'https://shop.example',
  });
  bank.post('rest/personal/qr/base64', ({ text, create }) => {
    const link = Buffer.from(text.replaceAll('"', ''), 'base64').toString();
    const code = /([A-Z]+)(?:\?.*)?$/.exec(link)?.[1] ?? '';
    const shop = shops[code];
    if (!shop) throw new Refusal('QR-код не распознан', { errorCode: '3101' });
    const type = shop.kind === '03' ? 'request_sbp_link_pay' : 'doc_sbp_transferbyqrcode';
    const body = scanned([code, shop]);
    return { docs: { ...body, ...create(type, body), docModule: 'tarnisfl', status: 'new' } };
  });

  bank.get('rest/personal/sbp/transferbyqrcode/products', ({ customer }) => ({
    accIdProducts: grouped(payers(customer)),
    docSettings: settings({
      'AGREE_RULES/ENABLED': 'false',
      'AMOUNT_LIMIT/MIN_VALUE': '10',
      'AMOUNT_LIMIT/MAX_VALUE': '600000',
      'LINK_PAY/SHOW_CHECK_BOX': 'BEFORE_PAY',
      'LINK_PAY/HINT': 'Следующие покупки в этом магазине можно будет оплачивать без QR-кода.',
    }),
  }));
  bank.post('rest/personal/sbp/transferbyqrcode/commission', () => ({ success: 'true', amount: '0.00' }));
  bank.post('rest/personal/sbp/transferbyqrcode/update', ({ customer, body, create }) => {
    const { id, ...payment } = body();
    const code = bank.documents(customer, 'doc_sbp_transferbyqrcode').find((document) => document.id === String(id));
    if (!code) throw new Refusal('QR-код не найден');
    // Only a code without a sum of its own lets the payer say how much.
    return create(code.docType, { ...code.body, ...payment, amount: code.body.amount ?? payment['amount'] }, code.id);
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
    record: (document) => ({
      ...told(document),
      accNumber: document.body.accId && document.customer.product(document.body.accId).number,
      comissionAmount: '0.00',
      amountAll: decimal(kopecks(document.body.amount)),
    }),
  });

  // Bindings

  const created = (answer: { id: string; docType: string }) => ({ ...answer, docModule: 'tarnisfl' });
  bank.get('rest/personal/account', ({ customer }) => ({
    account: some(customer.products.filter(({ productType }) => productType === 'account')),
  }));
  bank.get('rest/personal/card', ({ customer }) => ({
    card: some(customer.products.filter(({ productType }) => productType === 'card')),
  }));
  bank.get('rest/personal/sbp/link_pay/info/setup', () => ({
    docSettings: settings({
      ...rules,
      'SHOW/MAX_AMOUNT': 'true',
      'SHOW/SUBSCRIPTION_NAME': 'true',
      'AMOUNT_NUMBER/PAY_MAX_VALUE': '100000',
      LINK_HINT: 'Магазин сможет списывать деньги без вашего подтверждения.',
    }),
  }));
  bank.get('rest/personal/sbp/link_pay/info/products', ({ customer }) => ({
    accIdProducts: grouped(payers(customer)),
  }));
  bank.get('rest/personal/sbp/link_pay/check_link', ({ customer, query }) => ({
    matchedSbpLegalEntity: String(
      bindingsOf(customer.product(query['accId'])).some(
        ({ sbpLegalEntity }) => sbpLegalEntity === query['sbpLegalEntity'],
      ),
    ),
  }));
  bank.post('rest/personal/sbp/link_pay/decline_link', () => ({}));

  bank.post('rest/personal/sbp/link_pay', ({ customer, body, create }) => {
    const { id, ...request } = body();
    if (!shops[request['sbpQrcId']]) return { errorText: 'Магазин не найден' };
    customer.product(request['accId']);
    return created(create('request_sbp_link_pay', request, id));
  });
  bank.document('request_sbp_link_pay', {
    name: 'Привязка счёта',
    sbp: true,
    execute: ({ body }, customer) => {
      const { sbpQrcId, maxAmount, subscriptionName, sbpSubscriptionName } = body;
      const names = { maxAmount, subscriptionName, sbpSubscriptionName };
      bind(customer.product(body.accId), [sbpQrcId, shops[sbpQrcId]], names);
    },
    record: told,
  });

  bank.post('rest/personal/sbp/link_pay/update_link', ({ customer, body, create }) => {
    found(customer, body()['subscriptionToken']);
    return created(create('request_sbp_update_link', body()));
  });
  bank.document('request_sbp_update_link', {
    name: 'Изменение привязки счёта',
    sbp: true,
    execute: ({ body }, customer) => {
      const { accId, subscriptionToken, ...changes } = body;
      const { product, binding } = found(customer, subscriptionToken);
      unbind(product, subscriptionToken);
      const target = customer.product(accId);
      target.sbpLinkPayInfo = [...bindingsOf(target), { ...binding, ...changes }];
    },
    record: told,
  });

  bank.post('rest/personal/sbp/unlink_pay', ({ customer, body, create }) => {
    found(customer, body()['subscriptionToken']);
    return created(create('request_sbp_unlink_pay', body()));
  });
  bank.document('request_sbp_unlink_pay', {
    name: 'Отключение привязки счёта',
    sbp: true,
    execute: ({ body }, customer) => {
      unbind(found(customer, body.subscriptionToken).product, body.subscriptionToken);
    },
    record: told,
  });

  // The system's own app

  bank.get('rest/personal/sbp/joining_acc/info/setup', () => ({
    docSettings: settings({
      ...rules,
      'USAGE_AGREEMENT/TEXT': 'Соглашение об использовании СБПэй',
      'USAGE_AGREEMENT/URL': 'https://sbp.example/agreement',
      'USAGE_TERMS/TEXT': 'Условия использования СБПэй',
      'USAGE_TERMS/URL': 'https://sbp.example/terms',
    }),
  }));
  bank.get('rest/personal/sbp/joining_acc/info/products', ({ customer }) => ({
    accIdProducts: grouped(payers(customer)),
  }));
  bank.post('rest/personal/sbp/joining_acc', ({ customer, body, create }) => {
    customer.product(body()['accId']);
    return created(create('request_sbp_joining_acc', body()));
  });
  bank.document('request_sbp_joining_acc', {
    name: 'Подключение счёта к СБПэй',
    sbp: true,
    way: ['for_send_sbp', 'send'],
    record: (document: BankDocument) => ({ ...told(document), memberId: ownMember.memberId }),
  });
};
