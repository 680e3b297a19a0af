import { Refusal, type Area } from '../core/area.ts';
import type { Customer, Product } from '../core/customer.ts';
import { agreement, grouped } from '../core/lists.ts';
import { beginnings, scannedShop, shops } from '../data/sbp.ts';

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

export const bindingsOf = ({ sbpLinkPayInfo }: Product): Binding[] => [sbpLinkPayInfo ?? []].flat() as Binding[];

const found = ({ products }: Customer, token: string) => {
  for (const product of products) {
    const binding = bindingsOf(product).find(({ subscriptionToken }) => subscriptionToken === token);
    if (binding) return { product, binding };
  }
  throw new Refusal('Привязка не найдена');
};

const unbind = (product: Product, token: string): void => {
  product.sbpLinkPayInfo = bindingsOf(product).filter(({ subscriptionToken }) => subscriptionToken !== token);
};

/**
 * Accounts that shops may debit. The other subjects of fast payments: `sbp-by-phone.ts`, `sbp-pulls.ts`, `sbp-qr.ts`,
 * `sbp-settings.ts`.
 */
export const sbpBindings: Area = (bank) => {
  let lastToken = 880_100;
  const bind = (product: Product, code: string, more: Partial<Binding> = {}) => {
    const shop = shops[code];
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
  for (const customer of bank.customers) {
    for (const { shop, maxAmount } of beginnings[customer.login]?.bindings ?? []) {
      bind(customer.payers('RUR')[0], shop, { maxAmount });
    }
  }

  const path = 'rest/personal/sbp/link_pay';
  bank.get(`${path}/check_link`, ({ customer, query }) => ({
    matchedSbpLegalEntity: String(
      bindingsOf(customer.product(query['accId'])).some(
        ({ sbpLegalEntity }) => sbpLegalEntity === query['sbpLegalEntity'],
      ),
    ),
  }));
  bank.post(`${path}/decline_link`, () => ({}));

  bank.document('request_sbp_link_pay', {
    name: 'Привязка счёта',
    sbp: true,
    order: {
      path,
      form: ({ customer }) => ({
        accIdProducts: grouped(customer.payers('RUR')),
        docSettings: bank.docSettings({
          ...agreement('Согласен с условиями переводов через СБП', 'Условия переводов через СБП'),
          'SHOW/MAX_AMOUNT': 'true',
          'SHOW/SUBSCRIPTION_NAME': 'true',
          'AMOUNT_NUMBER/PAY_MAX_VALUE': '100000',
          LINK_HINT: 'Магазин сможет списывать деньги без вашего подтверждения.',
        }),
      }),
      check: ({ accId, sbpQrcId }, customer) => {
        if (!shops[sbpQrcId]) throw new Refusal('Магазин не найден');
        customer.product(accId);
      },
      edits: true,
    },
    execute: ({ body }, customer) => {
      const { accId, sbpQrcId, maxAmount, subscriptionName, sbpSubscriptionName } = body;
      bind(customer.product(accId), sbpQrcId, { maxAmount, subscriptionName, sbpSubscriptionName });
    },
    model: 'sbpLinkPayDocument',
    // What the shop's code asks for belongs to the payment.
    display: ({ body }) => ({ ...scannedShop(body.sbpQrcId), amount: undefined, description: undefined }),
  });

  bank.post(`${path}/update_link`, ({ customer, body, create }) => {
    found(customer, body()['subscriptionToken']);
    return create('request_sbp_update_link', body());
  });
  bank.document('request_sbp_update_link', {
    name: 'Изменение привязки счёта',
    sbp: true,
    execute: ({ body }, customer) => {
      const { accId, subscriptionToken, ...changes } = body;
      const { product, binding } = found(customer, subscriptionToken);
      unbind(product, subscriptionToken);
      const target = customer.product(accId);
      target.sbpLinkPayInfo = [...bindingsOf(target), { ...binding, maxAmount: undefined, ...changes }];
    },
  });

  bank.post('rest/personal/sbp/unlink_pay', ({ customer, body, create }) => {
    found(customer, body()['subscriptionToken']);
    return create('request_sbp_unlink_pay', body());
  });
  bank.document('request_sbp_unlink_pay', {
    name: 'Отключение привязки счёта',
    sbp: true,
    execute: ({ body }, customer) => {
      unbind(found(customer, body.subscriptionToken).product, body.subscriptionToken);
    },
  });
};
