import type { Operation } from './operations.types';

const date = {
  dateMoment: new Date(2027, 2, 5, 9, 30),
  displayDate: '5 марта',
  displayTime: '09:30',
  groupDate: '2027-03-05',
  sortDate: new Date(2027, 2, 5, 9, 30).getTime() / 1000,
  isToday: false,
  isYesterday: false,
};
const product = { id: '1001', type: 'card', name: 'Зарплатная', accountNumber: '40817810500000004471' } as const;
const image = { type: 'icon', icon: 'car', color: '#2eb9ff' } as const;

/** For tests: a transaction of the spending statistics… */
export const transaction = (own: Partial<Operation> = {}): Operation => ({
  id: '1',
  name: 'Такси «Белая ночь»',
  product,
  amount: { amount: 431, currency: 'RUR', rur: 431 },
  date,
  searchString: 'АВТОМОБИЛИ И ТРАНСПОРТ ТАКСИ',
  transactionInfo: {
    tranCode: '501',
    tranType: 'card_operation',
    datasourceExtRef: 'cards',
    trGroupString: '501 cards',
  },
  isSBP: false,
  hideTitle: false,
  debit: true,
  credit: false,
  status: '0',
  category: { id: 'c1', name: 'Автомобили и транспорт', image, amountDebit: 431, amountCredit: 0 },
  subcategory: { id: 's1', name: 'Такси', image, amountDebit: 431, amountCredit: 0 },
  subcategoryName: 'Такси',
  group: { id: 'c1-s1-Такси «Белая ночь»-debit', name: 'Такси «Белая ночь»', image },
  image,
  statIgnore: false,
  showMinus: true,
  showPlus: false,
  ...own,
});

/** …and one of the last documents. */
export const lastDocument = (own: Partial<Operation> = {}): Operation => ({
  id: '502',
  name: 'Перевод между своими счетами',
  product,
  amount: { amount: 1500, currency: '810' },
  date,
  searchString: 'ПЕРЕВОД МЕЖДУ СВОИМИ СЧЕТАМИ',
  transactionInfo: { tranCode: '502', tranType: 'doc_pay_selffree', datasourceExtRef: 'last_document' },
  isSBP: false,
  hideTitle: false,
  noPfmCategoryName: 'Перевод между своими счетами',
  statusString: 'Исполнен',
  systemStatus: 'end',
  docType: 'doc_pay_selffree',
  ...own,
});
