import { DestroyRef, inject, signal } from '@angular/core';
import { DocumentService } from '../document.service';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';
import { LoaderControlService } from '@app/shared/components/loader/loader-control.service';
import type { ApiErrorBody } from '@app/core/api/api.types';
import { confirmCancel, isSilent } from '@app/core/api/silent-errors';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { getErrorText } from '@app/core/utils/errors';
import { ConfirmService } from '@app/core/confirm/confirm.service';
import type { ConfirmOptions, CreatedDocument } from '@app/core/confirm/confirm.types';

/** How far an order came. */
export type DocumentStep = 'create' | 'prepare' | 'confirm';

export interface DocumentOrder {
  /**
   * Creates the document. `previous` is the one an earlier tap created: it comes only with `resend: "edit"`,
   * for endpoints that change that document when its id is in the request.
   */
  create: (previous?: CreatedDocument) => Promise<CreatedDocument>;
  /** What a further tap does with a document that exists but is not confirmed: "confirm" it (default) or "edit" it. */
  resend?: 'confirm' | 'edit';
  /** Between creation and confirmation, on every tap until it succeeds: files that belong to the document. */
  prepare?: (document: CreatedDocument) => Promise<void>;
  confirm?: ConfirmOptions;
  /** The customer closed the prompt for the code. Without it the screen just stays. */
  cancelled?: () => unknown;
  /** Shows a failure in the screen's own way. Default: the error alert with the bank's text. */
  tell?: (text: string, error: unknown, step: DocumentStep) => unknown;
}

/** Told when nobody knows whether the bank has taken the code: a new order in place of another tap would pay twice. */
const mayBeDone = 'Возможно, операция уже выполняется. Нажмите кнопку ещё раз, чтобы узнать: дважды она не выполнится.';

/** In seconds: how long the bank is asked about it first. */
const lookFor = 6;

/**
 * The road of everything the customer orders: create a document once, have it confirmed, tell the outcome. One for each
 * screen. The document outlives a failure, so that the next tap asks about the same one and nothing is paid twice.
 */
export class DocumentFlow {
  readonly #confirm = inject(ConfirmService);
  readonly #documents = inject(DocumentService);
  readonly #alerts = inject(AlertsService);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #busy = signal(false);

  readonly #left = new AbortController();

  #document?: CreatedDocument;
  #prepared = false;
  #step: DocumentStep = 'create';

  constructor() {
    // The lock may fall in the middle. Nobody is asked for a code, or told anything, over the PIN page.
    inject(DestroyRef).onDestroy(() => this.#left.abort(confirmCancel));
  }

  /** True from the first tap to the outcome: buttons and steps back do nothing meanwhile. */
  readonly busy = this.#busy.asReadonly();

  /** The document that waits for its confirmation. */
  get document(): CreatedDocument | undefined {
    return this.#document;
  }

  /** Takes over a document that another screen created. */
  resume(document: CreatedDocument): void {
    this.#document = document;
    this.#prepared = false;
  }

  /** For a form that now means something else than the document that was created from it. */
  forget(): void {
    this.#document = undefined;
    this.#prepared = false;
  }

  /** The executed document, or nothing when there is nothing more to do: the customer has been told, or has left. */
  async run(order: DocumentOrder): Promise<CreatedDocument | undefined> {
    if (this.#busy()) return undefined;
    this.#busy.set(true);
    const release = this.#navigation.stay();
    try {
      const document = await this.#loader.during(this.#execute(order));
      if (document) this.forget();
      return this.#left.signal.aborted ? undefined : document;
    } catch (error) {
      if (this.#left.signal.aborted) return undefined;
      if (error === confirmCancel) order.cancelled?.();
      else if (!isSilent(error)) await this.#tell(order, error);
      return undefined;
    } finally {
      release();
      this.#busy.set(false);
    }
  }

  async #execute(order: DocumentOrder): Promise<CreatedDocument | undefined> {
    this.#step = 'create';
    if (!this.#document || order.resend === 'edit') {
      const created = await order.create(this.#document);
      if (!created?.id) throw created;
      this.resume(created);
    }
    const document = this.#document!;
    this.#step = 'prepare';
    if (order.prepare && !this.#prepared) {
      await order.prepare(document);
      this.#prepared = true;
    }
    this.#left.signal.throwIfAborted();
    this.#step = 'confirm';
    return (await this.#isConfirmed(document, order.confirm)) ? document : undefined;
  }

  async #isConfirmed(document: CreatedDocument, options?: ConfirmOptions): Promise<boolean> {
    const { id, docType, docModule } = document;
    const left = this.#left.signal;
    try {
      const { result } = await this.#confirm.confirmDocument(id, docType, { ...options, left }, docModule);
      return result === 'success';
    } catch (error) {
      if (isSilent(error) || isAnswer(error)) throw error;
      // The answer to the code is lost, and the code may have been taken all the same. The document tells.
      const status = await this.#documents
        .getDocWithStatus(docModule ?? 'tarnisfl', docType, id, lookFor, undefined, false, left)
        .then((found) => found.status?.toLowerCase() ?? '')
        .catch(() => undefined);
      // On its way ("for_send") or executed ("end").
      if (status?.includes('end')) return true;
      throw status === undefined ? { errorText: `${getErrorText(error)}\n${mayBeDone}` } : error;
    }
  }

  async #tell(order: DocumentOrder, error: unknown): Promise<void> {
    const text = getErrorText(error);
    await (order.tell ? order.tell(text, error, this.#step) : this.#alerts.showErrorAlert(text));
  }
}

/** The bank's own word, and not a lost connection or somebody else's error page. */
const isAnswer = (error: unknown): boolean => {
  const { errorCode, errorText } = (error ?? {}) as ApiErrorBody;
  return !!(errorCode || errorText);
};
