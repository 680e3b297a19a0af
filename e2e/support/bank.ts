import type { Settings, Sms } from '../../demo-bank/core/bank.ts';
import type { Fault } from '../../demo-bank/core/faults.ts';
import type { Asked, KnownPhone, ToldCustomer, ToldDocument } from '../../demo-bank/core/server.ts';

/** The demo bank as a journey sees it: its records, its settings and its faults. */
export class Bank {
  readonly url: string;

  constructor(url: string) {
    this.url = url;
  }

  async reset(): Promise<void> {
    await this.#post('reset');
  }

  /** Newest last. */
  sms(): Promise<Sms[]> {
    return this.#get('sms');
  }

  /** The code of the newest SMS. */
  async code(): Promise<string> {
    return (await this.sms()).findLast(({ code }) => code)?.code ?? '';
  }

  /** Every request with its answer's status; `path` keeps those that begin so ("rest/personal/product"). */
  async requests(path = ''): Promise<Asked[]> {
    return (await this.#get<Asked[]>('requests')).filter((request) => request.path.startsWith(path));
  }

  /** What customers ordered, newest last; `confirmed` ones that aren't declined have been executed exactly once. */
  async documents(docType?: string): Promise<ToldDocument[]> {
    const documents = await this.#get<ToldDocument[]>('documents');
    return documents.filter((document) => !docType || document.docType === docType);
  }

  /** What is on the customer's products, by their ids. */
  async balances(login = 'demo'): Promise<Record<string, number>> {
    return (await this.#get<Record<string, Record<string, number>>>('balances'))[login];
  }

  /** What a customer has: `products`, `templates` (his favourites and their plans), `devices`, `payerDocuments`. */
  async customer(login = 'demo'): Promise<ToldCustomer> {
    return (await this.#get<Record<string, ToldCustomer>>('customers'))[login];
  }

  /** Registers a phone with its PIN, and delivers what that phone has to remember. */
  async register(phone: KnownPhone): Promise<{ id: string; sysuser: string }> {
    return (await (await this.#post('phones', phone)).json()) as { id: string; sysuser: string };
  }

  /**
   * The next request to `path` waits (`delay`), gets an answer that isn't the bank's (`status`, `body`, a gateway's
   * `page`), or loses its connection (`drop`); with `late` the bank does its work only afterwards.
   */
  async fault(fault: Fault): Promise<void> {
    await this.#post('faults', fault);
  }

  /** Cancels all faults that haven't hit a request yet. */
  async mend(): Promise<void> {
    await fetch(`${this.url}/demo/faults`, { method: 'DELETE' });
  }

  /**
   * `confirmation`, `attempts`, `code`, how documents end (`OUTCOME`, `SBP/OUTCOME`: "end", "decline" or "wait"), and the
   * bank's switches by their keys.
   */
  async settings(changes: Partial<Settings> | Record<string, string | number | boolean>): Promise<void> {
    await this.#post('settings', changes);
  }

  async #get<T>(door: string): Promise<T> {
    return (await (await fetch(`${this.url}/demo/${door}`)).json()) as T;
  }

  #post(door: string, body: object = {}): Promise<Response> {
    return fetch(`${this.url}/demo/${door}`, { method: 'POST', body: JSON.stringify(body) });
  }
}
