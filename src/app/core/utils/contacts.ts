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

/**
 * One item for each phone in the address book, however its number is stored there. With `withCode` the digits to search
 * by include the calling code.
 */
export function getContactList(contacts: readonly PhoneContact[], withCode = false): ContactListItem[] {
  const items = new Map<string, ContactListItem>();
  for (const contact of contacts) {
    const caption = contact.name?.formatted;
    if (!caption) continue;
    for (const phone of contact.phoneNumbers ?? []) {
      const value = formatClipboardPhone(phone.value);
      const digits = removeAllButNumbers(value);
      if (items.has(value)) continue;
      items.set(value, {
        caption,
        value,
        searchValue: withCode ? digits : digits.slice(1),
        searchText: searchText(contact),
      });
    }
  }
  return [...items.values()].sort((a, b) => (a.caption < b.caption ? -1 : Number(a.caption > b.caption)));
}

/**
 * Suggestions for a phone field, `abroad` with the numbers of other countries; none when the customer keeps his address
 * book to himself.
 */
export async function contactSuggestions(abroad = false): Promise<ContactListItem[]> {
  try {
    const list = getContactList(await contacts.all(), abroad);
    return abroad ? list : list.filter(({ value }) => /^\+7\d{10}$/.test(value));
  } catch (error) {
    console.debug('No contacts', error);
    return [];
  }
}

/** Whose phone is paid, by its ten digits: empty for a stranger, undefined where there are no contacts. */
export const contactName = (list: readonly ContactListItem[], phone: string): string | undefined =>
  list.length ? (list.find(({ searchValue }) => searchValue === phone)?.caption ?? '') : undefined;

const searchText = ({ displayName, nickname, name }: PhoneContact): string =>
  removeSpaces([displayName, nickname, ...Object.values(name ?? {})].filter(Boolean).join('').toLowerCase());
