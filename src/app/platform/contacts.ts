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

interface ContactsPlugin {
  getAll(): Promise<{ contacts: readonly PhoneContact[] }>;
}

/** The address book simulated in a browser. */
export const contactsInBrowser = { list: [] as readonly PhoneContact[] };

const Contacts = registerPlugin<ContactsPlugin>('Contacts', {
  web: { getAll: () => Promise.resolve({ contacts: contactsInBrowser.list }) },
});

export const contacts = {
  all: async (): Promise<readonly PhoneContact[]> => (await Contacts.getAll()).contacts,
};
