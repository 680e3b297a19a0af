import { Refusal, type Area } from '../core/area.ts';

const docType = 'request_change_pin_code';
const sizes = { MIN: 4, MAX: 6 };

/** The PIN of a card. */
export const cardPin: Area = (bank) => {
  bank.get(`rest/personal/request/card/${docType}/info/setup`, () => ({
    docSettings: bank.docSettings({
      'PIN_VALUE_SIZE/MIN_PIN_SIZE': String(sizes.MIN),
      'PIN_VALUE_SIZE/MAX_PIN_SIZE': String(sizes.MAX),
    }),
  }));

  bank.post(`rest/personal/request/card/v2/${docType}`, ({ customer, text, create }) => {
    const [cardId, pin] = atob(text).split(':');
    customer.product(cardId);
    if (!/^\d+$/.test(pin) || pin.length < sizes.MIN || pin.length > sizes.MAX) {
      throw new Refusal('Недопустимый ПИН-код');
    }
    return create(docType, { cardId, pin });
  });
  bank.document(docType, {
    name: 'Установка ПИН-кода',
    execute: ({ body }, customer) => {
      customer.product(body.cardId).installedPin = 'true';
    },
    model: 'changeCardPinCodeRequest',
    // Tests can read the PIN below `/demo`; the app is never told it.
    record: () => ({ pin: undefined }),
  });

  bank.get(`rest/personal/kalvord/request/card/${docType}/status`, ({ customer, query }) => {
    bank.look(query['id'], customer);
    return {};
  });
};
