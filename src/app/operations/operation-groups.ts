import { fromKopecks, readSum, toDecimals, toKopecks } from '@app/core/utils/money';
import { folded } from '@app/core/utils/text';
import { groupBy } from '@app/core/utils/values';
import { isLatest } from './operation-kinds';
import type {
  ActiveGroup,
  Operation,
  OperationGroup,
  OperationsByDate,
  OperationsFilters,
  OperationsGrouping,
} from './operations.types';
import { nearDay } from './shared/periods';

/** The levels of the chart, from the top. */
export const levels = ['activeCategory', 'activeSubcategory', 'activeGroup'] as const;
type Level = (typeof levels)[number];

const members = { activeCategory: 'category', activeSubcategory: 'subcategory', activeGroup: 'group' } as const;

const idAt = (operation: Operation, level: Level): string | undefined => operation[members[level]]?.id;

/** The ids of one level in a list, in order of appearance. */
export const idsAt = (operations: readonly Operation[], level: Level): string[] => [
  ...new Set(operations.map((operation) => idAt(operation, level)).filter((id) => id !== undefined)),
];

/** The operations in the chosen direction and slices. A list of documents has neither, and stays whole. */
export function groupOperations(operations: readonly Operation[], grouping: OperationsGrouping): readonly Operation[] {
  if (!operations[0]?.category) return operations;
  const { direction } = grouping;
  return operations.filter(
    (operation) =>
      (!direction || (direction === 'costs' ? operation.debit : operation.credit)) &&
      levels.every((level) => grouping[level] === undefined || idAt(operation, level) === grouping[level]),
  );
}

/**
 * With statistics the type filter is one text, without them a list of names. A filter of the other kind lets all pass.
 */
function hasType(operation: Operation, types: OperationsFilters['types']): boolean {
  const { category, noPfmCategoryName, debit, credit } = operation;
  if (!types?.length || types === 'all') return true;
  if (typeof types !== 'string') return !!category || types.some((name) => name === noPfmCategoryName);
  return !category || !!(types === 'debit' ? debit : credit);
}

/** The beginning of a sum as the rows show it: "- 2 490,5" is "2490.5". Nothing when the text is something else. */
function typedSum(text: string): string | undefined {
  const [, sum] = /^[-+]?(\d+([.,]\d*)?)\p{Sc}?$/u.exec(text.replace(/\s/g, '')) ?? [];
  return sum?.replace(',', '.');
}

export function filterOperations(operations: readonly Operation[], filters: OperationsFilters): readonly Operation[] {
  const { search = '', accounts, types } = filters;
  const text = folded(search);
  const typed = typedSum(search);
  const [from, to] = [readSum(filters.amountFrom), readSum(filters.amountTo)];
  return operations.filter((operation) => {
    const amount = operation.amount?.amount ?? 0;
    const isTyped = (): boolean => !!typed && !!amount && toDecimals(Math.abs(amount), 2).startsWith(typed);
    return (
      (operation.searchString.includes(text) || isTyped()) &&
      (!from || (amount && amount >= from)) &&
      (!to || (amount && amount <= to)) &&
      (!accounts?.length || accounts.some((id) => id === operation.product?.id)) &&
      hasType(operation, types)
    );
  });
}

const sum = (amounts: readonly unknown[]): number =>
  Number(fromKopecks(amounts.reduce<number>((all, amount) => all + toKopecks(amount), 0)));

/** The total in rubles. For whole categories the bank's own sum is used, which may lack what was just paid. */
export function getOperationsAmount(operations: readonly Operation[], grouping: OperationsGrouping): number {
  const [first] = operations;
  if (!first) return 0;
  const rubles = (): number => sum(operations.filter(counted).map(({ amount }) => amount?.rur));
  if (!first.category) {
    return sum(operations.filter(({ systemStatus }) => systemStatus !== 'decline').map(({ amount }) => amount?.rur));
  }
  const field = first.debit ? 'amountDebit' : 'amountCredit';
  const whole = (member: 'category' | 'subcategory'): number => {
    const told = sum([...new Set(operations.map((operation) => operation[member]))].map((one) => one?.[field]));
    return operations.some(isLatest) ? Math.max(told, rubles()) : told;
  };
  if (grouping.activeSubcategory !== undefined) {
    return idsAt(operations, 'activeGroup').length > 1 ? whole('subcategory') : rubles();
  }
  if (grouping.activeCategory !== undefined) {
    return whole(idsAt(operations, 'activeSubcategory').length > 1 ? 'category' : 'subcategory');
  }
  return whole('category');
}

/** A refused payment isn't spent. */
const counted = ({ status, statIgnore }: Operation): boolean => status !== '2' && !statIgnore;

/** The slices of the level below the chosen one, the largest first. */
export function operationsGroups(operations: readonly Operation[], grouping: OperationsGrouping): OperationGroup[] {
  const level = levels.find((one) => grouping[one] === undefined) ?? 'activeGroup';
  const byId = groupBy(operations.filter(counted), (operation) => idAt(operation, level));
  const groups = [...byId]
    .filter(([id]) => id !== undefined)
    .map(([id, own]) => {
      const { name, image } = own[0][members[level]]!;
      const { color, icon, image: picture } = image;
      return {
        id: id!,
        name,
        color,
        icon,
        image: picture,
        count: own.length,
        amount: getOperationsAmount(own, grouping),
      };
    })
    .filter(({ amount }) => amount);
  const total = sum(groups.map(({ amount }) => amount));
  return groups
    .map((group) => ({ ...group, percent: Math.round((group.amount / total) * 10_000) / 100 }))
    .sort((one, other) => other.amount - one.amount);
}

/** Joins the smallest groups into one. */
export function withOthers(groups: readonly OperationGroup[], limit: number): readonly OperationGroup[] {
  if (groups.length <= limit) return groups;
  const rest = groups.slice(limit - 1);
  const others = {
    id: 'others',
    name: 'Прочее',
    icon: 'others',
    color: '#808080',
    count: rest.reduce((all, { count }) => all + count, 0),
    amount: sum(rest.map(({ amount }) => amount)),
    percent: sum(rest.map(({ percent }) => percent)),
  };
  return [...groups.slice(0, limit - 1), others];
}

/** The deepest chosen slice, with all that is in it. */
export function getActiveGroup(
  operations: readonly Operation[],
  grouping: OperationsGrouping,
): ActiveGroup | undefined {
  const level = levels.findLast((one) => grouping[one] !== undefined);
  const chosen = level && operations[0]?.[members[level]];
  if (!chosen) return undefined;
  const { image, icon, color } = chosen.image;
  return { name: chosen.name, image, icon, color, amount: getOperationsAmount(operations.filter(counted), grouping) };
}

export const newestFirst = (operations: readonly Operation[]): readonly Operation[] =>
  operations.toSorted((one, other) => other.date.sortDate - one.date.sortDate);

/** The days of a list that has the newest first. */
export const operationsByDate = (operations: readonly Operation[]): OperationsByDate[] =>
  Array.from(
    groupBy(operations, ({ date }) => date.groupDate),
    ([groupDate, own]) => ({
      date: { groupDate, displayDate: own[0].date.displayDate, ...nearDay(groupDate) },
      operations: own,
    }),
  );
