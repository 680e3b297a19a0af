import { day, monthly } from '../core/days.ts';
import { Customer, type Person, type Product } from '../core/customer.ts';
import { hashed } from '../core/gate.ts';
import { decimal, kopecks } from '../core/money.ts';
import { rates } from '../core/rates.ts';
import { bank } from './bank.ts';
import { monthOf, schedule, type Terms } from './credit.ts';
import { history, type Life, type Monthly } from './history.ts';
import { templatesOf } from './templates.ts';
import { accountNumber, cardNumber, masked, spaced, taxNumber } from './numbers.ts';

const PASSWORD = 'Demo2026!';

const codes: Record<string, string> = {
  RUR: '810',
  ...Object.fromEntries(Object.entries(rates).map(([name, { code }]) => [name, code])),
};

/** The credits' terms, by the id of the product: their payment schedules follow from them. */
export const credits: Record<string, Terms> = {
  '1040': { amount: 900_000_00, percent: 14.9, months: 60, paid: 17, day: 9 },
  '2040': { amount: 250_000_00, percent: 19.5, months: 24, paid: 5, day: 14 },
};

const payee = ({ surname, firstname, patronymic }: Person) => [surname, firstname, patronymic].join(' ');

type Fields = Partial<Product> & { id: string; last: string };

/** Makes one person's products: what is alike for all of them is filled in. */
export function makers(person: Person) {
  const latin = person.surname === 'Ахметов' ? 'TIMUR AKHMETOV' : 'ALEKSANDRA KONSTANTINOPOLSKAYA';
  const product = (kind: string, { last, currency = 'RUR', ...fields }: Fields): Omit<Product, 'productType'> => {
    const number = fields.number ?? accountNumber(kind, codes[currency], last, bank.bik);
    return {
      status: 'new',
      info: '',
      balance: '0.00',
      currency,
      currencyCode: codes[currency],
      number,
      formattedNumber: spaced(number),
      bankingInformation: {
        name: bank.name,
        bic: bank.bik,
        correspondentAccount: bank.corrAccount,
        payee: payee(person),
      },
      ...(currency !== 'RUR' && {
        swiftBankingInformation: {
          intermediaryBank: 'NORTH HARBOUR BANK, RIVERTON',
          intermediarySwift: 'NHBKXX22',
          corrBank: 'ZARECHNY BANK',
          corrSwift: bank.swift,
          corrAcc: '8900458114',
          beneficiary: latin,
          beneficiarySwift: bank.swift,
          beneficiaryAcc: number,
          description: 'Own funds',
        },
      }),
      ...fields,
    };
  };
  return {
    card: ({ last, ...fields }: Fields): Product => {
      const number = masked(cardNumber('220012', last));
      return {
        typeCaption: 'Банковская карта',
        cardTypeCaption: 'Mir',
        cardModeCaption: 'Дебетовая',
        vid: '1',
        beginDate: day(0, -20),
        endDate: day(0, 28),
        installedPin: 'true',
        smsInformOn: 'true',
        smsPhone: `+${person.phone}`,
        cardSign: latin,
        ...product('40817', { last, ...fields }),
        productType: 'card',
        cardNumber: number,
        generalCardNumber: fields.generalCardNumber ?? number,
        formattedNumber: number.replace(/(.{4})(?!$)/g, '$1 '),
      };
    },
    account: (fields: Fields): Product => ({
      typeCaption: 'Текущий счёт',
      openDate: day(0, -31),
      blockAmount: '0.00',
      ...product('40817', fields),
      productType: 'account',
    }),
    deposit: (fields: Fields): Product => ({
      typeCaption: 'Вклад',
      isCapitaliz: 'false',
      isProlongAuto: 'true',
      depositCountProlong: '0',
      minPercentValue: '0.01',
      rateEarlyTermination: '0.01',
      originalAmount: fields.balance,
      ...product('42305', fields),
      productType: 'deposit',
    }),
    credit: ({ repaymentAccount, restLoanAccount, ...fields }: Fields & Record<string, unknown>): Product => {
      const terms = credits[fields.id];
      const { factPays, planPays } = schedule(terms);
      const begin = monthly(terms.day, monthOf(terms, 0));
      const [next] = planPays;
      return {
        typeCaption: 'Кредит',
        beginDate: begin,
        endDate: planPays.at(-1)!.payDate,
        interestRate: String(terms.percent),
        ...product('45506', fields),
        productType: 'credit',
        balance: factPays.at(-1)!.rest,
        creditInformation: {
          contractNum: `КД-${fields.id}/24`,
          contractDate: begin,
          creditTypePayment: '1',
          amount: decimal(terms.amount),
          nextPayDate: next.payDate,
          nextPaymentAmount: next.amount,
          nextPayAmountMain: next.principal,
          nextPayAmountPercent: next.percent,
          repaymentAccount: String(repaymentAccount),
          restLoanAccount: String(restLoanAccount),
          repaymentTypeConditions: '1',
          outstandingAmountAll: factPays.at(-1)!.rest,
        },
      };
    },
  };
}

function person(fields: Omit<Person, 'docName' | 'docSer' | 'docNum'>, passport: string): Person {
  const [docSer, docNum] = passport.split(' ');
  return { ...fields, docName: 'Паспорт гражданина РФ', docSer, docNum };
}

function customer(login: string, who: Person, tablet: string, products: Product[], lives: Life[]): Customer {
  const password = hashed(PASSWORD, `соль-${login}`, 'sha256');
  const one = new Customer({ login, person: who, password, products, operations: history(products, lives) });
  one.templates.push(...templatesOf(login));
  one.devices.push({
    id: `tablet-${who.id}`,
    name: tablet,
    sysuser: `${login}-tablet`,
    pin: hashed(String(Math.random()), who.id, 'md5'),
    lastLogin: new Date(`${day(-9)}T19:24`),
    wrong: 0,
  });
  return one;
}

function demo(): Customer {
  const who = person(
    {
      id: '10458',
      surname: 'Константинопольская',
      firstname: 'Александра',
      patronymic: 'Ростиславовна',
      phone: '70124481032',
      email: 'a.konstantinopolskaya@example.ru',
      inn: taxNumber('7804124471'),
    },
    '4012 118203',
  );
  const { card, account, deposit, credit } = makers(who);
  const salary = card({ id: '1001', last: '4471', balance: '84320.17', alias: 'Зарплатная', info: 'Карта «Заречная»' });
  const savings = account({
    id: '1010',
    last: '7710',
    balance: '310000.00',
    info: 'Накопительный',
    interestRate: '9.5',
  });
  const products = [
    salary,
    card({
      id: '1003',
      last: '7719',
      balance: '5000.00',
      alias: 'Карта Миши',
      info: 'Детская карта',
      generalCardNumber: salary.cardNumber,
      cardSign: 'MIKHAIL KONSTANTINOPOLSKII',
      cardTypeCaption: 'Maestro',
      installedPin: 'false',
    }),
    card({
      id: '1004',
      last: '0926',
      balance: '107000.00',
      limit: '150000.00',
      alias: 'Кредитная «Сто дней»',
      info: 'Карта «Сто дней»',
      vid: '5',
      cardModeCaption: 'Кредитная',
      cardTypeCaption: 'MasterCard Standard',
      creditInformation: {
        contractNum: 'КК-0926/23',
        contractDate: day(0, -20),
        amount: '150000.00',
        creditPercent: '27.9',
        nextPayDate: day(12),
        nextPaymentAmount: '4300.00',
        minimumAmount: '4300.00',
      },
    }),
    card({ id: '1005', last: '6604', balance: '1250.40', info: 'Для покупок в интернете', isVirtual: true }),
    card({
      id: '1006',
      last: '1183',
      balance: '0.00',
      info: 'Карта «Классика»',
      cardTypeCaption: 'Visa Classic',
      status: 'block',
      endDate: day(0, 3),
    }),
    savings,
    account({ id: '1011', last: '5526', balance: '12480.55', info: 'Текущий счёт' }),
    account({ id: '1012', last: '3302', balance: '412.50', currency: 'USD', info: 'Долларовый счёт на отпуск' }),
    deposit({
      id: '1030',
      last: '2047',
      balance: '300000.00',
      info: 'Зимний капитал',
      interestRate: '15.4',
      beginDate: day(0, -2),
      closeDate: day(0, 4),
      endDate: day(0, 4),
      contractNumber: 'ДВ-2047/25',
      periodDeposit: '181',
      depositPeriodPayPercent: 'at the end of the deposit period',
      depositPercentAcc: savings.number,
      depositIsMove: 'false',
      depositIsRemove: 'false',
      interestAmountFact: '7721.10',
      depositInterestAmountBeforeEnd: '22910.14',
    }),
    deposit({
      id: '1031',
      last: '2093',
      balance: '120000.00',
      info: 'Свободный доступ',
      interestRate: '11.25',
      beginDate: day(0, -7),
      closeDate: day(0, 5),
      endDate: day(0, 5),
      contractNumber: 'ДВ-2093/25',
      periodDeposit: '367',
      depositPeriodPayPercent: 'monthly',
      isCapitaliz: 'true',
      depositIsMove: 'true',
      depositBeginDate: day(0, -7),
      depositEndDate: day(0, 4),
      minimumAmount: '1000.00',
      depositIsRemove: 'true',
      depositPartialBeginDate: day(0, -6),
      depositPartialEndDate: day(0, 5),
      limit: '10000.00',
      amountAvailForDebit: '110000.00',
      interestAmountFact: '1087.40',
    }),
    credit({
      id: '1040',
      last: '9014',
      info: 'Кредит на машину',
      repaymentAccount: salary.number,
      restLoanAccount: salary.balance,
    }),
  ];
  return customer('demo', who, 'Планшет Александры', products, [
    {
      product: '1001',
      to: '1010',
      monthly: [
        pay(5, 55_200, 'ООО «Верхнеозёрское бюро»', 'Заработная плата'),
        pay(20, 46_000, 'ООО «Верхнеозёрское бюро»', 'Аванс'),
        repayment('1040'),
        bill(12, 6_318, 'ТСЖ «Лесная, 14»', 'Жилищно-коммунальные услуги, лицевой счёт 0071-334-18', 'Услуги'),
        bill(15, 5_000, 'Галина Сергеевна М.', 'Маме', 'Переводы'),
      ],
    },
    { product: '1003', from: '1011', spends: ['Рестораны, кафе, бары'] },
    { product: '1004', from: '1011', spends: ['Покупки'] },
    { product: '1012', spends: [], monthly: [exchange(18, 30)] },
  ]);
}

function second(): Customer {
  const who = person(
    {
      id: '10771',
      surname: 'Ахметов',
      firstname: 'Тимур',
      patronymic: 'Маратович',
      phone: '70124307715',
      email: 't.akhmetov@example.ru',
      inn: taxNumber('7811430771'),
    },
    '4015 307715',
  );
  const { card, account, deposit, credit } = makers(who);
  const main = card({ id: '2001', last: '5108', balance: '87145.60', info: 'Карта «Попутная»' });
  const products = [
    main,
    card({ id: '2002', last: '9940', balance: '960.00', info: 'Карта «Классика»', cardTypeCaption: 'Visa Classic' }),
    account({ id: '2010', last: '6218', balance: '164000.00', info: 'На мастерскую' }),
    account({ id: '2011', last: '6250', balance: '1250.00', currency: 'EUR', info: 'Счёт в евро' }),
    deposit({
      id: '2030',
      last: '3118',
      balance: '75000.00',
      info: 'Растущий процент',
      interestRate: '12.8',
      beginDate: day(0, -4),
      closeDate: day(0, 8),
      endDate: day(0, 8),
      contractNumber: 'ДВ-3118/25',
      periodDeposit: '367',
      depositPeriodPayPercent: 'quarterly',
      interestAmountFact: '3120.00',
    }),
    credit({
      id: '2040',
      last: '7702',
      info: 'Кредит на ремонт',
      repaymentAccount: main.number,
      restLoanAccount: main.balance,
    }),
  ];
  return customer('second', who, 'Планшет Тимура', products, [
    {
      product: '2001',
      to: '2010',
      monthly: [
        pay(10, 41_500, 'ИП Верхнеозёрская Н. С.', 'Заработная плата'),
        pay(25, 33_000, 'ИП Верхнеозёрская Н. С.', 'Аванс'),
        repayment('2040'),
        bill(8, 4_870, 'ТСЖ «Озёрная, 22»', 'Жилищно-коммунальные услуги', 'Услуги'),
      ],
    },
    { product: '2011', spends: [], monthly: [exchange(21, 50)] },
  ]);
}

const pay = (day: number, rubles: number, partner: string, details: string): Monthly => ({
  day,
  amount: rubles * 100,
  partner,
  details,
  category: 'Доходы',
  subcategory: 'Зарплата',
});

const bill = (day: number, rubles: number, partner: string, details: string, category: string): Monthly => ({
  day,
  amount: -rubles * 100,
  partner,
  details,
  category,
  subcategory: category,
});

const exchange = (day: number, units: number): Monthly => ({
  day,
  amount: units * 100,
  partner: 'Банк Заречный',
  details: 'Покупка валюты',
  category: 'Переводы',
  subcategory: 'Обмен валюты',
});

const repayment = (credit: string): Monthly => ({
  day: credits[credit].day,
  amount: -kopecks(schedule(credits[credit]).planPays[0].amount),
  partner: 'Банк Заречный',
  details: 'Погашение кредита',
  category: 'Банковские услуги',
  subcategory: 'Кредиты',
});

/** Both customers as they are each morning. */
export const customers = (): Customer[] => [demo(), second()];
