import { accountNumber, taxNumber } from './numbers.ts';

const bik = '040000458';

/** The bank itself. */
export const bank = {
  name: 'АО «Банк Заречный»',
  bik,
  corrAccount: accountNumber('30101', '810', '458', bik),
  inn: taxNumber('780400458'),
  place: 'г. Заречье',
  swift: 'ZRCHRUMM',
  phone: '8 800 000-14-14',
};
