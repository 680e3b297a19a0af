import { Injectable, inject, signal } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { ApiService } from '@app/core/api/api.service';
import type { CreatedDocument } from '@app/core/confirm/confirm.types';
import { CustomerCache } from '@app/core/customer/customer-cache';
import { CustomerSession } from '@app/core/customer/customer-session';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { dayText, newestDay, revertFormatDateDMY } from '@app/core/utils/dates';
import { query } from '@app/core/utils/query';
import { AttachmentService } from '@app/core/utils/attachment.service';
import { getRecords, isTruthy } from '@app/core/utils/values';
import { DocumentService } from '@app/documents/document.service';
import type { DocumentFlow } from '@app/documents/shared/document-flow';
import type { FilesFailure } from '@app/documents/shared/send-files';
import type { MailDirection, MailMessage, NewMail, UnreadMailInfo } from './correspondence.types';

interface UnreadAnswer {
  count?: string | number;
  unreadMails?: UnreadEntry | UnreadEntry[];
}

interface UnreadEntry {
  id: string;
  requiredReading?: unknown;
}

type LetterAnswer = Partial<Omit<MailMessage, 'id' | 'description' | 'attachments'>> & {
  id: string;
  description?: unknown;
  attachments?: MailMessage['attachments'] | MailMessage['attachments'][number];
};

const yearsOfLetters = 4;

const lists = {
  inbox: { type: 'mail2client', key: 'mail2ClientFl' },
  outbox: { type: 'mail2bank', key: 'mail2BankFl' },
} as const;

/** The letter has been sent, but not all of its files. The next tap sends these alone. */
export class FilesMissing {
  readonly errorText: string;

  constructor(reason: string) {
    this.errorText = `Письмо отправлено, но не дошли файлы.\n${reason}\n\nНажмите «Отправить», чтобы отправить их ещё раз.`;
  }
}

/** Letters between the customer and the bank. Whatever has no value is not known yet. */
@Injectable({ providedIn: 'root' })
export class CorrespondenceService {
  readonly #api = inject(ApiService);
  readonly #documents = inject(DocumentService);
  readonly #navigation = inject(NavigationService);
  readonly #session = inject(CustomerSession);
  readonly #attachments = inject(AttachmentService);

  readonly #unread = new CustomerCache<UnreadMailInfo>();
  readonly #letters = new CustomerCache<MailMessage[]>();

  readonly direction$ = new BehaviorSubject<MailDirection>('inbox');
  readonly unread$ = new BehaviorSubject<UnreadMailInfo | undefined>(undefined);
  /** Without a value while they are being loaded. */
  readonly inboxMail$ = new BehaviorSubject<readonly MailMessage[] | undefined>(undefined);
  readonly outboxMail$ = new BehaviorSubject<readonly MailMessage[] | undefined>(undefined);

  readonly #searchFailed = signal(false);
  /** The last reload failed: the lists are those from before it, if there were any. The next one asks the bank again. */
  readonly searchFailed = this.#searchFailed.asReadonly();

  /** Of searches that overlap only the newest is shown. */
  #search = {};
  /** Letters read since the sign-in: an older answer may still list them as unread. */
  #read = new Set<string>();
  /** The last request for the unread letters failed, so any letter may be one of them. */
  #unreadFailed = false;

  constructor() {
    this.#session.ended$.subscribe(() => {
      this.#search = {};
      this.#read = new Set();
      this.#searchFailed.set(false);
      for (const told of [this.unread$, this.inboxMail$, this.outboxMail$]) told.next(undefined);
    });
  }

  /** The inbox as it was loaded last. */
  knownInbox(): readonly MailMessage[] | undefined {
    return this.#letters.peek('inbox');
  }

  setDirection(direction: MailDirection): void {
    this.direction$.next(direction);
  }

  searchUnread(force = false): void {
    void this.searchUnread$(force).catch(unreported);
  }

  /** With `force` the lists are old, too: they may lack a letter that the bank names now. */
  async searchUnread$(force = false): Promise<UnreadMailInfo> {
    if (force) this.#letters.outdate();
    const answer = await this.#unread.get('', () => this.#requestUnread(), force);
    const unread = withoutRead(answer, this.#read);
    // A slow answer must not take the place of a newer one.
    if (this.#unread.peek('') === answer) this.unread$.next(unread);
    return unread;
  }

  searchMail(force = false): void {
    void this.searchMail$(force).catch(unreported);
  }

  /** Loads the letters of both directions, and which of them are unread. */
  async searchMail$(force = false): Promise<void> {
    const search = (this.#search = {});
    this.#searchFailed.set(false);
    this.inboxMail$.next(undefined);
    this.outboxMail$.next(undefined);
    const unread = this.searchUnread$(force).catch(unreported);
    const load = (direction: MailDirection): Promise<unknown> =>
      this.#letters.get(direction, () => this.#requestMail(direction));
    const answers = [unread, load('inbox'), load('outbox')].map(async (answer) => {
      await answer;
      // What was still on its way when the newest search failed is shown all the same.
      if (this.#searchFailed()) this.#showLists();
    });
    try {
      await Promise.all(answers);
    } catch (error) {
      if (search === this.#search) this.#searchFailed.set(true);
      throw error;
    } finally {
      if (search === this.#search) this.#showLists();
    }
  }

  /** A failure changes nothing: the letter stays unread. */
  async readMail(id: string): Promise<void> {
    try {
      await this.#session.own(this.#api.put(`rest/personal/mail2clientfl/read/${encodeURIComponent(id)}`));
    } catch {
      return;
    }
    this.#read.add(id);
    const unread = this.unread$.value;
    if (unread) this.unread$.next(withoutRead(unread, this.#read));
    if (this.inboxMail$.value) this.#showInbox();
  }

  async getAttachment(letterId: string, attachmentId: string, fileName: string, type?: string): Promise<void> {
    const path = `rest/personal/attachment/${[letterId, attachmentId].map(encodeURIComponent).join('/')}`;
    const data = await this.#session.own(this.#api.get<Blob>(path, { responseType: 'blob' }));
    await this.#attachments.extractAttachment(data, fileName, type);
  }

  /**
   * Creates the letter through the form's flow, which has it confirmed, and sends its files. After a failure the same
   * letter goes on from where it was. Fails like the flow's `runOrFail`, or with `FilesMissing`.
   */
  async sendMail({ caption, description, attachments }: NewMail, flow: DocumentFlow): Promise<void> {
    const words = { caption, description };
    await flow.runOrFail({
      request: words,
      create: () => this.#session.own(this.#api.post<CreatedDocument>('rest/personal/mail2bankfl', words)),
      finish: async ({ id }) => {
        if (!attachments.length) return;
        // The letter stands among those sent, also when its files don't arrive.
        this.searchMail(true);
        await this.#session.own(this.#documents.saveAttachments(id, attachments)).catch(tellMissing);
      },
    });
    this.searchMail(true);
  }

  /** For a letter that the customer must read: the list opens it by itself. */
  openRequiredLetter(): Promise<boolean> {
    return this.#navigation.forward('other/correspondence-list', { required: true });
  }

  #showLists(): void {
    this.#showInbox();
    this.outboxMail$.next(this.#letters.peek('outbox'));
  }

  #showInbox(): void {
    const unread = new Set(this.unread$.value?.unreadMails.map(({ id }) => id));
    const isUnread = (id: string): boolean | undefined =>
      unread.has(id) || (this.#unreadFailed && !this.#read.has(id) ? undefined : false);
    this.inboxMail$.next(this.#letters.peek('inbox')?.map((letter) => ({ ...letter, unread: isUnread(letter.id) })));
  }

  async #requestUnread(): Promise<UnreadMailInfo> {
    const answer = await this.#api
      .get<UnreadAnswer | null>('rest/personal/mail2clientfl/unread')
      .catch((error: unknown) => {
        this.#unreadFailed = true;
        throw error;
      });
    this.#unreadFailed = false;
    const count = Number(answer?.count) || 0;
    const unreadMails = getRecords(count ? answer?.unreadMails : undefined).map(({ id, requiredReading }) => ({
      id,
      requiredReading: isTruthy(requiredReading),
    }));
    return { count, unreadMails };
  }

  async #requestMail(direction: MailDirection): Promise<MailMessage[]> {
    const { type, key } = lists[direction];
    const today = new Date();
    const start = new Date(today);
    start.setFullYear(today.getFullYear() - yearsOfLetters);
    const params = query({
      doc_module: 'tarnisfl',
      doc_type: type,
      date_from: revertFormatDateDMY(start),
      date_to: newestDay().replaceAll('-', ''),
    });
    const answer = await this.#api.get<Record<string, LetterAnswer | LetterAnswer[]> | null>(
      `rest/personal/document/fordates?${params}`,
    );
    return getRecords(answer?.[key]).map((letter) => ({
      ...letter,
      docType: type,
      createstamp: dayText(letter.createstamp),
      description: String(letter.description ?? '').trim(),
      attachments: getRecords(letter.attachments).map((file) => ({
        ...file,
        fileName: file.fileName || `Файл ${file.id}`,
      })),
    }));
  }
}

const unreported = (): void => undefined;

function tellMissing(error: unknown): never {
  const { errorText } = error as Partial<FilesFailure>;
  throw errorText ? new FilesMissing(errorText) : error;
}

function withoutRead({ count, unreadMails }: UnreadMailInfo, read: ReadonlySet<string>): UnreadMailInfo {
  const unread = unreadMails.filter(({ id }) => !read.has(id));
  return { count: Math.max(0, count - unreadMails.length + unread.length), unreadMails: unread };
}
