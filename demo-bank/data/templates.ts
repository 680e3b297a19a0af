import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Template } from '../core/customer.ts';
import { monthly } from '../core/days.ts';
import { accountNumber, taxNumber } from './numbers.ts';

const telecom = readFileSync(join(import.meta.dirname, 'pictures/telecom.png'), 'base64');

const plan = (day: string) => ({ trigger_type: 'month', day, hour: '10', begin_date: monthly(Number(day), -3) });

/** What each customer has saved, by login; the first stands first. */
const saved: Record<string, readonly Omit<Template, 'id' | 'orderNum'>[]> = {
  demo: [
    {
      name: 'Мама',
      docType: 'doc_pay_transfer_rur',
      status: 'new',
      body: {
        accId: '1001',
        corrType: 'FL',
        corrDirection: '4',
        corrPhone: '79055550318',
        description: 'Маме',
        amount: '5000.00',
      },
    },
    {
      name: 'Мой телефон',
      docType: 'doc_service',
      status: 'planed',
      plan: plan('3'),
      image: telecom,
      body: { accId: '1001', serviceId: '101', serviceName: 'Северная волна', phone: '0124481032', amount: '550.00' },
    },
    {
      name: 'Квартплата, Лесная 14',
      docType: 'doc_service',
      status: 'planed',
      plan: plan('12'),
      body: {
        accId: '1001',
        serviceId: '301',
        serviceName: 'ТСЖ «Лесная, 14»',
        account: '007133418',
        period: 'month',
        amount: '6318.00',
      },
    },
    {
      name: 'Аренда гаража',
      docType: 'doc_pay_transfer_rur',
      status: 'error',
      errorMessage: 'Платёж не выполнен: на счёте было недостаточно средств.',
      plan: plan('1'),
      body: {
        accId: '1011',
        corrType: 'FL',
        corrDirection: '2',
        corrAccNumber: '40817810500000307720',
        description: 'Аренда гаража',
        amount: '4500.00',
      },
    },
    {
      name: 'Кредит на машину',
      docType: 'doc_pay_credit',
      status: 'new',
      body: { accId: '1001', corrAccId: '1040', creditAmountRepayment: '21363.72' },
    },
    {
      name: 'На накопительный',
      docType: 'doc_pay_selffree',
      status: 'new',
      body: { accId: '1001', corrAccId: '1010', payAmount: '10000.00', amount: '10000.00', accCurr: '810' },
    },
    {
      name: 'Себе в Ладью',
      docType: 'doc_pay_transfer_rur',
      status: 'new',
      body: {
        accId: '1001',
        corrType: 'FL',
        corrDirection: '1',
        corrBankBik: '040000715',
        corrAccNumber: accountNumber('40817', '810', '771503', '040000715'),
        corrFirstname: 'Константинопольская',
        corrSecondname: 'Александра',
        corrLastname: 'Ростиславовна',
        corrInn: taxNumber('7804124471'),
        description: 'Перевод собственных средств',
        amount: '3000.00',
      },
    },
    {
      name: 'Школа парусного спорта',
      docType: 'doc_pay_transfer_rur',
      status: 'new',
      body: {
        accId: '1001',
        corrType: 'UL',
        corrDirection: '1',
        corrBankBik: '040000523',
        corrAccNumber: accountNumber('40703', '810', '332081', '040000523'),
        corrInn: taxNumber('780633208'),
        corrFullname: 'АНО «Школа парусного спорта»',
        corrKpp: '780601001',
        ndsTypeId: '1',
        description: 'Занятия сына',
        amount: '4800.00',
      },
    },
    {
      name: 'Транспортный налог',
      docType: 'doc_pay_transfer_rur',
      status: 'new',
      body: {
        accId: '1001',
        corrType: 'NALOG',
        corrDirection: '1',
        inn: taxNumber('7804124471'),
        corrBankBik: '010000411',
        corrBankRuAccId: '94110',
        corrAccNumber: '03100643000000014110',
        corrInn: taxNumber('780400731'),
        corrFullname: 'Инспекция ФНС по Заречью',
        corrKpp: '780401001',
        uin: '0',
        stat: '13',
        kbk: '18210604012021000110',
        okato: '40300000',
        ground: '0',
        tax1: 'ГД',
        tax3: '2025',
        taxdocnum: '0',
        description: 'Транспортный налог за 2025 год',
        amount: '2740.00',
      },
    },
    {
      name: 'Доллары на отпуск',
      docType: 'doc_pay_selfconv',
      status: 'new',
      body: { accId: '1001', corrAccId: '1012', currCode: '840', exchangeAmount: '100.00', amount: '100.00' },
    },
    {
      name: 'Мише на карту',
      docType: 'best2pay_transfer',
      status: 'new',
      body: { accId: '1001', corrAccId: '1003', amount: '1500.00' },
    },
    {
      name: 'Дом у озера',
      docType: 'doc_pay_transfer_curr',
      status: 'new',
      body: {
        accId: '1012',
        corrDirection: '1',
        payAmount: '120.00',
        comissionType: 'BEN',
        corrIban: 'XX29NHBK60161331926819',
        corrFullname: 'LAKE HOUSE RENTALS LTD',
        corrCountryCode: '999',
        corrPlace: 'RIVERTON',
        corrAddress: '7 Pier Road',
        corrBankSwift: 'NHBKXX22',
        corrBankName: 'NORTH HARBOUR BANK',
        corrBankCountryCode: '999',
        corrBankPlace: 'RIVERTON',
        corrBankAddress: '12 Harbour Street',
        notBusinessActivities: 'true',
        description: 'Rent of a house',
      },
    },
  ],
  second: [
    {
      name: 'Мастерская',
      docType: 'doc_pay_selffree',
      status: 'new',
      body: { accId: '2001', corrAccId: '2010', payAmount: '3000.00', amount: '3000.00', accCurr: '810' },
    },
    {
      name: 'Интернет дома',
      docType: 'doc_service',
      status: 'new',
      body: { accId: '2001', serviceId: '201', serviceName: 'Тихая сеть', account: '5512807', amount: '790.00' },
    },
  ],
};

export const templatesOf = (login: string): Template[] =>
  (saved[login] ?? []).map((template, index, { length }) => ({
    ...template,
    id: `${login === 'demo' ? 7 : 8}0${index + 1}`,
    orderNum: length - 1 - index,
  }));
