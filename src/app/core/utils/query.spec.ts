import { expect, it } from 'vitest';
import { query } from './query';

it('keeps the order, joins lists by a bare semicolon and lets no value add a key', () => {
  expect(query({ doc_type: 'a b', doc_ids: [12, '3&x=1'], restart: undefined, id: 0, empty: '' })).toBe(
    'doc_type=a%20b&doc_ids=12;3%26x%3D1&id=0&empty=',
  );
});
