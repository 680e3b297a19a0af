import { Location } from '@angular/common';
import { Component, Injector, ViewEncapsulation, effect, inject, isDevMode, signal } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { distinctUntilChanged, filter, firstValueFrom, skip, startWith } from 'rxjs';
import { ApiErrorsService } from '@app/core/api/api-errors.service';
import { ApiUrlService } from '@app/core/api/api-url.service';
import { SslService } from '@app/core/api/ssl.service';
import { AppHelper } from '@app/core/app/app-helper.service';
import { AuthService } from '@app/core/auth/auth.service';
import { watchTaps } from '@app/core/navigation/deaf-place';
import { readHeadings } from '@app/core/navigation/headings';
import { watchKeys } from '@app/core/navigation/keys';
import { NavigationService, isSignIn } from '@app/core/navigation/navigation.service';
import { fetchOverlays } from '@app/core/navigation/overlay-controllers';
import {
  closeBelowToast,
  closeByEscape,
  hideCoveredWindows,
  keepWhileWorking,
  overlayIsOpen,
  showPagesAfterOverlays,
} from '@app/core/navigation/overlays';
import { SecureStorageService } from '@app/core/storage/secure-storage.service';
import { onBackButton } from '@app/platform/back-button';
import { deepLinks$ } from '@app/platform/deep-links';
import { device } from '@app/platform/device';
import { isAndroid, isIos } from '@app/platform/native';
import { network } from '@app/platform/network';
import { splashScreen } from '@app/platform/splash-screen';
import { statusBar } from '@app/platform/status-bar';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { OutdatedVersion } from './deprecated/outdated-version.service';
import { InactivityLock } from './inactivity-lock.service';
import { isNotched } from './layout-marks';
import { onSwipeBack } from './swipe-back';

/** Starts the app and stays for the whole run. */
@Component({
  selector: 'app-root',
  imports: [IonApp, IonRouterOutlet],
  template: `
    @if (version()) {
      <p class="version-badge">Version: {{ version() }}</p>
    }
    <ion-app [class.iphoneX]="iphoneX()" [class.android15]="android15()">
      <ion-router-outlet id="ion-nav" />
    </ion-app>
  `,
  styleUrl: './app.component.css',
  encapsulation: ViewEncapsulation.None,
  host: {
    '[class.blurred]': 'isModalOpen()',
    '(document:ionModalWillPresent)': 'isModalOpen.set(true)',
    '(document:ionModalWillDismiss)': 'isModalOpen.set(false)',
  },
})
export class AppComponent {
  readonly #appHelper = inject(AppHelper);
  readonly #auth = inject(AuthService);
  readonly #injector = inject(Injector);
  readonly #loader = inject(LoaderControlService);
  readonly #lock = inject(InactivityLock);
  readonly #storage = inject(SecureStorageService);
  readonly #urls = inject(ApiUrlService);
  readonly #version = inject(OutdatedVersion);

  /** Lets `phone.go` open pages that no screen links to. */
  readonly navigation = inject(NavigationService);

  /** For testers. */
  protected readonly version = signal('');
  protected readonly iphoneX = signal(false);
  protected readonly android15 = signal(false);
  protected readonly isModalOpen = signal(false);

  constructor() {
    // Every start begins at the login page, whose guard may redirect. In development a #fragment keeps the address.
    if (!isDevMode() || !location.hash) inject(Location).replaceState('/', location.search);

    deepLinks$.subscribe(async (link) => {
      const { IncomingLinks } = await import('./incoming-links.service');
      this.#injector.get(IncomingLinks).handleDeeplink(link);
    });
    void this.#markLayout();
    statusBar.show(getComputedStyle(document.documentElement).getPropertyValue('--ion-color-primary').trim());
    setTimeout(() => void splashScreen.hide(), 300);
    document.addEventListener('ionViewDidEnter', () => this.#bringTheRest(), { capture: true, once: true });
    this.#lock.setTimer();
    this.#networkChangeProcessing();
    showPagesAfterOverlays();
    hideCoveredWindows();
    closeByEscape();
    watchTaps();
    watchKeys();
    readHeadings(() => this.navigation.hasReturned());
    onBackButton(102, keepWhileWorking); // The step editors stand at 101.
    onBackButton(99, closeBelowToast); // At 100 Ionic closes what lies in front by itself.
    onBackButton(1, () => undefined); // Ionic's own step back would leave pages that must not be left.
    if (isIos()) onSwipeBack(() => this.#swipeBack());
    void inject(SslService).setSslPinning('pinned');
    void this.#storage.init();
    inject(ApiErrorsService).goToLoginPage.subscribe(() => {
      if (!this.#auth.checkUserLogon()) void this.navigation.root('login', undefined, { keep: true, force: true });
      // The bank has ended his session. Were he still signed in here, the PIN page would soon take no PIN.
      else if (!this.navigation.locked()) void this.#lock.reAuthenticate();
    });
    void this.#checkVersion();
  }

  async #checkVersion(): Promise<void> {
    await firstValueFrom(this.#storage.ready$.pipe(filter(Boolean)));
    const result = await this.#version.check();
    if (!this.#urls.prodMode) this.version.set(result?.currentVersion ?? '');
  }

  async #markLayout(): Promise<void> {
    if (isAndroid()) {
      statusBar.watch((isAbovePage) => {
        this.android15.set(isAbovePage);
        this.#auth.android15 = isAbovePage;
      });
    }
    this.iphoneX.set(isNotched((await device.info()).model));
  }

  /** Loads what the first page can do without, once that page is shown. */
  #bringTheRest(): void {
    void fetchOverlays();
    void import('@app/core/api/digest-signature');
    void import('./invisible-marks').then(({ leaveOutInvisibleMarks }) => leaveOutInvisibleMarks());
    void import('@app/platform/privacy-screen').then(({ privacyScreen }) => privacyScreen.enable());
    void this.#listenToPushes();
  }

  async #listenToPushes(): Promise<void> {
    const { PushNotificationsService } = await import('@app/core/push/push-notifications.service');
    const pushes = this.#injector.get(PushNotificationsService);
    void pushes.clearPushDb();
    this.#urls
      .getApiUrl()
      .pipe(filter(Boolean))
      .subscribe((address) => void pushes.changeServer(address).catch(() => undefined));
    pushes.onPushRead().subscribe((count) => pushes.setUnreadCount(count - 1));
    pushes.onPushDelivered().subscribe((count) => pushes.setUnreadCount(count + 1));
    void pushes.init();
  }

  #networkChangeProcessing(): void {
    effect(() => {
      const page = this.navigation.current();
      if (page) this.#appHelper.blockedNetworkDisconnectedAlert$.next(isSignIn(page));
    });
    network.changes$
      .pipe(startWith(true), distinctUntilChanged(), skip(1))
      .subscribe((online) =>
        online ? void this.#appHelper.showConnectedAlert() : void this.#appHelper.showDisconnectedAlert(),
      );
  }

  #swipeBack(): void {
    keepWhileWorking(() => this.#loader.iosSwipeBack$.next());
    if (!this.navigation.staying() && !overlayIsOpen()) this.#loader.enableLoader(false);
  }
}
