import type { DcDocumentRequest, DcRecalcResult } from '../../dc.types';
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

  /** The entries that the bank was asked about last, and those it has answered for. */
  #lastChecking?: string;
  #answered?: string;
  #requests = 0;
  #running: Promise<boolean> = Promise.resolve(true);
  #isWanted = false;

  constructor(
    document: OpenDocument,
    ask: (request: DcDocumentRequest) => Promise<DcRecalcResult | null>,
    tell: (problem: string) => unknown,
  ) {
    this.#document = document;
    this.#ask = ask;
    this.#tell = tell;
  }

  /** The customer has entered something. */
  request(): void {
    this.#isWanted = true;
    this.examine();
  }

  /** Recalculates if the entries have changed in another way, but never before the first `request`. */
  examine(): void {
    if (this.#isWanted) this.#reCalcDocument();
  }

  /** Resolves when the recalculations have ended or failed. False when one of them has just shown a problem. */
  async settled(): Promise<boolean> {
    this.examine();
    let isFine = true;
    for (let running; running !== this.#running;) isFine = (await (running = this.#running)) && isFine;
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
        if (isLatest()) this.#lastChecking = this.#answered;
        return true;
      },
    );
  }
}
