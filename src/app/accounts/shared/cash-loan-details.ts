import { getArray } from '@app/core/utils/values';
import { dateTimeNaming } from '@app/core/utils/words';
import { unbrokenSum } from '@app/shared/pipes/formats';
import type { RfclDocument } from '../cash-loan.types';

/** Amount, term and monthly payment of a cash loan, those that are known. */
export function prepareCashLoanDetails(loan: RfclDocument): { title: string; value: string }[] {
  const { creditAmount, creditCurrIso, paysCount, pays } = loan;
  const sum = (value?: string | number): string => (value ? unbrokenSum(value, creditCurrIso) : '');
  return [
    { title: 'Сумма кредита', value: sum(creditAmount) },
    { title: 'Срок', value: paysCount ? `${paysCount} ${dateTimeNaming(paysCount, 'mounth')}` : '' },
    { title: 'Ежемесячный платеж', value: sum(getArray(pays)[0]?.amount) },
  ].filter(({ value }) => value);
}
