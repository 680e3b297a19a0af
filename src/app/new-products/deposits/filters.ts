import { sameCurrency } from '@app/core/utils/money';
import type { SelectOption } from '@app/shared/components/form-select/form-select.component';
import { currencyOf } from '../shared/currency-of';
import { smallestAmount } from './amounts';
import type {
  DepositFilters,
  DepositOffer,
  DepositProduct,
  DepositSettings,
  PreparedDeposits,
  WindowFilters,
} from './deposit.types';
import { calcDeposit, demandDays } from './income';

type TermField = 'validDay' | 'validDayFrom';

export const termField = ({ selectAnyPeriod }: DepositSettings): TermField =>
  selectAnyPeriod ? 'validDayFrom' : 'validDay';

/** What the window of the filters begins with. */
export const untouchedFilters: WindowFilters = {
  demandOnly: false,
  move: false,
  remove: false,
  paymentPercentSchedule: 'irrelevant',
  percentPayment: 'irrelevant',
};

const notImportant: SelectOption = { caption: 'Не имеет значения', value: 'irrelevant' };

export const percentPaymentsOptions: readonly SelectOption[] = [
  notImportant,
  { caption: 'Капитализация на вкладе', value: 'percentOnDeposit' },
  { caption: 'Перечислять на счет или карту', value: 'percentOnAccountOrCard' },
];

export function paymentPercentScheduleOptions(deposits: readonly DepositProduct[]): SelectOption[] {
  const names = new Map<number, string>();
  for (const { paymentPercentSchedule: schedule } of deposits) {
    if (schedule && !schedule.empty && !names.has(schedule.id)) names.set(schedule.id, schedule.name ?? '');
  }
  return [notImportant, ...[...names].map(([value, caption]) => ({ caption, value }))];
}

/** By their numeric codes; the ruble once, whichever of its codes the deposits carry. */
export function currencyOptions(deposits: readonly DepositProduct[]): SelectOption[] {
  return deposits
    .filter((deposit) => deposit === deposits.find(({ currCode }) => sameCurrency(currCode, deposit.currCode)))
    .map((deposit) => ({ value: deposit.currCode, caption: currencyOf(deposit, deposits) }))
    .sort((one, other) => Number(one.value) - Number(other.value));
}

/** The terms of a currency in days, ascending. */
export function getAvailableDays(currency: string, { deposits, settings }: PreparedDeposits): number[] {
  const termed = ofKind(deposits, currency, false);
  if (!termed.length) return [];
  if (!settings.selectAnyPeriod) {
    return [...new Set(termed.map(({ validDay }) => Number(validDay)))].sort((one, other) => one - other);
  }
  const from = Math.min(...termed.map(({ validDayFrom }) => Number(validDayFrom)));
  const to = Math.max(...termed.map(({ validDayTo }) => Number(validDayTo)));
  return Array.from({ length: to - from + 1 }, (_, index) => from + index);
}

/** With rubles, or else the first currency, that have a deposit for a term; where none has, with those on demand. */
export function firstFilters({ deposits, settings }: PreparedDeposits): DepositFilters | undefined {
  const currencies = currencyOptions(deposits).map(({ value }) => value as string);
  const termed = currencies.filter((currency) => ofKind(deposits, currency, false).length);
  const currency = termed.find((code) => sameCurrency(code, '810')) ?? termed[0] ?? currencies[0];
  if (currency === undefined) return undefined;
  const demandOnly = !termed.length;
  const first = getFirstDeposit(ofKind(deposits, currency, demandOnly), demandOnly, termField(settings));
  if (!first) return undefined;
  return {
    ...untouchedFilters,
    demandOnly,
    currency,
    amount: smallestAmount(first),
    day: demandOnly ? 0 : Number(first[termField(settings)]),
  };
}

/** The same filters, with the shortest term of their currency. */
export function getFiltersByCurrency(
  filters: DepositFilters,
  { deposits, settings }: PreparedDeposits,
): DepositFilters {
  if (filters.demandOnly) return filters;
  const first = getFirstDeposit(ofKind(deposits, filters.currency, false), false, termField(settings));
  return { ...filters, day: first?.[termField(settings)] ?? 0 };
}

/** The deposit with the shortest term, and of those the smallest minimum; on demand, only the minimum counts. */
function getFirstDeposit(
  deposits: readonly DepositProduct[],
  demandOnly: boolean,
  field: TermField,
): DepositProduct | undefined {
  const shortest = Math.min(...deposits.map((deposit) => Number(deposit[field]) || Infinity));
  return deposits
    .filter((deposit) => demandOnly || Number(deposit[field]) === shortest)
    .sort((one, other) => smallestAmount(one) - smallestAmount(other))[0];
}

const ofKind = (deposits: readonly DepositProduct[], currency: string, isDemand: boolean): DepositProduct[] =>
  deposits.filter((deposit) => sameCurrency(deposit.currCode, currency) && !!deposit.isDemand === isDemand);

/** The offers that fit the filters, with their income. */
export function filterDeposits({ deposits, settings }: PreparedDeposits, filters: DepositFilters): DepositOffer[] {
  const { amount } = filters;
  return deposits
    .filter((deposit) => fits(deposit, filters, settings))
    .map((deposit) => ({
      ...deposit,
      ...calcDeposit(deposit, filters),
      amount,
      day: deposit.isDemand ? demandDays : filters.day,
    }));
}

function fits(deposit: DepositProduct, filters: DepositFilters, settings: DepositSettings): boolean {
  const { amount, currency, demandOnly, move, remove, paymentPercentSchedule, percentPayment } = filters;
  return (
    (!deposit.currIsoCode || sameCurrency(deposit.currCode, currency)) &&
    amount >= (Number(deposit.minAmount) || 0) &&
    amount <= (Number(deposit.maxAmount) || Infinity) &&
    !!deposit.isDemand === demandOnly &&
    (demandOnly || hasTerm(deposit, filters.day, settings)) &&
    (!move || !!deposit.move) &&
    (!remove || !!deposit.remove) &&
    (paymentPercentSchedule === 'irrelevant' || deposit.paymentPercentSchedule?.id === paymentPercentSchedule) &&
    (percentPayment !== 'percentOnDeposit' || !!deposit.percentOnDeposit) &&
    (percentPayment !== 'percentOnAccountOrCard' || !!deposit.percentOnAccount || !!deposit.percentOnCard)
  );
}

function hasTerm(
  { validDay, validDayFrom, validDayTo }: DepositProduct,
  day: number,
  settings: DepositSettings,
): boolean {
  if (settings.selectAnyPeriod) return Number(validDayFrom) <= day && day <= Number(validDayTo);
  return !validDay || validDay === day;
}
