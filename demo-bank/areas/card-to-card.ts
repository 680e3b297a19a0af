import {
  constants,
  createDecipheriv,
  generateKeyPairSync,
  privateDecrypt,
  randomUUID,
  type KeyObject,
} from 'node:crypto';
import { file, Refusal, type Area } from '../core/area.ts';
import { clientsOf, send } from '../core/clients.ts';
import type { Customer } from '../core/customer.ts';
import { agreement, some } from '../core/lists.ts';
import { decimal, kopecks } from '../core/money.ts';
import { escaped, pageWith, site } from '../core/site.ts';

/** A card that the provider knows by its token. */
interface Token {
  token: string;
  bin: string;
  caption: string;
  pay: 'true' | 'false';
  description?: string;
  saved: boolean;
  /** Behind a card of this bank. */
  account?: string;
}

interface Transfer {
  accId?: string;
  token?: string;
  corrAccId?: string;
  corrToken?: string;
  amount: string;
}

const hidden = (number: string) => `${number.slice(0, 6)}******${number.slice(-4)}`;
const fee = (amount: string) => Math.max(50_00, Math.round(kopecks(amount) * 0.01));

/** Payment systems, by the first digit of their cards. */
const systems: Record<string, string> = { 2: 'МИР', 6: 'UP' };
const logos = '/rest/public/card_logo';
const logo = (
  text: string,
) => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${text.length * 14} 24" height="24">
<text y="18" font-family="sans-serif" font-size="17" font-weight="700" fill="#15231a">${text}</text></svg>`;

/** Transfers from card to card, with the outside provider behind them: its tokens and its page. */
export const cardToCard: Area = (bank) => {
  const tokens = new Map<Customer, Token[]>();
  const tokensOf = (customer: Customer) => tokens.get(customer) ?? [];
  let keys: { publicKey: KeyObject; privateKey: KeyObject } | undefined;
  /** Transfers that the bank of the card has refused on its page. */
  const refused = new Set<string>();
  const pair = () => (keys ??= generateKeyPairSync('rsa', { modulusLength: 2048 }));

  bank.get('rest/personal/best2pay/ping', () => ({ success: 'true' }));
  bank.get('rest/personal/best2pay/info/setup', () => ({
    docSettings: bank.docSettings(
      agreement('Согласен с условиями переводов с карты на карту', 'Условия переводов с карты на карту'),
    ),
  }));
  bank.service('bank_bin', ({ query }) => {
    const bin = query['bin'] ?? '';
    if (!/^\d{6}$/.test(bin)) return undefined;
    const system = Object.keys(systems).find((first) => bin.startsWith(first));
    return {
      color: bin === '220012' ? '#0c5e43' : '#4a5568',
      imageData: `${logos}/${bin === '220012' ? 'own' : 'other'}`,
      ...(system && { intPaySystem: { imageData: `${logos}/${system}` } }),
    };
  });
  bank.get('rest/public/card_logo/:name', ({ params }) => {
    const name = params['name'];
    const text = { ...systems, own: 'ЗАРЕЧНЫЙ', other: 'БАНК' }[name];
    if (!text) throw new Refusal('Нет картинки', { status: 404 });
    return file(logo(text), 'image/svg+xml');
  });

  bank.get('rest/personal/best2pay/token/list', ({ customer }) => {
    const own = customer.products
      .filter(({ productType, status, currency }) => productType === 'card' && status === 'new' && currency === 'RUR')
      .map(({ id, cardNumber = '', info, alias, balance, currency }) => ({
        id,
        bin: cardNumber.slice(0, 6),
        pay: 'true',
        caption: cardNumber,
        description: alias ?? info,
        balance,
        currency,
      }));
    const kept = tokensOf(customer).filter(({ saved }) => saved);
    return {
      best2PayCardAndToken: some([...own, ...kept.map(({ saved: _saved, account: _account, ...token }) => token)]),
    };
  });

  bank.get('rest/personal/best2pay/token/key/public/base64', () =>
    pair().publicKey.export({ type: 'spki', format: 'der' }).toString('base64'),
  );
  bank.post('rest/personal/best2pay/token/encrypted/:kind', ({ customer, params, body }) => {
    const { key, pan, month, year, save, description } = body();
    const wrapped = { key: pair().privateKey, padding: constants.RSA_PKCS1_PADDING };
    const secret = Buffer.from(privateDecrypt(wrapped, Buffer.from(key, 'base64')).toString(), 'base64');
    const read = (text: string) => {
      const decipher = createDecipheriv('aes-128-cbc', secret, Buffer.alloc(16));
      return decipher.update(text, 'base64', 'utf8') + decipher.final('utf8');
    };
    const number = read(pan);
    if (!/^\d{16,19}$/.test(number)) throw new Refusal('Неверный номер карты');
    const debit = params['kind'] === 'debit';
    if (debit && !/^(0[1-9]|1[0-2])\d\d$/.test(read(month) + read(year))) throw new Refusal('Неверный срок карты');
    const card: Token = {
      token: randomUUID(),
      bin: number.slice(0, 6),
      caption: hidden(number),
      pay: debit ? 'true' : 'false',
      description,
      saved: Boolean(save),
      account: clientsOf(bank.customers).find((client) => client.card === number)?.account,
    };
    tokens.set(customer, [...tokensOf(customer), card]);
    return { bin: card.bin, token: card.token, caption: card.caption };
  });
  bank.delete('rest/personal/best2pay/token/:kind', ({ customer, params, query }) => {
    const pay = String(params['kind'] === 'debit');
    const kept = tokensOf(customer).filter((card) => card.token !== query['token'] || card.pay !== pay);
    if (kept.length === tokensOf(customer).length) throw new Refusal('Карта не найдена');
    tokens.set(customer, kept);
  });

  /** How a side is called: a card of this bank, or one of the provider's. */
  const caption = (customer: Customer, accId?: string, token?: string): string => {
    if (accId) return customer.product(accId).cardNumber ?? '';
    const card = tokensOf(customer).find((one) => one.token === token);
    if (!card) throw new Refusal('Карта не найдена');
    return card.caption;
  };
  bank.post('rest/personal/best2pay/commission', ({ body }) => ({
    success: 'true',
    amount: decimal(fee(body<Transfer>().amount)),
  }));
  bank.post('rest/personal/best2pay/create', ({ customer, body, create }) => {
    const { accId, token, corrAccId, corrToken } = body<Transfer>();
    caption(customer, accId, token);
    caption(customer, corrAccId, corrToken);
    const created = create('best2pay_transfer', body());
    // The provider's service tells the id as a number.
    return { ...created, id: Number(created.id) };
  });
  bank.document('best2pay_transfer', {
    name: 'Перевод с карты на карту',
    module: 'best2pay',
    way: ['end'],
    execute: ({ id, docType, body }, customer) => {
      if (refused.has(id)) throw new Refusal('Банк карты отклонил операцию');
      const { accId, corrAccId, corrToken } = body as Transfer;
      const amount = kopecks(body.amount);
      const subcategory = corrAccId ? 'Себе' : undefined;
      const entry = { details: 'Перевод с карты на карту', subcategory, document: { id, docType } };
      if (accId) {
        const account = tokensOf(customer).find(({ token }) => token === corrToken)?.account;
        send(bank.customers, customer, { accId, amount, account }, { ...entry, commission: fee(body.amount) });
      }
      if (corrAccId) customer.receive(corrAccId, amount, entry);
    },
    model: 'best2PayTransferDocument',
    display: ({ customer, body: { corrAccId, corrToken, amount } }) => ({
      corrAccDisplay: caption(customer, corrAccId, corrToken),
      accCurrIso: 'RUR',
      currCode: '810',
      comissionAmount: decimal(fee(amount)),
      amountAll: decimal(kopecks(amount) + fee(amount)),
      description: 'Перевод с карты на карту',
    }),
  });

  // The provider's page stands in for the one on which the customer's bank asks for its code.

  bank.post('rest/personal/best2pay/send', ({ body }) => {
    const { id, callbackUrl } = body();
    const content = new URLSearchParams({ id, back: callbackUrl }).toString();
    return { id, url: `${site}/api/public/card-to-card`, content };
  });
  bank.get('public/card-to-card', ({ query }) => {
    const link = (text: string, operation: string) => {
      const back = new URL(query['back']);
      back.search = new URLSearchParams({ id: query['id'], reference: query['id'], operation }).toString();
      return `<p><a href="${escaped(back.href)}">${text}</a></p>`;
    };
    const question = '<p>Здесь банк карты спрашивает свой код.</p>';
    const answers = link('Подтвердить', randomUUID()) + link('Отказать', 'refused');
    return pageWith('Подтверждение перевода', question + answers);
  });
  /** Where the app in a browser sees the customer come back. */
  bank.get('public/card-to-card/return', () => file('', 'text/html; charset=utf-8'));
  bank.post('rest/personal/best2pay/check', ({ customer, body }) => {
    const { reference, operation } = body();
    if (operation === 'refused') refused.add(reference);
    try {
      bank.execute(reference, customer);
    } catch (error) {
      // A refusal needs no answer here: the app reads its reason from the document.
      if (!(error instanceof Refusal)) throw error;
    }
    return {};
  });
};
