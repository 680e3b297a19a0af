import { file, Refusal, type Area, type BankDocument } from '../core/area.ts';
import type { Customer } from '../core/customer.ts';
import { day, past, stamp } from '../core/days.ts';
import { some } from '../core/lists.ts';
import { pdf } from '../core/pdf.ts';
import { tariffs } from '../data/tariffs.ts';

interface Letter {
  id: number;
  caption: string;
  description: string;
  createstamp: string;
  unread?: true;
  /** The title of a document that came with it. */
  enclosed?: string;
}

const inbox = ({ login, person }: Customer): Letter[] => {
  const greeting = `Здравствуйте, ${person.firstname} ${person.patronymic}!`;
  const letters: Letter[] = [
    {
      id: 4001,
      caption: 'Изменение тарифов по картам',
      description: `${greeting}\nОбслуживание вашей карты стало бесплатным. Новые тарифы приложены к письму.`,
      createstamp: `${day(-1)}T10:15:00.000`,
      unread: true,
      enclosed: 'Тарифы по картам',
    },
    {
      id: 4002,
      caption: 'Осторожно: звонки от имени банка',
      description: `${greeting}\nМы никогда не спрашиваем коды из SMS и не просим перевести деньги на «безопасный счёт». Если вам так позвонили, положите трубку.`,
      createstamp: `${day(-6)}T12:40:00.000`,
      unread: true,
    },
    {
      id: 4003,
      caption: 'Ответ на ваше обращение',
      description: `${greeting}\nСправка готова, её можно забрать в отделении на Лесной улице, 20.`,
      createstamp: `${day(-33)}T16:05:00.000`,
    },
  ];
  return login === 'demo' ? letters : letters.slice(1, 2);
};

/** Letters to and from the bank. */
export const letters: Area = (bank) => {
  const received = new Map(bank.customers.map((one) => [one, inbox(one)]));
  const of = (customer: Customer): Letter[] => received.get(customer) ?? [];

  bank.get('rest/personal/mail2clientfl/unread', ({ customer }) => {
    const unread = of(customer).filter((letter) => letter.unread);
    // Off at the start: the letters would open after every sign-in.
    const insists = bank.switches['MAIL/REQUIRED_READING'] ?? false;
    const unreadMails = unread.map(({ id }) => ({ id, requiredReading: insists }));
    return { count: unread.length, unreadMails: some(unreadMails) };
  });
  bank.put('rest/personal/mail2clientfl/read/:id', ({ customer, params }) => {
    for (const letter of of(customer)) if (String(letter.id) === params['id']) delete letter.unread;
  });

  const written = ({ id, docType, body, created, attachments = [] }: BankDocument) => ({
    ...body,
    id: Number(id),
    docType,
    createstamp: stamp(created),
    attachments: some(attachments.map(({ name, type }, index) => ({ id: index + 1, fileName: name, type }))),
  });
  bank.get('rest/personal/document/fordates', ({ customer, query }) => {
    if (query['doc_type'] === 'mail2bank') {
      const sent = bank
        .documents(customer, 'mail2bank')
        .filter(({ confirmed, status }) => confirmed && status !== 'decline');
      return { mail2BankFl: some(sent.map(written)) };
    }
    if (query['doc_type'] !== 'mail2client') throw new Refusal('Нет такого списка документов');
    const mail2ClientFl = of(customer).map(({ id, caption, description, createstamp, enclosed }) => {
      const attachments = enclosed && { id: 1, fileName: `${enclosed}.pdf`, type: 'application/pdf' };
      return { id, docType: 'mail2client', caption, description, createstamp, attachments };
    });
    return { mail2ClientFl: some(mail2ClientFl) };
  });

  bank.post('rest/personal/mail2bankfl', ({ create, body }) => create('mail2bank', body()));
  bank.document('mail2bank', { name: 'Письмо в банк' });
  const demo = bank.customers.find(({ login }) => login === 'demo');
  const asked = {
    caption: 'Справка о счетах',
    description: 'Здравствуйте! Подготовьте, пожалуйста, справку для визы.',
  };
  if (demo) bank.receive('4100', 'mail2bank', demo, asked, { status: 'end', created: past(34, '18:30') });

  bank.get('rest/personal/attachment/:letter/:id', ({ customer, params }) => {
    const letter = of(customer).find(({ id }) => String(id) === params['letter']);
    if (letter?.enclosed) {
      const rows = tariffs['card'].map(({ label, value }) => [label, value]);
      return pdf(letter.enclosed, [['Услуга', 'Стоимость'], ...rows]);
    }
    const document = bank.documents(customer).find(({ id }) => id === params['letter']);
    const sent = document?.attachments?.[Number(params['id']) - 1];
    if (!sent) throw new Refusal('Вложение не найдено', { status: 404 });
    return file(sent.bytes, sent.type || 'application/octet-stream');
  });
};
