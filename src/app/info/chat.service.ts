import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, type Observable, merge, of, startWith, switchMap, take } from 'rxjs';
import { ApiService } from '@app/core/api/api.service';
import { FreshCache } from '@app/core/customer/customer-cache';
import { CustomerSession } from '@app/core/customer/customer-session';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { addScript } from '@app/core/utils/add-script';
import { AttachmentService } from '@app/core/utils/attachment.service';
import type { ChatHandle, ChatSettings, ChatWidget } from './chat.types';

/** The chat with the bank: an outside service whose widget is loaded when the bank has one. */
@Injectable({ providedIn: 'root' })
export class ChatService {
  readonly #api = inject(ApiService);
  readonly #serverSettings = inject(ServerSettingsService);
  readonly #session = inject(CustomerSession);
  readonly #attachments = inject(AttachmentService);

  /** The credentials for the chat may end with the customer's session at the bank: each sign-in needs new ones. */
  readonly #settings = new FreshCache<ChatSettings>();
  /** The widget that counts unread messages. */
  readonly #counting = new FreshCache<ChatHandle | null>();
  readonly #outdated$ = merge(this.#session.ended$, this.#session.resumed$);
  readonly #unread$ = new BehaviorSubject(0);

  /** Added to the page once, unless it fails. */
  #script?: Promise<void>;
  /** Those that belong to a widget already: a second one may bring a container of the same id. */
  readonly #containers = new WeakSet<Element>();

  constructor() {
    this.#outdated$.subscribe(() => this.#unread$.next(0));
  }

  /**
   * The chat, or null when there is none now: the next call asks again. With `renew` it is a new widget, which the
   * caller has to destroy; without, the one that counts unread messages.
   */
  async getChat(renew = false): Promise<ChatHandle | null> {
    try {
      return await (renew
        ? this.#session.own(this.#createChat(false))
        : this.#counting.get('', () => this.#createChat(true)));
    } catch {
      return null;
    }
  }

  /** Unread messages; null without a chat. What is known comes at once, so that no tab bar begins without it. */
  getUnread(): Observable<number | null> {
    // Where the PIN is asked for in a window, the tab bars below it stay.
    return this.#session.resumed$.pipe(
      startWith(undefined),
      switchMap(() => {
        const known = this.#counting.peek('');
        return known === undefined ? this.getChat() : of(known);
      }),
      switchMap((handle) => (handle ? this.#unread$ : of(null))),
    );
  }

  /** A file of the chat. The bank's own authorization stays out of it. */
  async getChatFile(url: string, fileName: string, left?: AbortSignal): Promise<void> {
    const answer = await fetch(url, { signal: left });
    if (!answer.ok) throw new Error(`The file did not come: ${answer.status}`);
    const data = await answer.blob();
    await this.#attachments.extractAttachment(data, fileName, data.type);
  }

  async #createChat(counts: boolean): Promise<ChatHandle | null> {
    let chat: ChatWidget | null = null;
    const outdated = this.#outdated$.pipe(take(1)).subscribe(() => chat?.destroy());
    const { enabled, channel, token } = await this.#settings.get('', () => this.#requestChatSettings());
    if (!enabled || outdated.closed) return null;
    chat = new window.IQChannelsWidget!({
      channel,
      credentials: token,
      width: 280,
      padBody: false,
      iconOptions: { show: false },
      DOMIdentifier: 'ion-nav',
      mode: 'mobile',
    });
    if (counts) chat.on('unread', (count) => outdated.closed || this.#unread$.next(count));
    // The widget puts its container into the page by itself.
    await new Promise((resolve) => setTimeout(resolve, 1));
    if (!counts) outdated.unsubscribe();
    return { chat, el: this.#newContainer() };
  }

  /** The container that has just come, or the one that all widgets share. */
  #newContainer(): HTMLElement | null {
    const all = [...document.querySelectorAll<HTMLElement>('#iqchannels-widget-container')];
    const el = all.find((one) => !this.#containers.has(one)) ?? all.at(-1) ?? null;
    if (el) this.#containers.add(el);
    return el;
  }

  /** Fails when a setting is missing, so that only complete settings, or "chat off", are cached. */
  async #requestChatSettings(): Promise<ChatSettings> {
    const values = await this.#serverSettings.getSettingsValues('SERVICES/EXTERNAL', [
      'IQCHANNELS/ENABLED',
      'IQCHANNELS/URL',
    ]);
    const enabled = this.#serverSettings.checkIfSettingIsEnabledOrNot(values['IQCHANNELS/ENABLED']);
    if (!enabled) return { enabled };
    const property = await this.#api.get<Omit<ChatSettings, 'enabled' | 'src'>>('rest/personal/chat/property');
    const src = createChatSrc(String(values['IQCHANNELS/URL'] ?? ''));
    this.#script ??= addScript(src, () => !!window.IQChannelsWidget).catch((error: unknown) => {
      this.#script = undefined;
      throw error;
    });
    await this.#script;
    return { ...property, src, enabled };
  }
}

const createChatSrc = (host: string): string => `${host.replace(/\/+$/, '')}/widget/widget.min.js`;
