import { readDecimal } from '@app/core/utils/money';
import { getRecords } from '@app/core/utils/values';
import { dateTimeNaming } from '@app/core/utils/words';
import { unbrokenSum } from '@app/shared/pipes/formats';
import type { RfclDocument } from '../cash-loan.types';

/**
 * What is due each month: the largest sum that comes more than once. The first payment may be only the interest of a few
 * days, the last one is what remains. Where each differs, they fall from month to month, and the largest is told.
 */
export function monthlyPayment(pays: RfclDocument['pays']): number | undefined {
  const falling = getRecords(pays)
    .map(({ amount }) => readDecimal(amount))
    .filter(Number.isFinite)
    .sort((one, other) => other - one);
  return falling.find((amount, index) => amount === falling[index + 1]) ?? falling[0];
}

/** Amount, term and monthly payment of a cash loan, those that are known. */
export function prepareCashLoanDetails(loan: RfclDocument): { title: string; value: string }[] {
  const { creditAmount, creditCurrIso, paysCount, pays } = loan;
  const sum = (value?: string | number): string => (value ? unbrokenSum(value, creditCurrIso) : '');
  return [
    { title: 'Сумма кредита', value: sum(creditAmount) },
    { title: 'Срок', value: paysCount ? `${paysCount} ${dateTimeNaming(paysCount, 'mounth')}` : '' },
    { title: 'Ежемесячный платеж', value: sum(monthlyPayment(pays)) },
  ].filter(({ value }) => value);
}
