import { randomUUID } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { file, Refusal, type Area } from '../core/area.ts';
import type { Customer } from '../core/customer.ts';
import { pdf } from '../core/pdf.ts';

interface Message {
  Text: string;
  /** The customer's own. */
  mine?: true;
  unread?: boolean;
  /** Its address, relative to the widget's. */
  file?: string;
}

const widget = readFileSync(join(import.meta.dirname, '../widget/chat-widget.js'), 'utf8');

const farewell = 'Напишите «спасибо», чтобы закончить разговор и оценить его.';

const begin = ({ login, person }: Customer): Message[] => {
  const greeting: Message = { Text: `Здравствуйте, ${person.firstname}! Чем можем помочь?`, unread: true };
  if (login !== 'demo') return [greeting];
  return [
    { Text: 'Добрый день! Подскажите, где посмотреть тарифы?', mine: true },
    { Text: 'Добрый день! Тарифы по вашей карте в этом файле.', unread: true, file: 'get/Тарифы.pdf?v=1' },
    { Text: `Остались ли у вас вопросы? ${farewell}`, unread: true },
  ];
};

/** The chat, and what the outside service answers to its widget. */
export const chat: Area = (bank) => {
  const chats = bank.customers.map((customer) => ({ customer, token: randomUUID(), messages: begin(customer) }));
  const ofToken = (token: string) => {
    const found = chats.find((one) => one.token === token);
    if (!found) throw new Refusal('Чат не найден', { status: 403 });
    return found;
  };
  const told = (messages: readonly Message[]) => ({ messages, unread: messages.filter((one) => one.unread).length });

  bank.get('rest/personal/chat/property', ({ customer }) => {
    const token = chats.find((one) => one.customer === customer)?.token;
    return { channel: 'bank', token };
  });

  bank.get('/widget/widget.min.js', () => file(widget, 'text/javascript; charset=utf-8'));
  bank.get('/widget/get/:name', ({ params }) => pdf(params['name'].replace('.pdf', ''), 'Обслуживание карты: 0 ₽.'));
  bank.get('/widget/messages', ({ query }) => told(ofToken(query['token']).messages));
  bank.post('/widget/messages', ({ query, body }) => {
    const { messages } = ofToken(query['token']);
    for (const message of messages) message.unread = false;
    const { Text, rating } = body();
    // "0" is the answer of who doesn't rate.
    if (Number(rating)) messages.push({ Text: `Ваша оценка: ${rating} из 5. Спасибо!` });
    if (!Text) return told(messages);
    // Not where he quotes the bank, whose messages name the word.
    const thanks = /^[^>]*спасибо/im.test(Text);
    messages.push({ Text, mine: true }, { Text: thanks ? 'Рады помочь!' : `Мы скоро ответим. ${farewell}` });
    return { ...told(messages), rate: thanks };
  });
};
