import {
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { NgTemplateOutlet } from '@angular/common';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { Platform } from '@ionic/angular/common';
import { fromEvent } from 'rxjs';
import { Outcomes } from '@app/core/navigation/interruptions';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { overlayIsOpen } from '@app/core/navigation/overlays';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { keyboard } from '@app/platform/keyboard';
import { ModalsService } from '@app/core/alerts/modals.service';
import { HeaderComponent } from '../header/header.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { SearchFieldComponent } from '../search-field/search-field.component';
import { TabBarComponent } from '../tab-bar/tab-bar.component';
import { TabBarButtons, type TabBarButton, type TabBarConfig } from '../tab-bar/tab-bar.types';
import { defaultOn, presence } from './inputs';
import type { RefreshEvent } from './page.types';

/** Above the step back that Ionic offers, below its overlays. */
const backPriority = 10;

const chatSettingTimeoutMs = 1500;

/** Ionic doesn't tell that a page has come in when its own script for the movement could not be loaded. */
const enterTimeoutMs = 2000;

/** The frame every screen sits in: header, search bar, content, tab bar. */
@Component({
  selector: 'app-page',
  imports: [
    HeaderComponent,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    NgTemplateOutlet,
    SearchFieldComponent,
    TabBarComponent,
  ],
  templateUrl: './page.component.html',
  styleUrl: './page.component.css',
  host: {
    class: 'ion-page',
    '[attr.title]': 'null',
    '[class.without-header]': 'withoutHeader()',
    '[class.two-lines]': 'twoLines()',
    '[class.with-tab-bar]': 'tabBarMode() && !keyboardIsOpen()',
    '[class.default-padding]': 'defaultPadding()',
    '[class.with-sheet]': '!!sheet()',
    '[style.--sheet]': 'sheet()',
    '(window:keyboardWillShow)': 'onKeyboardShow($event)',
    '(window:keyboardWillHide)': 'onKeyboarHide($event)',
  },
})
export class PageComponent {
  readonly #navigation = inject(NavigationService);
  readonly #loader = inject(LoaderControlService);
  readonly #settings = inject(ServerSettingsService);
  readonly #outcomes = inject(Outcomes);
  readonly #inView = this.#navigation.watchView();

  readonly title = input<string>();
  readonly subtitle = input<string>();
  readonly backBtn = input(false, { transform: defaultOn });
  /** The page's own way back, whichever way the customer steps: header, phone's key, swipe, browser. */
  readonly customBackBtnFunction = input<() => unknown>();
  /** Takes the place of `customBackBtnFunction` for everything but the header's arrow. */
  readonly keyBackFunction = input<() => unknown>();
  readonly defaultPadding = input(false, { transform: defaultOn });
  readonly refresher = input(false, { transform: defaultOn });
  readonly noScroll = input(false, { transform: presence });
  readonly noZindex = input(false, { transform: presence });
  /** The content does not move with the scrolling area. */
  readonly fixed = input(false, { transform: Boolean });
  readonly overflowScrolling = input(false, { transform: Boolean });
  /** The white sheet begins 30 px below the header; only true and false change anything. */
  readonly showLessBg = input<unknown>();
  /** The white sheet begins at 130 px, on iOS at 145 px. */
  readonly showMediumBg = input(false, { transform: presence });
  /** The white sheet begins at 185 px. */
  readonly showBg = input(false, { transform: presence });
  /** The white sheet begins at 400 px. */
  readonly showMoreBg = input(false, { transform: presence });
  /** Height of a green band at the top of the content. */
  readonly customBackground = input<number>();
  readonly customBgZIndex = input<number>(-1);
  /** A green layer behind the page whose height `changeBgHeight` sets. */
  readonly customBackGroundDiv = input(false, { transform: Boolean });
  readonly headerBg = input(false, { transform: presence });
  readonly withoutHeader = input(false, { transform: presence });
  readonly pageSearch = input(false, { transform: presence });
  readonly filterBtn = input(false, { transform: presence });
  readonly selectAllBtn = input(false, { transform: presence });
  readonly iconBtns = input<readonly string[]>();
  readonly loadingIcon = input<string>();
  readonly favouritesBtn = input(false, { transform: presence });
  readonly tabBar = input<TabBarConfig | null>();
  /** The tab bar follows the keyboard a moment later. */
  readonly timeoutKeyboard = input(false, { transform: Boolean });

  readonly searchValue = output<string>();
  readonly searchConfirm = output<string>();
  readonly searchFocused = output<FocusEvent>();
  readonly filterClicked = output<void>();
  readonly selectBtnTapped = output<void>();
  readonly iconClicked = output<string>();
  /** The page ends the spinning with `event.target.complete()`, also after a failure. */
  readonly refresh = output<RefreshEvent>();

  readonly #lessBg = linkedSignal<unknown, boolean>({
    source: this.showLessBg,
    computation: (value, before) => (typeof value === 'boolean' ? value : value === '' || !!before?.value),
  });
  protected readonly sheet = computed(() => {
    if (this.#lessBg()) return '30px';
    if (this.showMediumBg()) return 'var(--medium)';
    if (this.showBg()) return '185px';
    return this.showMoreBg() ? '400px' : null;
  });

  protected readonly area = viewChild(IonContent);
  protected readonly twoLines = signal(false);
  /** The page has come in. */
  protected readonly hasEntered = signal(false);
  protected readonly keyboardIsOpen = signal(false);
  readonly #keyboardWasOpen = signal(false);
  protected readonly tabBarIsHidden = computed(() =>
    this.timeoutKeyboard() ? this.#keyboardWasOpen() : this.keyboardIsOpen(),
  );

  protected readonly tabBarMode = signal(false);
  protected readonly tabBarButtons = signal<readonly TabBarButton[]>([]);

  #modalIsOpen = false;
  #switchFailed = false;

  constructor() {
    effect(() => {
      const config = this.tabBar();
      untracked(() => void this.#setUpTabBar(config));
    });
    // Ionic's events of a page don't bubble.
    fromEvent(document, 'ionViewDidEnter', { capture: true })
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        this.hasEntered.set(true);
        this.#askAgainForSwitch();
      });
    setTimeout(() => this.hasEntered.set(true), enterTimeoutMs);
    inject(ModalsService)
      .modalOpen.pipe(takeUntilDestroyed())
      .subscribe((open) => (this.#modalIsOpen = open));
    this.#loader.iosSwipeBack$.pipe(takeUntilDestroyed()).subscribe(() => {
      if (this.#inView()) this.handleBack();
    });
    // Only the page in view takes the key, so that one press is one step.
    inject(Platform)
      .backButton.pipe(takeUntilDestroyed())
      .subscribe((press) => {
        if (this.#inView()) press.register(backPriority, () => this.handleBack());
      });
    this.#navigation.browserBack$.pipe(takeUntilDestroyed()).subscribe((goInstead) => {
      if (this.#inView() && (this.keyBackFunction() ?? this.customBackBtnFunction()))
        goInstead(() => this.handleBack());
    });
  }

  /** While a modal window is open. */
  get isModalOpen(): boolean {
    return this.#modalIsOpen;
  }

  /** The phone's back key, the swipe from the left edge, and the browser's button where the page has its own way. */
  handleBack(): void {
    if (this.isModalOpen || overlayIsOpen() || this.#navigation.staying() || this.#outcomes.isUnread()) return;
    if (this.backBtn()) this.#loader.enableLoader(false);
    this.#stepBack(this.keyBackFunction() ?? this.customBackBtnFunction());
  }

  /** The header's arrow. */
  goBack(): void {
    if (!this.#navigation.staying()) this.#stepBack(this.customBackBtnFunction());
  }

  #stepBack(own: (() => unknown) | undefined): void {
    if (own) own();
    else if (this.backBtn()) void this.#navigation.leave();
    else void this.#navigation.back('customer');
  }

  onKeyboardShow(_event: Event): void {
    const { activeElement } = document;
    // The keyboard came up though no field has the focus.
    if (!activeElement || activeElement.matches('html, body, .ion-page, h1, h2')) {
      void keyboard.hide();
    } else {
      this.#setKeyboard(true);
    }
  }

  onKeyboarHide(_event: Event): void {
    this.#setKeyboard(false);
  }

  /** What is found begins at the top, however far the page was scrolled. */
  protected search(text: string): void {
    void this.area()?.scrollToTop();
    this.searchValue.emit(text);
  }

  protected confirmSearch({ key, code, keyCode, target }: KeyboardEvent): void {
    const isEnter = key === 'Enter' || code === 'Enter' || keyCode === 13;
    if (isEnter) this.searchConfirm.emit((target as HTMLInputElement).value);
  }

  #setKeyboard(open: boolean): void {
    this.keyboardIsOpen.set(open);
    document.querySelector('ion-app')?.classList.toggle('keyboard-open', open);
    setTimeout(() => this.#keyboardWasOpen.set(open), 100);
  }

  async #setUpTabBar(config: TabBarConfig | null | undefined): Promise<void> {
    if (!config?.active || config.tabBar !== 'main') {
      this.tabBarButtons.set([]);
      this.tabBarMode.set(!!config?.active && !!config.tabBar);
      return;
    }
    const draw = (chat: boolean): void => {
      if (config !== this.tabBar()) return;
      this.tabBarButtons.set(TabBarButtons.filter(({ icon }) => icon !== (chat ? 'email' : 'chat')));
      this.tabBarMode.set(true);
    };
    const setting = ['SERVICES/EXTERNAL', 'IQCHANNELS/ENABLED'] as const;
    // The bank's chat setting only chooses between chat and letters: when it is late or fails, the bar shows what it has
    // shown before, at first letters.
    const before = this.#settings.wasEnabledSetting(...setting);
    const late = setTimeout(() => draw(!!before), before === undefined ? chatSettingTimeoutMs : 0);
    const chat = await this.#settings.isEnabledSetting(...setting).catch(() => undefined);
    clearTimeout(late);
    this.#switchFailed = chat === undefined;
    draw(chat ?? !!before);
  }

  /**
   * The frame outlives a visit to its page: a chat setting that failed to load is asked for again when the page
   * returns.
   */
  #askAgainForSwitch(): void {
    if (this.#switchFailed && this.#inView()) void this.#setUpTabBar(this.tabBar());
  }
}
