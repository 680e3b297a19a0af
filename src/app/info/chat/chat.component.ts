import {
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  output,
  signal,
  ViewEncapsulation,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ActionSheetController } from '@app/core/navigation/overlay-controllers';
import { steadyEffect } from '@app/core/navigation/steady-effect';
import { PushNotificationsService } from '@app/core/push/push-notifications.service';
import { appState } from '@app/platform/app-state';
import { clipboard } from '@app/platform/clipboard';
import { keyboard } from '@app/platform/keyboard';
import { isIos } from '@app/platform/native';
import { push } from '@app/platform/push';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ModalsService } from '@app/core/alerts/modals.service';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { ChatService } from '../chat.service';
import type { ChatHandle, ChatMessage } from '../chat.types';
import { ChatRatingComponent } from './chat-rating.component';
import { moveWithPage } from './move-with-page';

const chatSetupMs = 500;

/**
 * The outside chat, laid over the page between its header and the tab bar. The chat is made anew for each visit. Its
 * container belongs to the outside script, so its place stands in rules for the whole document. What hides it on
 * every other page is in the global styles.
 */
@Component({
  selector: 'app-chat',
  imports: [LoaderComponent],
  encapsulation: ViewEncapsulation.None,
  template: `
    @if (unavailable()) {
      <p>Переписка с банком в данный момент недоступна</p>
    } @else if (loading()) {
      <app-loader />
    }
  `,
  styles: `
    app-chat {
      display: grid;
      place-items: center;
      height: 100%;
      padding: 0 32px;
      font: var(--app-type-headline);
      text-align: center;
      text-wrap: balance;
    }
    #iqchannels-widget-container.show {
      position: absolute;
      /* the round button of the tab bar stands out above it, and an eighth of the phone's own bar more */
      inset: var(--app-top) 0 calc(var(--app-bar) + 14px + 1.125 * var(--navi-bar-height, 0px));
      z-index: 200;
      display: block;
    }
    /* with the keyboard open the tab bar is hidden */
    .keyboard-open #iqchannels-widget-container.show {
      bottom: var(--navi-bar-height, 0px);
    }
  `,
})
export class ChatComponent {
  readonly #actionSheets = inject(ActionSheetController);
  readonly #alerts = inject(AlertsService);
  readonly #chats = inject(ChatService);
  readonly #modals = inject(ModalsService);
  readonly #navigation = inject(NavigationService);
  readonly #push = inject(PushNotificationsService);

  /** Stands in the customer's message when the chat opens. */
  readonly refText = input<string>();
  /** The customer closed the chat by the widget's own button. */
  readonly closed = output<void>();

  protected readonly loading = signal(true);
  protected readonly unavailable = signal(false);

  /** A link may open another page over this one, and the container belongs to neither. */
  readonly #inFront = computed(() => this.#navigation.current() === 'chat');
  readonly #left = new AbortController();
  readonly #opening = new Set<string>();
  /** The chat service has asked for a rating, and the customer hasn't seen the question yet. */
  readonly #ratingIsWanted = signal(false);
  #handle?: ChatHandle;
  /** Also while the page is still on its way in or out. */
  #inView = true;
  #paused = false;

  constructor() {
    moveWithPage(
      inject<ElementRef<Element>>(ElementRef).nativeElement,
      () => this.#handle?.el,
      (inView) => {
        this.#inView = inView;
        this.#show();
      },
    );
    steadyEffect(() => {
      if (!this.#inFront() || !this.#ratingIsWanted()) return;
      this.#ratingIsWanted.set(false);
      void this.#openRatingModal();
    });
    inject(DestroyRef).onDestroy(() => this.#leave());
    appState.pause$.pipe(takeUntilDestroyed()).subscribe(() => (this.#paused = true));
    appState.resume$.pipe(takeUntilDestroyed()).subscribe(() => (this.#paused = false));
    fromEvent(document, 'touchstart', { passive: true })
      .pipe(takeUntilDestroyed())
      .subscribe(({ target }) => {
        // A touch outside the chat hides the keyboard; one inside sets the caret.
        if (this.#inFront() && !this.#handle?.el?.contains(target as Node)) void keyboard.hide();
      });
    void this.#open();
  }

  async #open(): Promise<void> {
    const handle = await this.#chats.getChat(true);
    if (!handle) {
      this.unavailable.set(true);
      return;
    }
    if (this.#left.signal.aborted) {
      handle.chat.destroy();
      return;
    }
    this.#handle = handle;
    await new Promise((resolve) => setTimeout(resolve, chatSetupMs));
    if (!this.#left.signal.aborted) this.#initChat(handle);
  }

  #show(): void {
    this.#handle?.el?.classList.toggle('show', this.#inView && !this.loading());
  }

  #initChat({ chat }: ChatHandle): void {
    this.loading.set(false);
    this.#show();
    chat.open();
    chat.appendText(this.refText());
    chat.on('close', () => {
      if (!this.#left.signal.aborted) this.closed.emit();
    });
    chat.on('longtap', (message) => void this.#openChatMessageMenu(message));
    chat.on('rating', () => this.#ratingIsWanted.set(true));
    chat.on('file-clicked', (address) => void this.#openFile(address));
    const token = this.#push.getDeviceToken();
    if (token) chat[isIos() ? 'setIPhonePushToken' : 'setAndroidPushToken'](token);
    if (this.#push.messageSubscription) return;
    this.#push.messageSubscription = true;
    chat.on('message', (message) => this.#createNotification(message));
  }

  async #openChatMessageMenu(message: ChatMessage): Promise<void> {
    const sheet = await this.#actionSheets.create({
      backdropDismiss: false,
      buttons: [
        { text: 'Копировать', handler: () => void this.#copy(message) },
        { text: 'Ответить', handler: () => this.#handle?.chat.replyMessage(message) },
        { text: 'Отмена', role: 'cancel' },
      ],
    });
    await this.#blocked(async () => {
      await sheet.present();
      await sheet.onDidDismiss();
    });
  }

  async #openRatingModal(): Promise<void> {
    const rating = await this.#blocked(() => this.#modals.showModal<number>(ChatRatingComponent));
    this.#handle?.chat.sendRatingData(rating ?? 0);
  }

  /** While a window of the app lies over the chat, the chat takes no touches. */
  async #blocked<T>(open: () => Promise<T>): Promise<T> {
    const style = this.#handle?.el?.style;
    style?.setProperty('pointer-events', 'none');
    try {
      return await open();
    } finally {
      style?.removeProperty('pointer-events');
    }
  }

  async #copy({ Text = '' }: ChatMessage): Promise<void> {
    await clipboard.write(Text).catch((error: unknown) => console.debug('Nothing was copied', error));
  }

  /** Without the loader: he goes on writing while the file is on its way. */
  async #openFile(address: string): Promise<void> {
    const [, name] = /\/get\/([^?]*)/.exec(address) ?? [];
    if (name === undefined || this.#opening.has(address)) return;
    this.#opening.add(address);
    const { signal } = this.#left;
    try {
      await this.#chats.getChatFile(address, decoded(name), signal);
    } catch (error) {
      if (signal.aborted || !this.#inFront()) return;
      await this.#blocked(async () => {
        await this.#alerts.showFailure(error);
        await this.#alerts.closed();
      });
    } finally {
      this.#opening.delete(address);
    }
  }

  #createNotification({ Text }: ChatMessage): void {
    if (isIos() || !this.#paused) return;
    push.createNotification(Text || 'Получено новое сообщение в чате!').catch((error: unknown) => {
      console.debug('No notification was shown', error);
    });
  }

  #leave(): void {
    this.#left.abort();
    this.#handle?.el?.classList.remove('show');
    this.#handle?.chat.destroy();
    this.#handle = undefined;
  }
}

function decoded(name: string): string {
  try {
    return decodeURIComponent(name);
  } catch {
    return name;
  }
}
