import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { BankContact } from './bank-contact.types';
import { ContactInfoComponent } from './contact-info.component';
import { ContactsListComponent } from './contacts-list.component';

interface State {
  contactInfo?: BankContact;
  contactsList?: readonly BankContact[];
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
  readonly #state = inject(NavigationService).state<State>() ?? {};
  protected readonly contacts = this.#state.contactsList;
  protected readonly contact = this.#state.contactInfo;
}
