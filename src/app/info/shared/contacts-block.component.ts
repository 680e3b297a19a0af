import { Component, computed, inject, signal } from '@angular/core';
import { UserDataService } from '@app/core/customer/user-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { ShortContentBlockComponent } from '@app/shared/components/short-content-block/short-content-block.component';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import type { BankContact } from '../contacts/bank-contact.types';
import { CallLinkComponent } from './call-link.component';
import { phoneLink } from './phone-link';

/** The bank's first number, ready to be called. */
@Component({
  selector: 'app-contacts-block',
  imports: [CallLinkComponent, ShortContentBlockComponent],
  template: `
    <app-short-content-block
      title="Контакты"
      [hideContent]="!phoneNumber()"
      [late]="!contactsList()"
      (clickHeader)="goContacstList()"
    >
      @if (contact(); as first) {
        <div class="first">
          <span
            >{{ first.capt }}<b>{{ first.phone }}</b></span
          >
          <app-call-link icon="phone-call" label="Позвонить" [href]="phoneNumber()" />
        </div>
      }
    </app-short-content-block>
  `,
  styles: `
    app-short-content-block {
      --usual-height: calc(46px + 68 * var(--app-letter-px));
    }
    .first {
      display: flex;
      gap: 12px;
      align-items: center;
      justify-content: space-between;
      padding: 0 16px 16px;
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    b {
      display: block;
      color: var(--app-ink);
      font: var(--app-type-sum);
    }
  `,
})
export class ContactsBlockComponent {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #userData = inject(UserDataService);

  protected readonly contactsList = signal<readonly BankContact[] | undefined>(undefined);
  protected readonly contact = computed(() => this.contactsList()?.at(0));
  protected readonly phoneNumber = computed(() => {
    const phone = this.contact()?.phone;
    return phone ? phoneLink(phone) : '';
  });

  constructor() {
    void this.#load().catch(() => undefined);
  }

  protected async goContacstList(): Promise<void> {
    try {
      const contactsList = this.contactsList() ?? (await this.#here(this.#loader.during(this.#load())));
      await this.#navigation.forward('other/contacts', { contactsList });
    } catch (error) {
      await this.#alerts.showFailure(error);
    }
  }

  async #load(): Promise<readonly BankContact[]> {
    const contacts = await this.#userData.getServiceData<BankContact>('contacts', true);
    this.contactsList.set(contacts);
    return contacts;
  }
}
