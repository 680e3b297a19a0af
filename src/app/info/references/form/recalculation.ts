import type { DcDocumentRequest, DcRecalcResult } from '../../dc.types';
import type { OpenDocument } from './open-document';

/** So many further rounds may follow from the bank's own values: it may make one of them anew in each answer. */
const maxOwnRounds = 3;

/** The blocks and values of a request as one text, to compare. A cleared value is like one that was never there. */
const entriesOf = ({ fieldGroups }: DcDocumentRequest): string =>
  JSON.stringify(fieldGroups.map(({ name, fields }) => [name, fields.filter(({ value }) => value !== null)]));

/** Asks the bank what follows from the entries of a document, once for each set of them. */
export class Recalculation {
  readonly #document: OpenDocument;
  readonly #ask: (request: DcDocumentRequest) => Promise<DcRecalcResult | null>;
  readonly #tell: (problem: string) => unknown;

  /** What the bank was asked about last, and what the form fits. */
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

  /** The document may have changed in another way. Before the first request that is nothing to ask about. */
  examine(): void {
    if (this.#isWanted) this.#reCalcDocument();
  }

  /** When the form fits its entries, or the bank can't be asked. False when he is being told of a problem just now. */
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
        // A problem stops only the tap that waits already.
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
