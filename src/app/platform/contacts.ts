import { registerPlugin } from '@capacitor/core';

export interface PhoneContact {
  readonly name?: {
    readonly formatted?: string;
    readonly givenName?: string;
    readonly middleName?: string;
    readonly familyName?: string;
  };
  readonly displayName?: string;
  readonly nickname?: string;
  readonly phoneNumbers?: readonly { readonly value: string }[];
}

/** What is used of @capacitor-community/contacts. */
interface ContactsPlugin {
  /** Asks for the permission first, and fails without it. */
  getContacts(options: { projection: { name: true; phones: true } }): Promise<{ contacts: readonly Person[] }>;
}

/** Whatever has no entry is null or missing. */
interface Person {
  readonly name?: Partial<Record<'display' | 'given' | 'middle' | 'family', string | null>> | null;
  readonly phones?: readonly { readonly number?: string | null }[] | null;
}

/** The address book simulated in a browser. */
export const contactsInBrowser = { list: [] as readonly Person[] };

const Contacts = registerPlugin<ContactsPlugin>('Contacts', {
  web: { getContacts: () => Promise.resolve({ contacts: contactsInBrowser.list }) },
});

export const contacts = {
  async all(): Promise<readonly PhoneContact[]> {
    const { contacts } = await Contacts.getContacts({ projection: { name: true, phones: true } });
    return contacts.map(read);
  },
};

function read({ name, phones }: Person): PhoneContact {
  const [givenName, middleName, familyName] = [name?.given, name?.middle, name?.family].map((it) => it ?? undefined);
  const formatted = name?.display || [givenName, middleName, familyName].filter(Boolean).join(' ');
  return {
    name: { formatted, givenName, middleName, familyName },
    phoneNumbers: (phones ?? []).flatMap(({ number }) => (number ? [{ value: number }] : [])),
  };
}
