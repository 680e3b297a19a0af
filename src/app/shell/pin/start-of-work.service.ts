import { Injectable, inject } from '@angular/core';
import { filter, take } from 'rxjs';
import { ApiService } from '@app/core/api/api.service';
import { AuthService } from '@app/core/auth/auth.service';
import { CmsService } from '@app/core/content/cms.service';
import { CustomerSession } from '@app/core/customer/customer-session';
import { UserDataService } from '@app/core/customer/user-data.service';
import type { ClientInfo } from '@app/core/customer/user-data.types';
import { Interruptions } from '@app/core/navigation/interruptions';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { PageAddress, PageState } from '@app/core/navigation/page-states';
import { PushNotificationsService } from '@app/core/push/push-notifications.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { UnansweredOrders } from '@app/documents/shared/unanswered-orders';
import { TemplatesService } from '@app/documents/templates.service';
import { HomeTurn } from '@app/home/home-turn.service';
import { CorrespondenceService } from '@app/info/correspondence.service';
import type { UnreadMailInfo } from '@app/info/correspondence.types';
import { OperationsStore } from '@app/operations/operations-store.service';
import { ProductsService } from '@app/accounts/products.service';
import { network } from '@app/platform/network';
import { fetchTabs } from '../fetch-tabs';
import { LinkTargets } from '../link-targets.service';

/** What follows every sign-in by PIN: the customer's data are asked for anew, then the app opens where it is wanted. */
@Injectable({ providedIn: 'root' })
export class StartOfWork {
  readonly #api = inject(ApiService);
  readonly #auth = inject(AuthService);
  readonly #cms = inject(CmsService);
  readonly #home = inject(HomeTurn);
  readonly #interruptions = inject(Interruptions);
  readonly #letters = inject(CorrespondenceService);
  readonly #links = inject(LinkTargets);
  readonly #navigation = inject(NavigationService);
  readonly #operations = inject(OperationsStore);
  readonly #products = inject(ProductsService);
  readonly #push = inject(PushNotificationsService);
  readonly #session = inject(CustomerSession);
  readonly #settings = inject(ServerSettingsService);
  readonly #templates = inject(TemplatesService);
  readonly #unanswered = inject(UnansweredOrders);
  readonly #userData = inject(UserDataService);

  /** Asked for at the sign-in; gone once a letter that the customer must read has opened. */
  #unread?: Promise<UnreadMailInfo | undefined>;

  constructor() {
    const atRest = this.#home.free$.pipe(filter(Boolean));
    // The tabs are preloaded only now: home and what opens over it come first.
    atRest.pipe(take(1)).subscribe(() => void fetchTabs());
    atRest.subscribe(() => {
      // After a restart home doesn't know yet that an order is in doubt.
      inBackground(this.#operations.getSourceRef(), this.#unanswered.list(), this.#openRequiredLetter('home'));
    });
  }

  /** Fetches the first page while the customer is still typing. */
  prepare(): void {
    inBackground(
      import('@app/home/home.routes').then(async ({ homeRoutes }) => homeRoutes[0]?.loadComponent?.()),
      import('@app/shared/components/tab-bar/tab-bar.component'),
      // "₽" lies in a file of its own, and everything is laid out anew when that arrives.
      document.fonts.load(`1em ${getComputedStyle(document.body).fontFamily}`, '₽'),
    );
  }

  /**
   * Requests the customer's data while the first page opens. A page that lacks some asks again and shows the failure.
   */
  load(pin: string, client: ClientInfo): void {
    this.#auth.setPin(pin);
    // What is kept from before the lock may be old by now.
    this.#session.resumed$.next();
    this.#products.clearProducts();
    this.#unread = this.#letters.searchUnread$(true).catch(() => undefined);
    this.#operations.resetPfmSettings();
    this.#cms.resetCollectionCache();
    inBackground(
      this.#products.getProducts(true),
      this.#settings.getResource('SERVICES/FL', true),
      this.#settings.getResource('SERVICES/EXTERNAL', true),
      this.#operations.getPfmEnabled(),
      this.#templates.refreshTemplates(),
      this.#api.get('rest/personal/pin/auth'),
      this.#userData.setClientInfo(client),
      this.#userData.getUserPic(client.id, true),
    );
  }

  /** Opens what a link asked for before the sign-in, else home. */
  async open(): Promise<void> {
    let opened = '';
    const go = async (path: PageAddress, state?: PageState<PageAddress>): Promise<void> => {
      if (await this.#navigation.root(path, state, { animated: true })) opened = path;
    };
    const home = () => go('home');
    const target = this.#links.take();
    if (target) await this.#links.open(target, go, home);
    // A guard may refuse the page: a customer without products has no payments.
    if (!opened) await home();
    // By now the guide may lie over home.
    if (opened) await this.goOn(opened);
  }

  async goOn(page = this.#navigation.current()): Promise<void> {
    inBackground(this.#push.loadHistory());
    await this.#openRequiredLetter(page);
  }

  /**
   * A letter that the customer must read opens once after each sign-in: over his first page, or, when he has left that
   * too soon, as soon as he rests at home.
   */
  async #openRequiredLetter(page: string): Promise<void> {
    const unread = this.#unread;
    if (!(await unread)) return;
    const isDue = (): boolean => {
      const isHere = page === 'home' ? this.#home.free$.value : this.#navigation.current() === page;
      // He may have read it by himself since.
      const letters = this.#letters.unread$.value?.unreadMails;
      return isHere && this.#unread === unread && !!letters?.some(({ requiredReading }) => requiredReading);
    };
    let isOffline = false;
    const askNetwork = async (): Promise<unknown> => (isOffline = !(await network.isOnline()));
    if (!isDue() || !(await this.#interruptions.whenFree(askNetwork)) || isOffline || !isDue()) return;
    this.#unread = undefined;
    await this.#letters.openRequiredLetter();
  }
}

/** Failures change nothing: whoever needs the data asks again. */
function inBackground(...requests: Promise<unknown>[]): void {
  for (const request of requests) request.catch(() => undefined);
}
