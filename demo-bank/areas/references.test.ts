import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { DcDocument } from '../../src/app/references/dc.types.ts';
import { testBank, type TestBank } from '../core/testing.ts';

const maker = 'rest/personal/doc_maker';
let bank: TestBank;
before(async () => void (bank = await testBank()));
after(() => bank.close());

const block = (name: string, values: object, index = 0) => ({
  name,
  index,
  fields: Object.entries(values).map(([field, value]) => ({ name: field, value })),
});
const visa = (about: object = {}, ...more: object[]) => ({
  templateId: 'visa',
  fieldGroups: [
    block('about', { account: '1010', language: 'ru', ...about }),
    block('trip', { country: 'IT' }),
    ...more,
  ],
});

for (const [what, request, errorText] of [
  ['an unknown field', visa({ colour: 'red' }), 'Неизвестное поле «colour»'],
  ['a value outside its list', visa({ language: 'de' }), 'В поле «Язык справки» нет такого значения'],
  ['an empty mandatory field', visa({ account: null }), 'Заполните поле «Счёт»'],
  ['a copy too many', visa({}, block('trip', { country: 'IT' }, 1)), 'Лишний блок «trip»'],
  ['a file that never came', visa({ scans: '1' }), 'Файл не найден'],
] as const) {
  test(`references: ${what} is refused`, async () => {
    const answer = await bank.customer().send('POST', maker, request);
    assert.equal(((await answer.json()) as { errorText: string }).errorText, errorText);
  });
}

test('references: the data for the digest are given in their own module alone', async () => {
  const ask = (module: string) =>
    bank.customer().send('GET', `rest/personal/document/signature/gostdata?doc_module=${module}&doc_id=5199`);
  assert.deepEqual([(await ask('doc_maker')).status, (await ask('tarnisfl')).status], [200, 404]);
});

test('references: a document has the stored files that its fields name, and no others', async () => {
  const customer = bank.customer();
  const filesOf = async (id: string) => {
    const { fieldGroups } = await customer.ask<DcDocument>('GET', `${maker}/doc/${id}/last_version`);
    return fieldGroups![0].fields!.find(({ name }) => name === 'scans')!.attach as { id: string } | undefined;
  };
  const original = await filesOf('5199');
  const { id } = await customer.ask<{ id: string }>('POST', maker, visa({ scans: original!.id }));
  assert.deepEqual(await filesOf(id), original);

  await customer.ask('POST', maker, { ...visa(), id });
  assert.equal(await filesOf(id), undefined);
  assert.deepEqual(await filesOf('5199'), original);
});

test('references: a search that finds nothing answers no entry', async () => {
  assert.deepEqual(await bank.customer().ask('POST', `${maker}/field/context/search`, { fieldValue: 'марс' }), []);
});
