import { Refusal, type Area } from '../core/area.ts';
import { agreement, grouped } from '../core/lists.ts';
import { kopecks } from '../core/money.ts';
import { latin, makers } from '../core/products.ts';
import { quote } from '../core/rates.ts';
import { branches, cardProgramme, cardProgrammes } from '../data/card-programmes.ts';

const path = 'rest/personal/request/process/fl_request_open_card';

/** What an order asks for, and what it costs. */
const settings = {
  RESERVE: '0',
  CONVERSION: '1',
  'AMOUNTS/RESERVE_AMOUNT': '0',
  SEND_COMMISSION: '1',
  URGENT: '1',
  URGENT_COMMISSION: '1',
  SECRET_WORD: '1',
  CARD_SIGN: '1',
  CARD_SIGN_READ_ONLY: '0',
  ...agreement('Согласен с правилами обслуживания карт', 'Правила обслуживания карт'),
};

interface Order {
  progCardId: number;
  accId?: string;
  cardSign?: string;
  urgent?: boolean;
}

/** Ordering a card. */
export const newCards: Area = (bank) => {
  const isOn = (name: keyof typeof settings) => ['1', 'true'].includes(String(bank.given[name] ?? settings[name]));

  bank.service('progcard', () => cardProgrammes);
  bank.get(path, ({ customer }) => ({
    cardSign: latin(customer.person.firstname, customer.person.surname),
    giveBranchId: branches[0].id,
  }));
  bank.get(`${path}/info/branches`, () => ({ bankBranch: branches }));

  /** In the currency of the card's fees. */
  const price = ({ progCardId, urgent }: Order): number => {
    const { openAmount, urgentAmount, reserveAmount } = cardProgramme(progCardId);
    return (
      (isOn('SEND_COMMISSION') ? kopecks(openAmount) : 0) +
      (isOn('URGENT_COMMISSION') && urgent ? kopecks(urgentAmount) : 0) +
      (isOn('RESERVE') ? kopecks(reserveAmount) : 0)
    );
  };

  bank.document('fl_request_open_card', {
    name: 'Заказ карты',
    order: {
      path,
      form: ({ customer }) => ({ accIdProducts: grouped(customer.payers()), docSettings: bank.docSettings(settings) }),
      check: (order: Order, customer) => {
        cardProgramme(order.progCardId);
        if (price(order) && !order.accId) throw new Refusal('Выберите счёт списания');
        if (order.accId) customer.product(order.accId);
      },
    },
    execute: ({ id, docType, body }, customer) => {
      const order = body as Order;
      const { caption: info, currCode, currIsoCode: currency, type, isVirtualCard } = cardProgramme(order.progCardId);
      const fees = price(order);
      if (fees) {
        const { currencyCode } = customer.product(order.accId!);
        const debited = currencyCode === currCode ? fees : quote(currencyCode, currCode, currCode, fees).amount;
        const document = { id, docType };
        customer.spend(order.accId!, debited, {
          details: `Выпуск карты: ${info}`,
          category: 'Комиссия банка',
          document,
        });
      }
      const card = makers(customer.person).card({
        id,
        last: id.slice(-4),
        info,
        currency,
        cardTypeCaption: type,
        isVirtual: isVirtualCard,
        installedPin: 'false',
        ...(order.cardSign && { cardSign: order.cardSign }),
      });
      const last = customer.products.findLastIndex(({ productType }) => productType === 'card');
      customer.products.splice(last + 1, 0, card);
    },
  });
};
