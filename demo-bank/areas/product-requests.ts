import { Refusal, type Area, type BankDocument, type OrderForm } from '../core/area.ts';
import type { Customer } from '../core/customer.ts';
import { day } from '../core/days.ts';
import { agreement, grouped } from '../core/lists.ts';
import { decimal, kopecks } from '../core/money.ts';
import { latin } from '../core/products.ts';
import { quote, rate } from '../core/rates.ts';
import { branches, cardProgramme, cardProgrammes } from '../data/card-programmes.ts';
import { cardNumber, masked } from '../data/numbers.ts';

const requests = 'rest/personal/request/process';
const additional = 'fl_request_open_addit_card';

const cardRules = agreement('Согласен с правилами обслуживания карт', 'Правила обслуживания карт');

interface Closing {
  accId: string;
  endAccId?: string;
  closeAccCard?: boolean;
}

/** The products that go, with an account also all cards on it, and the money that has to go elsewhere. */
function closing({ accId, endAccId, closeAccCard }: Closing, customer: Customer) {
  const product = customer.product(accId);
  const onAccount = customer.products.filter(({ number }) => number === product.number);
  const gone = product.productType === 'card' && !closeAccCard ? [product] : onAccount;
  if (gone.length < onAccount.length) return { gone, rest: 0 };
  // Up to its limit the money of a credit card is the bank's.
  const rest = customer.balance(accId) - (product.vid === '5' ? kopecks(product.limit) : 0);
  if (rest < 0) throw new Refusal('Сначала погасите долг по карте');
  if (rest && !endAccId) throw new Refusal('Выберите счёт, на который перевести остаток');
  return { gone, rest };
}

function close({ id, docType, body }: BankDocument, customer: Customer): void {
  const { accId, endAccId = '' } = body as Closing;
  const { gone, rest } = closing(body, customer);
  if (rest) {
    const details = `Остаток при закрытии: ${customer.product(accId).info}`;
    const entry = { details, subcategory: 'Себе', document: { id, docType } };
    customer.spend(accId, rest, entry);
    customer.receive(endAccId, rest, entry);
  }
  for (const one of gone) customer.products.splice(customer.products.indexOf(one), 1);
}

/** Requests about products: closing, locking, reissue, an additional card. */
export const productRequests: Area = (bank) => {
  const request = (docType: string, settings: Record<string, string>): OrderForm => ({
    path: `${requests}/${docType}`,
    form: ({ customer }) => ({
      endAccIdProducts: grouped(customer.payers()),
      docSettings: bank.docSettings(settings),
    }),
    check: ({ accId, corrAccId }, customer) => void customer.product(accId ?? corrAccId),
    edits: true,
  });

  for (const [docType, name, message] of [
    ['close_account', 'Закрытие счёта', 'Счёт будет закрыт в течение одного рабочего дня.'],
    ['close_contr', 'Закрытие вклада', ''],
    ['close_card', 'Закрытие карты', 'После закрытия картой нельзя расплатиться.'],
  ]) {
    const order = request(docType, { ...agreement(), ...(message && { INFO_MESSAGE: message }) });
    bank.document(docType, { name, order: { ...order, check: closing }, execute: close });
  }

  bank.document('fl_request_reopen_card', {
    name: 'Перевыпуск карты',
    order: request('fl_request_reopen_card', { SECRET_WORD: '1', ...cardRules }),
    execute: ({ body }, customer) => {
      Object.assign(customer.product(body.corrAccId), { status: 'new', endDate: day(0, 60), installedPin: 'false' });
    },
  });
  bank.service('reopen_card_reasons', () => [
    { code: 'expired', caption: 'Заканчивается срок действия' },
    { code: 'damaged', caption: 'Карта повреждена' },
    { code: 'name', caption: 'Изменились фамилия или имя' },
  ]);

  bank.document('lock_card_request', {
    name: 'Блокировка карты',
    order: request('lock_card_request', { USE_LOCK_CARD_REASONS: '1', ...agreement() }),
    execute: ({ body }, customer) => {
      customer.product(body.accId).status = 'block';
    },
  });
  bank.service('lock_card_reasons', () => [
    { code: 'lost', caption: 'Карта потеряна' },
    { code: 'stolen', caption: 'Карта украдена' },
    { code: 'fraud', caption: 'Подозрительные операции' },
  ]);

  bank.document('unlock_card_request', {
    name: 'Разблокировка карты',
    order: request('unlock_card_request', agreement()),
    execute: ({ body }, customer) => {
      customer.product(body.accId).status = 'new';
    },
  });

  const info = `${requests}/${additional}/info`;
  bank.get(`${info}/branches`, () => ({ bankBranch: branches }));
  bank.get(`${info}/progcards`, ({ customer, query }) => {
    // Nobody gets a card on top of an additional one.
    const { cardNumber, generalCardNumber } = customer.product(query['cardId']);
    return cardNumber === generalCardNumber
      ? { list: cardProgrammes.map(({ id, caption, currCode }) => ({ id: String(id), caption, currCode })) }
      : {};
  });
  bank.get(`${info}/ru_rko_identity_doc_type_taxes`, () => [
    { code: '21', description: 'Паспорт гражданина Российской Федерации' },
    { code: '10', description: 'Паспорт иностранного гражданина' },
    { code: '03', description: 'Свидетельство о рождении' },
  ]);

  bank.post(`${requests}/${additional}/prefill`, ({ customer, body }) => {
    const question = body();
    if (question['maincardId']) {
      const { firstname, surname } = customer.person;
      return { cardSign: latin(firstname, surname), giveBranchId: branches[0].id };
    }
    if (question['forThirdPerson']) {
      const { thirdPersonSecondname: name = '', thirdPersonFirstname: surname = '' } = question;
      return { thirdPersonCardSign: latin(name, surname).trim() };
    }
    const { openAmountExt, currCode } = cardProgramme(question['progCardId']);
    const price = kopecks(openAmountExt);
    const { currencyCode } = customer.product(question['accId']);
    const rubles = currencyCode === '810';
    return {
      amount: decimal(price),
      progCommCurrCode: currCode,
      payAmount: decimal(quote(currencyCode, currCode, currCode, price).amount),
      // So many units of the account's currency for so many of the card's.
      currScale: (rubles ? 1 / rate(currencyCode, currCode) : 1).toFixed(2),
      currRate: rubles ? '1' : rate(currencyCode, currCode).toFixed(2),
    };
  });

  bank.document(additional, {
    name: 'Заказ дополнительной карты',
    order: {
      path: `${requests}/${additional}`,
      form: ({ customer }) => ({
        accIdProducts: grouped(customer.payers()),
        docSettings: bank.docSettings(cardRules),
      }),
      check: ({ mainCardAccId, progCardId }, customer) => {
        customer.product(mainCardAccId);
        cardProgramme(progCardId);
      },
      edits: true,
    },
    execute: ({ id, docType, body }, customer) => {
      const { openAmountExt, currCode, caption, type } = cardProgramme(body.progCardId);
      const price = kopecks(openAmountExt);
      const { currencyCode } = customer.product(body.accId);
      if (price) {
        const entry = { details: `Выпуск карты: ${caption}`, category: 'Комиссия банка', document: { id, docType } };
        customer.spend(body.accId, quote(currencyCode, currCode, currCode, price).amount, entry);
      }
      const main = customer.product(body.mainCardAccId);
      const number = masked(cardNumber('220012', id.slice(-4)));
      customer.products.splice(customer.products.indexOf(main) + 1, 0, {
        ...main,
        id,
        alias: undefined,
        info: caption,
        cardTypeCaption: type,
        cardNumber: number,
        formattedNumber: number.replace(/(.{4})(?!$)/g, '$1 '),
        cardSign: body.thirdPersonCardSign ?? latin(customer.person.firstname, customer.person.surname),
        beginDate: day(0),
        endDate: day(0, 60),
        installedPin: 'false',
        isVirtual: false,
      });
    },
  });
};
