import { contacts, type PhoneContact } from '@app/platform/contacts';
import { formatClipboardPhone } from './phones';
import { removeAllButNumbers, removeSpaces } from './text';

export interface ContactListItem {
  caption: string;
  /** The phone as shown. */
  value: string;
  /** Its digits. */
  searchValue: string;
  /** The person's names in small letters without blanks. */
  searchText: string;
}

/** One item for each phone in the address book; `raw` leaves the numbers as they are stored. */
export function getContactList(contacts: readonly PhoneContact[], raw = false): ContactListItem[] {
  const items = new Map<string, ContactListItem>();
  for (const contact of contacts) {
    const caption = contact.name?.formatted;
    if (!caption) continue;
    for (const phone of contact.phoneNumbers ?? []) {
      const value = raw ? phone.value : formatClipboardPhone(phone.value);
      const digits = removeAllButNumbers(value);
      if (items.has(value)) continue;
      items.set(value, {
        caption,
        value,
        searchValue: raw ? digits : digits.slice(1),
        searchText: searchText(contact),
      });
    }
  }
  return [...items.values()].sort((a, b) => (a.caption < b.caption ? -1 : Number(a.caption > b.caption)));
}

/**
 * Suggestions for a phone field, without the numbers of other countries; none when the customer keeps his address book
 * to himself. With `raw` all numbers, as they are stored.
 */
export async function contactSuggestions(raw = false): Promise<ContactListItem[]> {
  try {
    const list = getContactList(await contacts.all(), raw);
    return raw ? list : list.filter(({ value }) => /^\+7\d{10}$/.test(value));
  } catch (error) {
    console.debug('No contacts', error);
    return [];
  }
}

const searchText = ({ displayName, nickname, name }: PhoneContact): string =>
  removeSpaces([displayName, nickname, ...Object.values(name ?? {})].filter(Boolean).join('').toLowerCase());
