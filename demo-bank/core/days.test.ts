import assert from 'node:assert/strict';
import { test } from 'node:test';
import { past, stamp } from './days.ts';

test('just after midnight no earlier record lies in the future', ({ mock }) => {
  mock.timers.enable({ apis: ['Date'], now: new Date('2027-03-05T00:03:20') });
  assert.deepEqual([past(0, '00:05'), past(0, '00:02'), past(1, '20:15')].map(stamp), [
    '2027-03-05T00:03:00.000',
    '2027-03-05T00:02:00.000',
    '2027-03-04T20:15:00.000',
  ]);
});
