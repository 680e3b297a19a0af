import type { DcDocumentRequest, DcRecalcResult } from '../dc.types';
import type { OpenDocument } from './open-document';

/**
 * The most recalculations that the bank's own values may trigger in a row: it may change one of them in every answer.
 */
const maxOwnRounds = 3;

/** The blocks and values of a request as one text, to compare. A cleared value is like one that was never there. */
const entriesOf = ({ fieldGroups }: DcDocumentRequest): string =>
  JSON.stringify(fieldGroups.map(({ name, fields }) => [name, fields.filter(({ value }) => value !== null)]));

/** Asks the bank to recalculate a document, once for each set of entries. */
export class Recalculation {
  readonly #document: OpenDocument;
  readonly #ask: (request: DcDocumentRequest) => Promise<DcRecalcResult | null>;
  readonly #tell: (problem: string) => unknown;

  /** The entries that the bank was asked about last, and those that it has worked the form out for. */
  #lastChecking?: string;
  #answered?: string;
  #requests = 0;
  #running: Promise<boolean> = Promise.resolve(true);
  #failure: unknown;

  /** `isOld`: what the bank has worked out may hold no longer. */
  constructor(
    document: OpenDocument,
    ask: (request: DcDocumentRequest) => Promise<DcRecalcResult | null>,
    tell: (problem: string) => unknown,
    isOld = false,
  ) {
    this.#document = document;
    this.#ask = ask;
    this.#tell = tell;
    if (!isOld) this.#answered = entriesOf(document.delivered);
  }

  /** The customer has entered something, or has added or removed a block. */
  request(): void {
    this.#reCalcDocument();
  }

  /**
   * Resolves when the form fits its entries: false when the customer is being told of a problem just now. Fails when
   * the recalculation does, since the price on the page may then not be the one that the bank takes.
   */
  async settled(): Promise<boolean> {
    // Not every entry asks by itself: a picture doesn't, nor does the first tab that a field chooses.
    if (!this.#requests && this.#answered === this.#entriesNow()) return true;
    this.#reCalcDocument();
    let isFine = true;
    for (let running; running !== this.#running;) isFine = (await (running = this.#running)) && isFine;
    if (isFine && this.#answered !== this.#entriesNow()) throw this.#failure;
    return isFine;
  }

  #entriesNow(): string {
    return entriesOf(this.#document.checking().request);
  }

  #reCalcDocument(told?: string, ownRounds = 0): void {
    const { request, apply } = this.#document.checking();
    const entries = entriesOf(request);
    if (!request.fieldGroups.length || entries === this.#lastChecking) return;
    this.#lastChecking = entries;
    const number = ++this.#requests;
    const isLatest = (): boolean => this.#requests === number;
    this.#running = this.#ask(request).then(
      (answer) => {
        if (!isLatest()) return true;
        this.#answered = entries;
        // A problem stops only a tap that is already waiting for this recalculation.
        this.#running = Promise.resolve(true);
        const hasEnteredSince = this.#entriesNow() !== entries;
        apply(answer);
        const problem = answer?.absError;
        if (problem && problem !== told) this.#tell(problem);
        // The bank's own values may bring further changes.
        if (hasEnteredSince) this.#reCalcDocument(problem);
        else if (ownRounds < maxOwnRounds) this.#reCalcDocument(problem, ownRounds + 1);
        else this.#lastChecking = this.#answered = this.#entriesNow();
        return !problem;
      },
      (error: unknown) => {
        console.debug('The form was not worked out anew', error);
        if (!isLatest()) return true;
        this.#lastChecking = this.#answered;
        this.#failure = error;
        return true;
      },
    );
  }
}
