import type { DcDocumentRequest, DcRecalcResult } from '../../dc.types';
import type { OpenDocument } from './open-document';

/** The blocks of a request, and each of its values with its place. */
interface Entries {
  readonly blocks: string;
  readonly values: ReadonlySet<string>;
}

const entriesOf = ({ fieldGroups }: DcDocumentRequest): Entries => ({
  blocks: JSON.stringify(fieldGroups.map(({ name }) => name)),
  values: new Set(
    fieldGroups.flatMap(({ name: group, index, fields }) =>
      fields.flatMap(({ name, value }) => (value === null ? [] : [JSON.stringify([group, index, name, value])])),
    ),
  ),
});

/** A value that was only cleared is no news. */
const hasNews = (now: Entries, before?: Entries): boolean =>
  now.blocks !== before?.blocks || [...now.values].some((value) => !before.values.has(value));

/** Asks the bank what follows from the entries of a document, once for each set of them. */
export class Recalculation {
  readonly #document: OpenDocument;
  readonly #ask: (request: DcDocumentRequest) => Promise<DcRecalcResult | null>;
  readonly #tell: (problem: string) => unknown;

  /** What the bank was asked about last, and what the form fits. */
  #lastChecking?: Entries;
  #answered?: Entries;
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

  #reCalcDocument(told?: string): void {
    const { request, apply } = this.#document.checking();
    const entries = entriesOf(request);
    if (!request.fieldGroups.length || !hasNews(entries, this.#lastChecking)) return;
    this.#lastChecking = entries;
    const isLatest = (): boolean => this.#lastChecking === entries;
    this.#running = this.#ask(request).then(
      (answer) => {
        if (!isLatest()) return true;
        this.#answered = entries;
        // A problem stops only the tap that waits already.
        this.#running = Promise.resolve(true);
        apply(answer);
        const problem = answer?.absError;
        if (problem && problem !== told) this.#tell(problem);
        // The bank's own values may bring further changes.
        this.#reCalcDocument(problem);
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
