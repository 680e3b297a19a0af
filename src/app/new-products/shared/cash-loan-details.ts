import { getArray } from '@app/core/utils/values';
import { dateTimeNaming } from '@app/core/utils/words';
import { formatAmount } from '@app/shared/pipes/formats';
import { UtilCurrencyPipe } from '@app/shared/pipes/util-currency.pipe';
import type { RfclDocument } from '../cash-loan.types';

const nbsp = '\u00a0';

/** Amount, term and monthly payment of a cash loan, those that are known. */
export function prepareCashLoanDetails(loan: RfclDocument): { title: string; value: string }[] {
  const { creditAmount, creditCurrIso, paysCount, pays } = loan;
  const sum = (value?: string | number): string =>
    value ? `${formatAmount(value, 2, nbsp)}${nbsp}${new UtilCurrencyPipe().transform(creditCurrIso)}` : '';
  return [
    { title: 'Сумма кредита', value: sum(creditAmount) },
    { title: 'Срок', value: paysCount ? `${paysCount} ${dateTimeNaming(paysCount, 'mounth')}` : '' },
    { title: 'Ежемесячный платеж', value: sum(getArray(pays)[0]?.amount) },
  ].filter(({ value }) => value);
}
