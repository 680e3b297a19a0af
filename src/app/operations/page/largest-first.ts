import type { OperationGroup } from '../operations.types';

/** The group of "others" stands last, however large it is. */
export const largestFirst = (groups: readonly OperationGroup[]): OperationGroup[] =>
  groups.toSorted(
    (one, other) => Number(one.id === 'others') - Number(other.id === 'others') || other.amount - one.amount,
  );
