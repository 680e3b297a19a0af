import type { ConfirmOptions, ConfirmResult, CreatedDocument } from '@app/core/confirm/confirm.types';

/** How far an order came. */
export type OrderStep = 'create' | 'prepare' | 'confirm';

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
  /** Nobody knows whether the bank has carried the order out: the text is a warning, and not a plain failure. */
  readonly perhapsDone: boolean;
}

export interface DocumentOrder {
  /**
   * What is ordered, picked files included. A further tap with the same request asks about the same document. With
   * another one it makes a new document, or changes the first one where the order `edits`.
   */
  readonly request: unknown;
  /**
   * For endpoints that change an unconfirmed document whose `id` is in the body (products, references). Never for
   * payments: there an `id` names a template, and rewrites it.
   */
  readonly edits?: boolean;
  /** Creates the document; `earlier` comes with `edits` alone, and is the one to change. */
  readonly create: (earlier?: OrderedDocument) => Promise<OrderedDocument>;
  /** Between creation and confirmation, after each creation or change and until it succeeds: sends what is missing. */
  readonly prepare?: (document: OrderedDocument, change: DocumentChange) => Promise<unknown>;
  readonly confirm?: ConfirmOptions;
  /** For what isn't confirmed as a document. */
  readonly confirmBy?: (document: OrderedDocument, options: ConfirmOptions) => Promise<ConfirmResult>;
  /** For what isn't a document: whether the bank has carried it out, after the answer to the code was lost. */
  readonly isTaken?: (document: OrderedDocument) => Promise<boolean>;
  /** The customer closed the prompt for the code. Without it the screen just stays. */
  readonly cancelled?: () => unknown;
  /** The bank refused for good, and the customer has read why. Without it the screen just stays. */
  readonly refused?: (document: OrderedDocument) => unknown;
  /** Tells a failure in the screen's own way, or hands it on. Default: the error alert with the text. */
  readonly tell?: (failure: OrderFailure) => unknown;
}

/** What became of an order. */
export type DocumentOutcome = 'success' | 'waiting' | 'refused';

export interface FollowOptions {
  /** How long the bank is asked. */
  readonly seconds: number;
  /** States that end it well, and those that end it badly; they differ between the areas. */
  readonly done?: readonly string[];
  readonly refused?: readonly string[];
  /** With the captions that the bank shows itself. */
  readonly visual?: boolean;
}
