import { file, Refusal, type Area } from '../core/area.ts';
import { some } from '../core/lists.ts';
import { decimal, kopecks } from '../core/money.ts';
import { quote, rates } from '../core/rates.ts';
import { banks, foreignBanks } from '../data/banks.ts';
import { draw, groups, pictureOf, providerOf } from '../data/providers.ts';

const purpose = { description: 'За что платите: например, «За обучение в мае»' };
const firm = { corrInn: 'ИНН организации состоит из 10 цифр' };
const budget = { ...firm, description: 'Как в квитанции или требовании' };
/** What stands below the fields of a form, by the kind of payee. */
const helps: Record<string, Record<string, string>> = {
  IP: { ...purpose, corrInn: 'ИНН предпринимателя состоит из 12 цифр' },
  UL: { ...purpose, ...firm },
  NALOG: budget,
  TAMOZH: budget,
  GIS_GMP: budget,
};

/** Providers, conversion, QR codes, banks. */
export const payments: Area = (bank) => {
  bank.get('rest/personal/payment_services/search', ({ query }) => {
    const text = (query['text'] ?? '').trim().toLowerCase();
    const inside = groups.filter(({ id }) => !query['group_id'] || id === query['group_id']);
    const found = (name: string) => name.toLowerCase().includes(text);
    // Without a question the whole catalogue is shown by its groups.
    const shown = query['group_id'] ? [] : inside.filter(({ name }) => found(name));
    const services = inside.flatMap(({ id: group, services }) =>
      services.filter(([, name]) => found(name)).map(([id]) => ({ ...providerOf(id), image: pictureOf(group) })),
    );
    return {
      groups: some(
        shown.map(({ id, name, fastPay }) => ({ id, name, image: pictureOf(id), fastPay: fastPay && 'true' })),
      ),
      paymentServices: query['group_id'] || text ? some(services) : undefined,
    };
  });
  bank.get('rest/public/payment_services/picture/:file', ({ params }) => {
    const group = groups.find(({ id }) => `${id}.svg` === params['file']);
    if (!group) throw new Refusal('Нет картинки', { status: 404 });
    return file(draw(group.picture), 'image/svg+xml');
  });

  bank.get('rest/personal/conversion', ({ query }) => {
    const { debit_currency: debit, credit_currency: credit, currency, amount } = query;
    const { amount: other, ...rest } = quote(debit, credit, currency, kopecks(amount));
    return { amount: decimal(other), ...rest };
  });
  /** A transfer from or to euros is fixed in euros; otherwise the customer chooses the currency. */
  bank.get('rest/personal/conversion/define_selffree_currency', ({ query }) =>
    Object.values(query).includes(rates['EUR'].code)
      ? { mode: 'STRONG', currency: rates['EUR'].code }
      : { mode: 'ANY' },
  );

  bank.service('banks', () => banks.map(({ bik, name }) => ({ bik, fullName: name })));
  bank.service('banks_ru', ({ query }) => {
    const text = (query['context'] ?? '').trim().toLowerCase();
    return some(banks.filter(({ bik, name }) => bik.startsWith(text) || name.toLowerCase().includes(text)));
  });
  bank.service('banks_int', ({ query }) => {
    const text = (query['swift'] ?? '').trim().toUpperCase();
    return some(foreignBanks.filter(({ swift }) => swift.startsWith(text)));
  });
  bank.service('context_help_filter', ({ body }) => {
    const shown = Object.entries(helps[body()['corrType']] ?? purpose);
    return { articleDataList: shown.map(([fieldName, text]) => ({ fieldName, text })) };
  });
};
