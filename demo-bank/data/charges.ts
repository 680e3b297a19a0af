import { day } from '../core/days.ts';
import { accountNumber, taxNumber } from './numbers.ts';

export interface PayerDocument {
  id: string;
  identityDocType: string;
  docNumber: string;
}

/** What a payer can be found by. In a mask "9" stands for a digit and "А" for a letter or digit. */
export const documentTypes = [
  { id: 'inn', name: 'ИНН', groupName: 'Налоги', mask: '999999999999' },
  { id: 'snils', name: 'СНИЛС', groupName: 'Личные документы', mask: '999-999-999 99' },
  { id: 'sts', name: 'СТС', groupName: 'Транспорт', mask: '99 АА 999999' },
  { id: 'vu', name: 'Водительское удостоверение', groupName: 'Транспорт', mask: '99 АА 999999' },
].map((type) => ({ ...type, definitions: { '9': '0-9', А: '0-9А-Яа-я' } }));

const bik = '040000001';
const treasury = {
  corrBankBik: bik,
  corrBankName: 'Отделение Заречье',
  corrBankCorrAccount: accountNumber('40102', '810', '1', bik),
  corrBankPlace: 'г. Заречье',
  corrAccNumber: accountNumber('03100', '643', '4500', bik),
  currCode: '810',
  currCodeIso: 'RUB',
  okato: '41000000',
  stat: '01',
};

const fine = () => ({
  ...treasury,
  id: '5001',
  invoiceIdentifier: 'GIS-5001',
  uin: '18810078250001182034',
  description: 'Превышение скорости на 20–40 км/ч. Приморское шоссе, 41-й км',
  amount: '375.00',
  amountOriginal: '500.00',
  discountSize: '25.00',
  discountDate: day(18),
  invoiceDate: day(-12),
  docDate: day(-12),
  paymentTerm: day(48),
  payerIdentifierGroupName: 'Транспорт',
  payerIdentifierTypeName: 'СТС',
  payerIdentifier: '00 40 118203',
  corrFullname: 'УФК по Заречью (Госавтоинспекция)',
  corrInn: taxNumber('780403811'),
  corrKpp: '780401001',
  kbk: '18811601123010001140',
  legalAct: `Постановление № 18810078250001182034`,
  offensePlace: 'Приморское шоссе, 41-й км',
  offenseDate: `${day(-14)} 08:41`,
});

const tax = (owner: string, amount: string) => ({
  ...treasury,
  id: '5002',
  invoiceIdentifier: 'GIS-5002',
  uin: '18207804250002044177',
  description: 'Налог на имущество физических лиц за прошлый год',
  amount,
  amountOriginal: amount,
  invoiceDate: day(-40),
  docDate: day(-40),
  paymentTerm: day(20),
  payerIdentifierGroupName: 'Налоги',
  payerIdentifierTypeName: 'ИНН',
  payerIdentifier: owner,
  inn: owner,
  corrFullname: 'УФК по Заречью (Межрайонная инспекция № 99)',
  corrInn: taxNumber('780409901'),
  corrKpp: '780401001',
  kbk: '18210601010031000110',
  ground: 'ТП',
  taxdocnum: '0',
});

const kindergarten = () => ({
  ...treasury,
  id: '5003',
  invoiceIdentifier: 'GIS-5003',
  uin: '03162280447100000000',
  description: 'Присмотр и уход за ребёнком',
  amount: '3150.40',
  amountOriginal: '3150.40',
  invoiceDate: day(-20),
  docDate: day(-20),
  paymentTerm: day(10),
  payerIdentifierTypeName: 'СНИЛС',
  payerIdentifier: '112-233-445 95',
  corrFullname: 'МБДОУ «Детский сад № 17 «Ромашка»',
  corrInn: taxNumber('780417017'),
  corrKpp: '780401001',
  kbk: '00000000000000000130',
});

export const chargesOf = (login: string, inn: string): object[] =>
  login === 'demo' ? [fine(), tax(inn, '6812.00'), kindergarten()] : [tax(inn, '2140.00')];

export const payerOf = (login: string, inn: string): PayerDocument[] => [
  { id: '6001', identityDocType: 'inn', docNumber: inn },
  ...(login === 'demo'
    ? [
        { id: '6002', identityDocType: 'sts', docNumber: '0040118203' },
        { id: '6003', identityDocType: 'snils', docNumber: '11223344595' },
      ]
    : []),
];
