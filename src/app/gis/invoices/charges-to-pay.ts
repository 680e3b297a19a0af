import { plural } from '@app/core/utils/words';

/** The line above a sum: "Оплатить 3 начисления на сумму". */
export const chargesToPay = (count: number): string =>
  `Оплатить ${count} ${plural(count, ['начисление', 'начисления', 'начислений'])} на сумму`;
