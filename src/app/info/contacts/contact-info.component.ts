import { Component, computed, input } from '@angular/core';
import { CallLinkComponent } from '../shared/call-link.component';
import { phoneLink } from '../shared/phone-link';
import type { BankContact } from './bank-contact.types';

interface Row {
  readonly title: string;
  readonly key: keyof BankContact;
  readonly icon?: string;
  readonly link?: (value: string) => string;
}

const array: readonly Row[] = [
  { title: 'Название', key: 'capt' },
  { title: 'Описание', key: 'descr' },
  { title: 'Номер телефона', key: 'phone', icon: 'phone-call2', link: phoneLink },
  { title: 'E-mail', key: 'email', icon: 'email', link: (address) => `mailto:${address}` },
  { title: 'Skype', key: 'skype', icon: 'skype', link: (account) => `skype:${account}?call` },
];

/** What is known of one contact, and the buttons that reach it. */
@Component({
  selector: 'app-contact-info',
  imports: [CallLinkComponent],
  template: `
    @for (row of rows(); track row.key) {
      <div class="row" [class]="row.key">
        <span
          >{{ row.title }}<b>{{ row.value }}</b></span
        >
        @if (row.icon) {
          <app-call-link [icon]="row.icon" [label]="row.title" [href]="row.link!(row.value)" />
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: 20px;
      padding: 20px 16px 32px;
    }
    .row {
      display: flex;
      gap: 12px;
      align-items: center;
      justify-content: space-between;
      min-height: var(--app-target);
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    b {
      display: block;
      color: var(--app-ink);
      font: var(--app-type-body);
      overflow-wrap: anywhere;
    }
    .descr b {
      color: var(--app-ink-2);
    }
    .skype app-call-link {
      --icon-size: 20px;
    }
  `,
})
export class ContactInfoComponent {
  readonly contact = input.required<BankContact>();

  protected readonly rows = computed(() =>
    array.flatMap((row) => {
      const value = this.contact()[row.key];
      return value ? [{ ...row, value }] : [];
    }),
  );
}
