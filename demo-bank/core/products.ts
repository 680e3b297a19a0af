import { transliterateString } from '../../src/app/core/utils/text.ts';
import { bank } from '../data/bank.ts';
import { accountNumber, cardNumber, masked, spaced } from '../data/numbers.ts';
import { monthOf, standing, type Terms } from './credit.ts';
import type { Person, Product } from './customer.ts';
import { day, monthly } from './days.ts';
import { decimal, percent } from './money.ts';
import { codeOf } from './rates.ts';

export const fullName = ({ surname, firstname, patronymic }: Person): string =>
  [surname, firstname, patronymic].join(' ');

/** As he is named to who pays him: "Анна Сергеевна О." */
export const shortName = (name: string): string => name.replace(/^(.)\S* (.*)$/, '$2 $1.');

/** As it stands on a card: "ALEKSANDRA KONSTANTINOPOLSKAYA". */
export const latin = (...names: string[]): string => names.map(transliterateString).join(' ').toUpperCase();

/** `last`: the digits at the end of its number. */
type Fields = Partial<Product> & { id: string; last: string };

/** `editRepaymentDate`: "true" where the customer chooses the day of an early repayment. */
type CreditFields = Fields & { terms: Terms; from: Product; editRepaymentDate?: string };

/**
 * Makes products of one person, those he has at the start and those he opens in the app: what is alike for all of them is
 * filled in, with dates of old ones.
 */
export function makers(person: Person) {
  const owner = latin(person.firstname, person.surname);
  const product = (kind: string, { last, currency = 'RUR', ...fields }: Fields): Omit<Product, 'productType'> => {
    const number = fields.number ?? accountNumber(kind, codeOf(currency), last, bank.bik);
    return {
      status: 'new',
      info: '',
      balance: '0.00',
      currency,
      currencyCode: codeOf(currency),
      number,
      formattedNumber: spaced(number),
      bankingInformation: {
        name: bank.name,
        bic: bank.bik,
        correspondentAccount: bank.corrAccount,
        payee: fullName(person),
      },
      ...(currency !== 'RUR' && {
        swiftBankingInformation: {
          intermediaryBank: 'NORTH HARBOUR BANK, RIVERTON',
          intermediarySwift: 'NHBKXX22',
          corrBank: 'ZARECHNY BANK',
          corrSwift: bank.swift,
          corrAcc: '8900458114',
          beneficiary: owner,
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
        cardSign: owner,
        // Its account ends otherwise, so that one can be told from the other.
        ...product('40817', { last: `${last}00`, ...fields }),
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
    /** Paid back from that card or account. Its terms also belong into `customer.credits`. */
    credit: ({ terms, from, editRepaymentDate = 'false', ...fields }: CreditFields): Product => {
      const begin = monthly(terms.day, monthOf(terms, 0));
      const { creditInformation, ...now } = standing(terms);
      return {
        typeCaption: 'Кредит',
        beginDate: begin,
        interestRate: percent(terms.percent),
        ...product('45506', fields),
        productType: 'credit',
        ...now,
        creditInformation: {
          contractNum: `КД-${fields.id}`,
          contractDate: begin,
          creditTypePayment: '1',
          amount: decimal(terms.amount),
          repaymentAccount: from.number,
          get restLoanAccount() {
            return from.balance;
          },
          repaymentTypeConditions: '3',
          editRepaymentDate,
          ...creditInformation,
        },
      };
    },
  };
}

export type Makers = ReturnType<typeof makers>;
