import { Component, inject, resource, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { pathSegment } from '@app/core/navigation/path-segment';
import { PaymentsService } from '@app/documents/payments.service';
import type { PaymentCatalogueItem } from '@app/documents/payments.types';
import { IconListItemComponent } from '@app/shared/components/icon-list-item/icon-list-item.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { NothingHereComponent } from '@app/shared/components/nothing-here/nothing-here.component';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { MobilePaymentService } from '../mobile-payment.service';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    [address: `payment/terminal/${string}`]: PaymentsTerminalConfig;
  }
}

/** What a level of the catalogue is opened with. */
export interface PaymentsTerminalConfig {
  /** Its group; "all" for the top groups. */
  group: string;
  name: string;
  /** A text to search the names for. */
  search?: string;
  /** The operator of a mobile phone is chosen. */
  mobile?: boolean;
}

/** One level of the catalogue of providers, or what a search has found there. */
@Component({
  selector: 'page-payments-terminal',
  imports: [IconListItemComponent, LoadAgainComponent, LoaderComponent, NothingHereComponent, PageComponent],
  template: `
    <app-page
      backBtn
      pageSearch
      [title]="config().name"
      [customBackBtnFunction]="isOperatorList ? backToPhone : undefined"
      (searchConfirm)="search($event)"
    >
      @if (items.isLoading()) {
        <app-loader />
      } @else if (items.hasValue()) {
        @for (item of items.value(); track item.type + item.id) {
          <app-icon-list-item
            whole
            icon="balance-wallet"
            [image]="item.image"
            [title]="item.title"
            (click)="selectItem(item)"
          />
        } @empty {
          <app-nothing-here icon="search">Ничего не найдено</app-nothing-here>
        }
      } @else {
        <app-load-again (again)="items.reload()" />
      }
    </app-page>
  `,
})
export class PaymentsTerminalPage extends BasePage {
  readonly #mobile = inject(MobilePaymentService);
  readonly #navigation = inject(NavigationService);
  readonly #payments = inject(PaymentsService);

  readonly config = signal(this.#navigation.state<'payment/terminal/all'>() ?? { group: 'all', name: 'Услуги' });
  protected readonly items = resource({ params: this.config, loader: ({ params: config }) => this.#ask(config) });
  /** In the list of mobile operators, a step back from the top level leads to the top-up form. */
  protected readonly isOperatorList = isOperatorList(this.config(), this.#mobile.group?.link);

  search(text: string): void {
    if (!text.trim()) return;
    const { group, mobile, search } = this.config();
    const config: PaymentsTerminalConfig = { group, name: `Поиск: ${text}`, search: text, mobile };
    if (search === undefined) {
      void this.#navigation.forward(`terminal/${pathSegment(text)}`, config);
    } else {
      this.config.set(config);
    }
  }

  selectItem(item: PaymentCatalogueItem): void {
    const { id, title, type, image, serviceObject } = item;
    const { mobile } = this.config();
    if (type === 'group') {
      // Without an id it would open the whole catalogue once more.
      if (!id) return;
      void this.#navigation.forward(`terminal/${pathSegment(id)}`, { group: id, name: title, mobile });
    } else if (mobile) {
      const mobileItem = { ...item, serviceObject: { ...serviceObject, image } };
      void this.#navigation.forward('mobile/terminal', { name: title, mobileItem });
    } else {
      void this.#navigation.forward('service', { service: id, name: title });
    }
  }

  readonly backToPhone = (): void => void this.#navigation.forward('mobile/backTerminal');

  #ask({ group, search }: PaymentsTerminalConfig): Promise<PaymentCatalogueItem[]> {
    const scope = group === 'all' ? undefined : group;
    if (search) return this.#payments.searchPayments(search, scope);
    return scope ? this.#payments.getGroupById(scope) : this.#payments.getAllGroups();
  }
}

const isOperatorList = ({ mobile, group, search }: PaymentsTerminalConfig, operators?: string): boolean =>
  !!mobile && group === operators && search === undefined;
