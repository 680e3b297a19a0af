import type { ConfirmService } from '@app/core/confirm/confirm.service';
import type { ConfirmOptions, ConfirmResult, CreatedDocument } from '@app/core/confirm/confirm.types';
import type { DocumentRecord } from '../documents.types';

/** How far an order came. */
export type OrderStep = 'create' | 'prepare' | 'confirm' | 'finish';

/** What the creation of an order gives back. */
export interface OrderedDocument extends CreatedDocument {
  /** Several documents under one code: all their ids, of which `id` is the first. */
  readonly ids?: readonly string[];
  /** The bank wants no code: the order is done with its creation. */
  readonly confirmed?: boolean;
}

/** Whether the document was made by this tap, changed by it, or is that of an earlier one. */
export type DocumentChange = 'new' | 'changed' | 'same';

export interface OrderFailure {
  readonly error: unknown;
  /** What the customer has to read. */
  readonly text: string;
  readonly step: OrderStep;
  /** The bank refused, as opposed to a lost connection. */
  readonly byBank: boolean;
  /** Nobody knows whether the bank has carried the order out: the text is a warning, and not a plain failure. */
  readonly perhapsDone: boolean;
}

/** The words by which the customer recognises an order. They are kept on the phone: no card data belongs here. */
export interface OrderWords {
  readonly title: string;
  readonly sum?: unknown;
  readonly currency?: string | number;
}

/**
 * What a screen hands to `DocumentFlow`. `T` is the answer of `create`, since a screen may need more of it than the id.
 */
export interface DocumentOrder<T extends OrderedDocument = OrderedDocument> {
  /**
   * What is ordered, picked files included. A further tap with the same request asks about the same document. With
   * another one it makes a new document, or changes the first one where the order `edits`.
   */
  readonly request: unknown;
  /**
   * For endpoints that change an unconfirmed document whose `id` is in the body (products, references). Never for
   * transfers: there an `id` names a template, and rewrites it. One whose code is unanswered is never changed.
   */
  readonly edits?: boolean;
  /**
   * Set when a repeated order would cost money. After a lost answer the customer is asked, with these words, before he
   * orders anything else that pays; after a success the same request does nothing on this screen. A function where the
   * bank may refuse a part at the creation.
   */
  readonly pays?: OrderWords | ((document: T) => OrderWords);
  /**
   * The bank has made the document already, and `create` at most completes it. An unanswered order for it is this very
   * one, and not an earlier one.
   */
  readonly existing?: OrderedDocument;
  /**
   * An outside page takes the place of the code. The flow ends before money moves, and leaves the order in
   * `UnansweredOrders` for the page that tells the outcome.
   */
  readonly confirmedOutside?: boolean;
  /** Creates the document; `earlier` comes with `edits` alone, and is the one to change. */
  readonly create: (earlier?: T) => Promise<T>;
  /** Between creation and confirmation, after each creation or change and until it succeeds: sends what is missing. */
  readonly prepare?: (document: T, change: DocumentChange) => Promise<unknown>;
  readonly confirm?: ConfirmOptions;
  /** Takes the place of the usual confirmation, which is that of a document in the bank's default module. */
  readonly confirmBy?: (document: T, options: ConfirmOptions, codes: ConfirmService) => Promise<ConfirmResult>;
  /** For what isn't a document: whether the bank has carried it out, after an answer was lost. */
  readonly isTaken?: (document: T) => Promise<boolean>;
  /** Runs after the confirmation, and again at each tap until it succeeds: sends what the bank takes only then. */
  readonly finish?: (document: T) => Promise<unknown>;
  /** The customer closed the prompt for the code. Without it the screen just stays. */
  readonly cancelled?: () => unknown;
  /** The bank refused for good, and the customer has read why. Without it the screen just stays. */
  readonly refused?: (document: T) => unknown;
  /** Tells a failure in the screen's own way, or hands it on. Default: the error alert with the text. */
  readonly tell?: (failure: OrderFailure) => unknown;
}

/** What became of an order. */
export type DocumentOutcome = 'success' | 'waiting' | 'refused';

export interface FollowOptions {
  /** How long the bank is asked. */
  readonly seconds?: number;
  /** States that end it well ("end"), and those that end it badly; they differ between the areas. */
  readonly done?: readonly string[];
  readonly refused?: readonly string[];
  /** In place of the two lists of states: the screen's own test. */
  readonly outcomeOf?: (documents: readonly DocumentRecord[]) => DocumentOutcome;
  /** An answer without documents is the last one, too: the bank has nothing to tell of them. */
  readonly orNone?: boolean;
  /** The screen shows that it waits: no loader covers it. */
  readonly inSight?: boolean;
  /** An outside page has taken the place of the code: the bank may not have heard of it yet. */
  readonly confirmedOutside?: boolean;
  /** With the captions that the bank shows itself. */
  readonly visual?: boolean;
}

/** What was read last. Without any document nothing could be read. */
export interface FollowedDocuments<T extends DocumentRecord = DocumentRecord> {
  readonly outcome: DocumentOutcome;
  readonly document?: T;
  readonly documents: readonly T[];
  /** Why nothing could be read. */
  readonly failure?: unknown;
}
