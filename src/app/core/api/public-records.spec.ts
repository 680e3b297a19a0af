import { expect, it, vi } from 'vitest';
import { publicRecords } from './public-records';

const answered = (answer: unknown) =>
  publicRecords({ publicGet: vi.fn().mockResolvedValue(answer) }, 'sbp_members', { roleSender: 'true' });

it.each([
  [[{ id: '1' }], [{ id: '1' }]],
  [{ id: '1' }, [{ id: '1' }]],
  [{}, []],
  ['', []],
])('a dictionary that comes as %j holds %j', async (answer, records) => {
  expect(await answered(answer)).toEqual(records);
});

it('a refusal is neither a record nor an empty dictionary', async () => {
  const refusal = { errorCode: 17, errorText: 'Справочник обновляется' };
  await expect(answered(refusal)).rejects.toBe(refusal);
});
