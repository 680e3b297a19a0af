import { expect, it } from 'vitest';
import { proposedTemplateName } from './favourite-kinds';

const sources = {
  isOwnInn: (inn: string) => inn === '7701',
  productType: (id: string) => (id === '5' ? ('deposit' as const) : ('' as const)),
  productName: (id: string) => (id === '5' ? 'На машину' : undefined),
};
const person = {
  corrType: 'FL',
  corrFirstname: 'Анна',
  corrSecondname: 'Петровна',
  corrLastname: 'Ким',
  corrFullname: 'Ким А. П.',
};

it.each<[string, object, string]>([
  ['doc_service', { serviceName: 'Связь', contactName: 'Мама' }, 'Мама'],
  ['doc_service', { serviceName: 'Связь' }, 'Связь'],
  ['doc_pay_selffree', { corrAccId: '5' }, 'На вклад'],
  ['doc_pay_selffree', { corrAccId: '6' }, ''],
  ['doc_pay_selfconv', {}, 'Обмен валюты'],
  ['doc_pay_transfer_rur', { ...person, corrDirection: '1', corrInn: '7701' }, 'Себе в другой банк'],
  ['doc_pay_transfer_rur', { ...person, corrDirection: '1', corrInn: '5003' }, 'Ким А. П.'],
  ['doc_pay_transfer_rur', { ...person, corrDirection: '2' }, 'Анна Петровна Ким'],
  ['doc_pay_transfer_rur', { ...person, corrDirection: '2', corrSecondname: undefined }, 'Анна Ким'],
  ['doc_pay_transfer_rur', { ...person, corrDirection: '3', registerStamp: '1' }, 'Ким А. П.'],
  ['doc_pay_transfer_rur', { ...person, corrDirection: 4, contactName: 'Аня' }, 'Аня'],
  ['doc_pay_transfer_rur', { corrType: 'UL', corrDirection: '2', corrFullname: 'ООО «Лес»' }, 'ООО «Лес»'],
  ['doc_pay_credit', { creditName: 'Ипотека', corrAccId: '5' }, 'Ипотека: погашение кредита'],
  ['doc_pay_credit', { corrAccId: '5' }, 'На машину: погашение кредита'],
  ['doc_pay_credit', { corrAccId: '6' }, 'Погашение кредита'],
  ['doc_sbp_transferbyphone', person, ''],
])('proposes a name for a template: %s %j', (docType, docModel, name) => {
  expect(proposedTemplateName({ docType, docModel: docModel as Record<string, unknown> }, sources)).toBe(name);
});
