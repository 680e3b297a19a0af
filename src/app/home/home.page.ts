import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { ViewDidEnter, ViewWillEnter, ViewWillLeave } from '@ionic/angular/common';
import { isSilent } from '@app/core/api/silent-errors';
import { CmsService, type CmsCollections } from '@app/core/content/cms.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { TabState } from '@app/core/navigation/page-states';
import { overlayIsOpen } from '@app/core/navigation/overlays';
import { PushNotificationsService } from '@app/core/push/push-notifications.service';
import { TemplatesService } from '@app/documents/templates.service';
import { RequestForCashLoanService } from '@app/new-products/request-for-cash-loan.service';
import { P2pService } from '@app/documents/p2p.service';
import { appState } from '@app/platform/app-state';
import { onBackButton } from '@app/platform/back-button';
import { ProductsService } from '@app/accounts/products.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { TabBarConfig } from '@app/shared/components/tab-bar/tab-bar.types';
import { HomeTurn } from './home-turn.service';
import { HomeButtonComponent } from './products-list/home-button.component';
import { NewProductBtnComponent } from './products-list/new-product-btn.component';
import { ProductsListComponent } from './products-list/products-list.component';
import { TemplatesSliderComponent } from './templates-slider/templates-slider.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    home: TabState | undefined;
  }
}

/** While an order is in doubt, home loads the balances once more. */
const balancesReloadMs = 5000;

/** Above the page frame's handler, which would step back. */
const backPriority = 11;

/** The first page after the sign-in: favourite payments, products, the ways to references and new products. */
@Component({
  selector: 'page-home',
  imports: [
    HomeButtonComponent,
    NewProductBtnComponent,
    PageComponent,
    ProductsListComponent,
    TemplatesSliderComponent,
  ],
  template: `
    <app-page
      title="Главная"
      favouritesBtn
      defaultPadding
      refresher
      [customBackground]="heightCustomBackground()"
      [tabBar]="tabBarConfig"
      (refresh)="onRefresh($event)"
    >
      <app-templates-slider #strip [hidden]="hideTemplate()" (noTemplates)="setHideTemplate()" />
      <div class="cards">
        <app-products-list [rfclDocument]="rfclDocument()" (again)="loadMissing()" />
        @if (references(); as entries) {
          @if (entries.length) {
            <app-home-button title="Справки" (tapped)="navigateToReferencePage(entries)" />
          }
        } @else {
          <div class="to-come"></div>
        }
        <app-new-product-btn />
      </div>
    </app-page>
  `,
  styles: `
    .cards {
      display: grid;
      gap: 16px;
    }
    /* nothing moves under the finger when the first list comes */
    app-products-list.empty ~ * {
      visibility: hidden;
    }
    /* keeps the place of the references, so that what stands below does not move */
    .to-come {
      min-height: 52px;
      border-radius: var(--app-radius-m);
      background: var(--app-paper);
      box-shadow: var(--app-shadow-card);
    }
  `,
  styleUrl: './band.css',
})
export class HomePage extends BasePage implements ViewWillEnter, ViewDidEnter, ViewWillLeave {
  readonly #alerts = inject(AlertsService);
  readonly #cardToCard = inject(P2pService);
  readonly #content = inject(CmsService);
  readonly #loans = inject(RequestForCashLoanService);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);
  readonly #push = inject(PushNotificationsService);
  readonly #templates = inject(TemplatesService);
  readonly #turn = inject(HomeTurn);
  readonly #inView = this.#navigation.watchView();

  protected readonly tabBarConfig: TabBarConfig = { active: 'home', tabBar: 'main' };
  protected readonly hideTemplate = signal(false);
  /** Without a value until the content service has answered. */
  protected readonly references = signal<readonly CmsCollections['References'][] | undefined>(undefined);
  /** The loan that waits for a signature. Taken from memory at first, unless an order since may have signed it. */
  protected readonly rfclDocument = signal(this.#products.cleanCache ? undefined : this.#loans.lastRfclDocument);
  protected readonly list = viewChild.required(ProductsListComponent);
  protected readonly strip = viewChild.required(TemplatesSliderComponent);
  protected readonly newProduct = viewChild.required(NewProductBtnComponent);
  /** The cards hang over the lower edge of the green band. */
  protected readonly heightCustomBackground = computed(() => (this.hideTemplate() ? 23 : 151));

  #askedAboutPushes = false;
  /** The visit under way: what was asked for in an earlier one opens nothing any more. */
  #visit?: object;
  #stopBackKey?: () => void;

  constructor() {
    super();
    void this.#cardToCard.ping().catch(() => undefined);
    void this.#loadReferences();
    appState.resume$.pipe(takeUntilDestroyed()).subscribe(() => {
      if (this.#balancesAreOld()) void this.#loadProducts();
    });
  }

  ionViewWillEnter(): void {
    this.#products.forgetSelectedProduct();
    if (this.strip().empty()) this.hideTemplate.set(true);
    void this.#loadProducts();
  }

  ionViewDidEnter(): void {
    // This event comes late when the app was locked while the page slid in.
    if (!this.#inView()) return;
    this.#stopBackKey?.();
    this.#stopBackKey = onBackButton(backPriority, (next) => (this.#inView() ? this.#askToExit() : next()));
    void this.#welcome();
  }

  ionViewWillLeave(): void {
    this.list().keepHeight();
    this.#stopBackKey?.();
    this.#visit = undefined;
    this.#turn.free$.next(false);
  }

  async #loadProducts(): Promise<void> {
    await this.list().load();
    await new Promise((resolve) => setTimeout(resolve, balancesReloadMs));
    if (this.#balancesAreOld()) await this.#products.getProducts(true).catch(() => undefined);
  }

  /** Whether he sees old ones: when the lock falls, home is still there for a moment. */
  #balancesAreOld(): boolean {
    return this.#products.cleanCache && this.#inView() && !this.#navigation.locked();
  }

  /** Shows what opens by itself, one after another: the next comes when the customer is back at home. */
  async #welcome(): Promise<void> {
    const visit = (this.#visit = {});
    if (!this.#askedAboutPushes) {
      this.#askedAboutPushes = true;
      await this.#push.checkFirstLogin();
    }
    if (this.#isOver(visit)) return;
    const opened = await this.updateRfclNotification();
    if (!opened && !this.#isOver(visit)) this.#turn.free$.next(true);
  }

  /** He has left home since, or the lock falls, and home is only there for a moment more. */
  #isOver(visit: object | undefined): boolean {
    return visit !== this.#visit || this.#navigation.locked();
  }

  /** Whether the notice has been opened over home. The customer need not wait for the answer. */
  async updateRfclNotification(): Promise<boolean> {
    const visit = this.#visit;
    let opened = false;
    try {
      const document = await this.#loans.getRfclDocument();
      const free = !this.#isOver(visit) && !overlayIsOpen() && !this.#navigation.isChanging();
      if (document?.id && !this.#loans.notificationIsOpened && free) {
        this.#loans.updateNotificationState(true);
        opened = await this.#navigation.forward('rfcl/notification');
      }
      // The banner is added while the notice covers home, so that the list isn't seen to move.
      this.rfclDocument.set(document);
    } catch {
      if (visit === this.#visit) this.#loans.updateNotificationState(false);
    }
    return opened;
  }

  /**
   * Hides the empty strip of favourites, but not while home is in view: nothing may move under the customer's finger.
   */
  protected setHideTemplate(): void {
    if (!this.#visit) this.hideTemplate.set(true);
  }

  /** After a start without a network more than the products may be missing. */
  protected loadMissing(): void {
    if (!this.#cardToCard.serviceAvailable()) void this.#cardToCard.ping().catch(() => undefined);
    // The content service's failures look like an empty collection, which would be kept.
    if (!this.references()?.length) void this.#loadReferences(true);
    this.newProduct().load();
  }

  protected async onRefresh(event: CustomEvent): Promise<void> {
    this.loadMissing();
    const balances = this.#products.getProducts(true).catch((error: unknown) => {
      // The old ones stay in view, and must not pass for new.
      if (this.#inView() && !isSilent(error))
        void this.#loader.showToast('Не удалось обновить остатки', 3000, 'warning', 'Закрыть');
      throw error;
    });
    try {
      await Promise.all([balances, this.#templates.refreshTemplates()]);
    } catch {
      // The lists keep what they show.
    } finally {
      void (event.target as HTMLIonRefresherElement).complete();
    }
  }

  protected navigateToReferencePage(references: readonly CmsCollections['References'][]): void {
    void this.#navigation.forward('other/references', { references });
  }

  async #loadReferences(anew = false): Promise<void> {
    const entries = await this.#content.getCollectionFromCache('References', anew).catch(() => []);
    this.references.set(entries.toSorted((one, other) => Number(one.index) - Number(other.index)));
  }

  #askToExit(): void {
    if (overlayIsOpen()) return;
    void this.#alerts.showAlert({
      header: 'Выход',
      message: 'Вы действительно хотите выйти из приложения?',
      backdropDismiss: true,
      buttons: [
        { text: 'Отмена', role: 'cancel' },
        { text: 'Подтвердить', cssClass: 'agree-alert-button', handler: () => void appState.exit() },
      ],
    });
  }
}
