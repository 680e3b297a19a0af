import { Component, inject, input } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { IconListItemComponent } from '@app/shared/components/icon-list-item/icon-list-item.component';
import type { BankContact } from './bank-contact.types';

@Component({
  selector: 'app-contacts-list',
  imports: [IconListItemComponent],
  template: `
    @for (contact of contacts(); track contact) {
      <app-icon-list-item icon="phone-call2" [title]="contact.capt" (click)="goContactInfo(contact)" />
    }
  `,
  styles: `
    :host {
      display: block;
      padding-top: 8px;
    }
  `,
})
export class ContactsListComponent {
  readonly #navigation = inject(NavigationService);

  readonly contacts = input.required<readonly BankContact[]>();

  protected goContactInfo(contact: BankContact): void {
    void this.#navigation.forward('other/contact', { contactInfo: contact });
  }
}
