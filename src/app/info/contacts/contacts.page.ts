import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { BankContact } from './bank-contact.types';
import { ContactInfoComponent } from './contact-info.component';
import { ContactsListComponent } from './contacts-list.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/contacts': { readonly contactsList: readonly BankContact[] };
    'other/contact': { readonly contactInfo: BankContact };
  }
}

/** All contacts of the bank, or one of them: whichever it was opened with. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'contacts-page',
  imports: [ContactInfoComponent, ContactsListComponent, PageComponent],
  template: `
    <app-page backBtn [title]="contact ? 'Подробнее' : 'Контакты'">
      @if (contacts) {
        <app-contacts-list [contacts]="contacts" />
      }
      @if (contact) {
        <app-contact-info [contact]="contact" />
      }
    </app-page>
  `,
})
export class ContactsPage {
  readonly #navigation = inject(NavigationService);

  protected readonly contacts = this.#navigation.state<'other/contacts'>()?.contactsList;
  protected readonly contact = this.#navigation.state<'other/contact'>()?.contactInfo;
}
