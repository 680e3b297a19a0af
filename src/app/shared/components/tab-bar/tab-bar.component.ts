import { Component, DestroyRef, type OnInit, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { type AnimationBuilder, createAnimation } from '@ionic/core/components';
import { EMPTY, type Observable, filter, startWith, switchMap } from 'rxjs';
import { CustomerSession } from '@app/core/customer/customer-session';
import { SelectedProduct } from '@app/core/customer/selected-product';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PushNotificationsService } from '@app/core/push/push-notifications.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { InvoicesService } from '@app/gis/invoices.service';
import { ChatService } from '@app/info/chat.service';
import { CorrespondenceService } from '@app/info/correspondence.service';
import { SvgIconComponent } from '../svg-icon/svg-icon.component';
import type { TabBarButton } from './tab-bar.types';

/** Each page has a bar of its own: the new page comes in over the old one, so that the bar seems to stand still. */
const fadeIn: AnimationBuilder = (_, { enteringEl }: { enteringEl: HTMLElement }) =>
  createAnimation()
    .addElement(enteringEl)
    .beforeRemoveClass('ion-page-invisible')
    .duration(150)
    .fromTo('opacity', 0, 1);

/** Switches between the main areas. Only the page frame places it. */
@Component({
  selector: 'app-tab-bar',
  imports: [SvgIconComponent],
  templateUrl: './tab-bar.component.html',
  styleUrl: './tab-bar.component.css',
  host: { 'data-mark': 'toast-above', class: 'tab-bar', role: 'navigation', 'aria-label': 'Разделы' },
})
export class TabBarComponent implements OnInit {
  readonly #chat = inject(ChatService);
  readonly #correspondence = inject(CorrespondenceService);
  readonly #destroyRef = inject(DestroyRef);
  readonly #invoices = inject(InvoicesService);
  readonly #navigation = inject(NavigationService);
  readonly #pushes = inject(PushNotificationsService);
  readonly #selected = inject(SelectedProduct);
  readonly #session = inject(CustomerSession);
  readonly #settings = inject(ServerSettingsService);

  readonly buttons = input.required<readonly TabBarButton[]>();
  /** Link of the current tab. */
  readonly active = input.required<string>();

  /** A count is undefined until it has loaded. */
  protected readonly invoices = signal(this.#invoices.invoices$.value?.length);
  protected readonly correspondence = signal<number | undefined>(undefined);
  protected readonly chatUnread = signal<number | undefined>(undefined);
  protected readonly pushUnread = signal<number | undefined>(undefined);

  protected readonly tabs = computed(() =>
    this.buttons().map((button) => ({
      ...button,
      current: button.link === this.active(),
      badge: this.#badge(button),
    })),
  );

  constructor() {
    // One takes the place of the other when the bank tells late, or anew, whether it has a chat.
    const has = (page: TabBarButton['link']): Observable<boolean> =>
      toObservable(computed(() => this.buttons().some(({ link }) => link === page)));
    const unread = has('chat').pipe(switchMap((isThere) => (isThere ? this.#chat.getUnread() : EMPTY)));
    this.#follow(unread, (count) => this.chatUnread.set(count ?? 0));
    this.#follow(this.#correspondence.unread$, (answer) => this.correspondence.set(answer?.count));
    this.#follow(has('other/correspondence-list').pipe(filter(Boolean)), () => this.#correspondence.searchUnread());
  }

  ngOnInit(): void {
    const links = this.buttons().map(({ link }) => link);
    if (this.buttons().some(({ highlight }) => highlight)) void this.#countInvoices();
    if (links.includes('other')) {
      this.#follow(this.#pushes.getUnreadCount(), (count) => this.pushUnread.set((count ?? 0) > 0 ? 1 : 0));
    }
  }

  protected setPage({ link }: TabBarButton): void {
    if (!link || link === this.active()) return;
    this.#selected.id = undefined;
    void this.goPage(link);
  }

  async goPage(link: TabBarButton['link']): Promise<void> {
    if (link === 'login') {
      // The login page's guard sends a customer who has a PIN on to the PIN page.
      await this.#navigation.root('login', undefined, { animated: true });
    } else if (link === 'other/map') {
      await this.#navigation.forward(link);
    } else {
      await this.#navigation.root(link, { mode: 'main' }, { animated: true, animation: fadeIn });
    }
  }

  async #countInvoices(): Promise<void> {
    const setting = await this.#settings.getSettingValue('SERVICES/FL', 'PAY/INVOICE').catch(() => undefined);
    const value = setting?.['PAY/INVOICE'];
    // The text "1" does not count here.
    if (value === 1 || value === true || value === 'true') {
      this.#follow(this.#invoices.invoices$, (list) => this.invoices.set(list?.length));
      // A sign-in forgets them. Where the PIN is asked for in a window, the bar below it stays.
      this.#follow(this.#session.resumed$.pipe(startWith(undefined)), () => this.#invoices.searchInvoices());
    } else {
      this.invoices.set(undefined);
      if (setting) this.#invoices.setInvoices();
    }
  }

  #follow<T>(source: Observable<T>, take: (value: T) => void): void {
    source.pipe(takeUntilDestroyed(this.#destroyRef)).subscribe(take);
  }

  /** The text of a button's badge. An empty one stands for an unknown number, shown as a pulsing dot. */
  #badge({ link, highlight }: TabBarButton): string | undefined {
    if (highlight) return this.invoices() === undefined ? undefined : counted(this.invoices());
    if (link === 'other/correspondence-list') return counted(this.correspondence());
    if (link === 'chat') return counted(this.chatUnread());
    return link === 'other' ? counted(this.pushUnread() ?? 0) : undefined;
  }
}

function counted(count: number | undefined): string | undefined {
  if (count === undefined) return '';
  if (count <= 0) return undefined;
  return count > 9 ? '9+' : String(count);
}
