import { formatClipboardPhone } from './phones';
import { removeAllButNumbers, removeSpaces } from './text';

/** What the phone's address book tells of a person. */
export interface ContactRecord {
  readonly name?: ({ readonly formatted?: string } & Readonly<Record<string, string | null | undefined>>) | null;
  readonly displayName?: string | null;
  readonly nickname?: string | null;
  readonly phoneNumbers?: readonly { readonly value: string }[] | null;
}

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
export function getContactList(contacts: readonly ContactRecord[], raw = false): ContactListItem[] {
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

const searchText = ({ displayName, nickname, name }: ContactRecord): string =>
  removeSpaces([displayName, nickname, ...Object.values(name ?? {})].filter(Boolean).join('').toLowerCase());
