import { afterEach, expect, it, vi } from 'vitest';
import { contacts } from '@app/platform/contacts';
import { contactName, contactSuggestions } from './contacts';

afterEach(() => vi.restoreAllMocks());

it('suggests the contacts with Russian numbers, all on request, and none without the permission', async () => {
  const numbers = ['8 (903) 555-02-71', '9155550567', '+992 93 123-45-67', '+375 29 123-45-67', '+372 512 3456', '112'];
  const all = vi.spyOn(contacts, 'all');
  all.mockResolvedValue(numbers.map((value, at) => ({ name: { formatted: `${at}` }, phoneNumbers: [{ value }] })));
  const russian = ['+79035550271', '+79155550567'];
  const list = await contactSuggestions();
  expect(list.map(({ value }) => value)).toEqual(russian);
  expect(['9155550567', '9035550001'].map((phone) => contactName(list, phone))).toEqual(['1', '']);
  expect((await contactSuggestions(true)).map(({ value }) => value)).toEqual([...russian, ...numbers.slice(2)]);
  all.mockRejectedValue(new Error('denied'));
  expect(await contactSuggestions()).toEqual([]);
});
