import type { PayerDocument } from '../core/customer.ts';
import { day } from '../core/days.ts';
import { accountNumber, taxNumber } from './numbers.ts';

/** "9" stands for a digit and "А" for a letter or digit; without a mask any text is a number. */
const masked = (mask: string) => ({ mask, definitions: { '9': '0-9', А: '0-9А-Яа-я' } });

/** What a payer can be found by. */
export const documentTypes = [
  { id: 'inn', name: 'ИНН', groupName: 'Налоги ФНС', ...masked('999999999999') },
  { id: 'sts', name: 'СТС', groupName: 'Штрафы ГИБДД', ...masked('99 АА 999999') },
  { id: 'vu', name: 'Водительское удостоверение', groupName: 'Штрафы ГИБДД', ...masked('99 АА 999999') },
  { id: 'snils', name: 'СНИЛС', groupName: 'Пени и штрафы ФССП', ...masked('999-999-999 99') },
  { id: 'els', name: 'Единый лицевой счёт', groupName: 'ЖКХ' },
  { id: 'other', name: 'Номер договора', groupName: 'Прочее' },
];

/** A charge as the state tells it. */
export interface Charge {
  id: string;
  invoiceIdentifier: string;
  uin: string;
  description: string;
  amount: string;
  /** Without the discount. */
  amountOriginal: string;
  corrFullname: string;
  /** The number of the document that finds it. */
  payerIdentifier?: string;
  /** Empty: the requisites are unfit for fast payments. */
  requisiteCheckCode?: string;
  [field: string]: unknown;
}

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
  requisiteCheckCode: 'OK',
};
const car = { payerIdentifierTypeName: 'СТС', payerIdentifier: '00 40 118203' };
const police = {
  ...treasury,
  corrFullname: 'УФК по Заречью (Госавтоинспекция)',
  corrInn: taxNumber('780403811'),
  corrKpp: '780401001',
  kbk: '18811601123010001140',
  payerIdentifierGroupName: 'Штрафы ГИБДД',
  ...car,
};
const tollRoad = {
  ...treasury,
  corrName: 'АО «Северный обход»',
  corrFullname: 'Акционерное общество «Северный обход»',
  corrInn: taxNumber('780471120'),
  corrKpp: '780401001',
  payerIdentifierGroupName: 'Прочее',
  ...car,
};

const from = (days: number) => ({ invoiceDate: day(days), docDate: day(days), paymentTerm: day(days + 60) });
const sum = (amount: string) => ({ amount, amountOriginal: amount });

const speeding = (): Charge => ({
  ...police,
  ...from(-12),
  id: '5001',
  invoiceIdentifier: 'GIS-5001',
  uin: '18810078250001182034',
  description: 'Превышение скорости на 20–40 км/ч. Приморское шоссе, 41-й км',
  amount: '375.00',
  amountOriginal: '500.00',
  discountSize: '25.00',
  discountDate: day(18),
  legalAct: 'Постановление № 18810078250001182034',
  additionalOffense: { list: [{ key: 'legalAct', value: 'Постановление № 18810078250001182034' }] },
  offensePlace: 'Приморское шоссе, 41-й км',
  offenseDate: `${day(-14)}T08:41:27`,
});

const parking = (): Charge => ({
  ...police,
  ...from(-45),
  ...sum('2000.00'),
  id: '5004',
  invoiceIdentifier: 'GIS-5004',
  uin: '18810078250001190417',
  description: 'Стоянка в зоне действия знака 3.27. Набережная, 8',
  oldDiscountSize: '25.00',
  oldDiscountDate: day(-15),
  legalAct: 'Постановление № 18810078250001190417',
});

/** What a driving licence finds, whatever its number is. */
export const unbelted = ({ id, docNumber }: PayerDocument): Charge => ({
  ...police,
  ...from(-3),
  ...sum('1000.00'),
  id,
  invoiceIdentifier: `GIS-${id}`,
  uin: `1881007825000120${id}`,
  description: 'Непристёгнутый ремень безопасности. Лесная улица, 20',
  payerIdentifierTypeName: 'Водительское удостоверение',
  payerIdentifier: docNumber,
});

const tax = (owner: string, number: string, amount: string): Charge => ({
  ...treasury,
  ...from(-40),
  ...sum(amount),
  id: number,
  invoiceIdentifier: `GIS-${number}`,
  uin: `1820780425000204${number}`,
  description: 'Налог на имущество физических лиц за прошлый год',
  payerIdentifierGroupName: 'Налоги ФНС',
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

const kindergarten = (): Charge => ({
  ...treasury,
  ...from(-20),
  ...sum('3150.40'),
  id: '5003',
  invoiceIdentifier: 'GIS-5003',
  uin: '03162280447100000000',
  description: 'Присмотр и уход за ребёнком',
  payerIdentifierTypeName: 'СНИЛС',
  payerIdentifier: '112-233-445 95',
  corrFullname: 'МБДОУ «Детский сад № 17 «Ромашка»',
  corrInn: taxNumber('780417017'),
  corrKpp: '780401001',
  kbk: '00000000000000000130',
  requisiteCheckCode: '',
});

const passage = (): Charge => ({
  ...tollRoad,
  ...from(-4),
  ...sum('420.00'),
  id: '5005',
  invoiceIdentifier: 'GIS-5005',
  uin: '32178040000000500512',
  category: 'TRNS0001',
  description: 'Проезд по платному участку',
  offensePlace: 'Северный обход, 12-й — 58-й км',
  offenseDate: `${day(-4)}T19:07:03`,
});

const tollDebt = (): Charge => ({
  ...tollRoad,
  ...from(-25),
  ...sum('1260.00'),
  id: '5006',
  invoiceIdentifier: 'GIS-5006',
  uin: '32178040000000500629',
  category: 'TRNS0002',
  description: 'Неоплаченные проезды за прошлый месяц',
});

const bailiffs = (): Charge => ({
  ...treasury,
  ...from(-70),
  ...sum('1000.00'),
  id: '5007',
  invoiceIdentifier: 'GIS-5007',
  uin: '32278040000000500736',
  description: 'Исполнительский сбор',
  payerIdentifierGroupName: 'Пени и штрафы ФССП',
  payerIdentifierTypeName: 'СНИЛС',
  payerIdentifier: '112-233-445 95',
  corrFullname: 'УФК по Заречью (Служба судебных приставов)',
  corrInn: taxNumber('780422310'),
  corrKpp: '780401001',
  kbk: '32211501010016000140',
});

const housing = (): Charge => ({
  ...treasury,
  ...from(-6),
  ...sum('4870.15'),
  id: '5008',
  invoiceIdentifier: 'GIS-5008',
  uin: '04078040000000500844',
  description: 'Взнос на капитальный ремонт',
  payerIdentifierGroupName: 'ЖКХ',
  payerIdentifierTypeName: 'Единый лицевой счёт',
  payerIdentifier: '007133418',
  corrFullname: 'Фонд капитального ремонта Заречья',
  corrInn: taxNumber('780433021'),
  corrKpp: '780401001',
});

/** State duties, which belong to no payer. Both are found by the same number. */
export const stateDuties = (): Charge[] =>
  [
    { id: '5301', description: 'Госпошлина за замену водительского удостоверения', ...sum('2000.00') },
    { id: '5302', description: 'Госпошлина за международное водительское удостоверение', ...sum('1600.00') },
  ].map((duty) => ({
    ...treasury,
    ...from(-1),
    ...duty,
    invoiceIdentifier: `GIS-${duty.id}`,
    uin: '1881007825000530100000017',
    corrFullname: police.corrFullname,
    corrInn: police.corrInn,
    corrKpp: police.corrKpp,
    kbk: '18810807141011000110',
  }));

/** What the bank answers to whoever wants to pay one of these, by its identifier; to fast payments as text or record. */
export const refusals: Readonly<Record<string, { plain?: string; sbp: string | { errorText: string } } | undefined>> = {
  'GIS-5007': { sbp: { errorText: 'Получатель не принимает платежи через СБП' } },
  'GIS-5008': { plain: 'Начисление отозвано получателем', sbp: 'Начисление отозвано получателем' },
};

/** Paid through fast payments, its document says that the state has been told before it ends. */
export const tellsNotice = 'GIS-5005';

export const chargesOf = (login: string, inn: string): Charge[] =>
  login === 'demo'
    ? [speeding(), tax(inn, '5002', '6812.00'), kindergarten(), parking(), passage(), tollDebt(), bailiffs(), housing()]
    : [tax(inn, '5102', '2140.00')];

const bare = (number = '') => number.replace(/[ -]/g, '');

/** Whether the state finds the charge by one of these documents. */
export const isFound = ({ payerIdentifier }: Charge, documents: readonly PayerDocument[]): boolean =>
  documents.some(({ docNumber }) => bare(docNumber) === bare(payerIdentifier));

export const payerOf = (login: string, inn: string): PayerDocument[] => [
  { id: '6001', identityDocType: 'inn', docNumber: inn },
  ...(login === 'demo'
    ? [
        { id: '6002', identityDocType: 'sts', docNumber: '0040118203' },
        { id: '6003', identityDocType: 'snils', docNumber: '11223344595' },
        { id: '6004', identityDocType: 'els', docNumber: '007133418' },
      ]
    : []),
];
