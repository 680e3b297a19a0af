import { Customer, type Person } from '../core/customer.ts';
import { hashed } from '../core/gate.ts';
import { makers } from '../core/products.ts';
import { accountsOf } from './accounts.ts';
import { cardsOf } from './cards.ts';
import { creditsOf } from './credits.ts';
import { depositsOf } from './deposits.ts';
import { devicesOf } from './devices.ts';
import { history } from './history.ts';
import { livesOf } from './lives.ts';
import { taxNumber } from './numbers.ts';
import { templatesOf } from './templates.ts';

const PASSWORD = 'Demo2026!';

const people: Readonly<Record<string, Person>> = {
  demo: {
    id: '10458',
    surname: 'Константинопольская',
    firstname: 'Александра',
    patronymic: 'Ростиславовна',
    phone: '70124481032',
    email: 'a.konstantinopolskaya@mail.example',
    inn: taxNumber('7804124471'),
    docName: 'Паспорт гражданина РФ',
    docSer: '4012',
    docNum: '118203',
  },
  second: {
    id: '10771',
    surname: 'Ахметов',
    firstname: 'Тимур',
    patronymic: 'Маратович',
    phone: '70124307715',
    email: 't.akhmetov@mail.example',
    inn: taxNumber('7811430771'),
    docName: 'Паспорт гражданина РФ',
    docSer: '4015',
    docNum: '307715',
  },
};

/** Both customers as they are each morning. What they have stands in a file for each kind of thing. */
export const customers = (): Customer[] =>
  Object.entries(people).map(([login, who]) => {
    const person = { ...who };
    const make = makers(person);
    const [cards, credits] = [cardsOf(login, make), creditsOf(login)];
    const products = [
      ...cards,
      ...accountsOf(login, make),
      ...depositsOf(login, make),
      ...credits.map((credit) => make.credit({ ...credit, from: cards[0] })),
    ];
    const customer = new Customer({
      login,
      person,
      password: hashed(PASSWORD, `соль-${login}`, 'sha256'),
      products,
      operations: history(products, livesOf(login, credits[0].terms)),
    });
    for (const { id, terms } of credits) customer.credits.set(id, terms);
    customer.templates.push(...templatesOf(login));
    customer.devices.push(...devicesOf(login, person));
    return customer;
  });
