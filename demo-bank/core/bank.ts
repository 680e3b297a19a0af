import { randomInt } from 'node:crypto';
import { Hono, type Context } from 'hono';
import { areas as allAreas } from '../areas/index.ts';
import { customers } from '../data/customers.ts';
import {
  file,
  Refusal,
  type Answer,
  type Answerer,
  type Area,
  type Bank,
  type BankDocument,
  type Call,
  type Captcha,
  type Confirmation,
  type ConfirmationType,
  type DocumentKind,
  type Outcome,
  type Received,
  type SentFile,
} from './area.ts';
import { confirmations, signedText, SmsConfirmation } from './confirmation.ts';
import type { Customer } from './customer.ts';
import { Documents } from './documents.ts';
import { Gate } from './gate.ts';
import { gostDigest } from './gost.ts';
import { some } from './lists.ts';
import { takeOrders } from './orders.ts';
import type { Printed } from './pdf.ts';
import { captchaPicture } from './pictures.ts';
import { switches } from './switches.ts';

export interface Sms {
  phone: string;
  text: string;
  code?: string;
}

/** What a test or a curious developer may change while the bank runs. */
export interface Settings {
  confirmation: ConfirmationType;
  /** Of an SMS code. */
  attempts: number;
  /** Always this SMS code, always these digits on a captcha; any without it. */
  code: string;
  captcha: string;
  /** Whether the customers must choose a new password at their next sign-in. */
  passwordExpired: boolean;
  /** How documents end that are confirmed from now on: those of fast payments, and all others. */
  'SBP/OUTCOME': Outcome;
  OUTCOME: Outcome;
}

/** The address as it was sent, before anybody tidied it: the signature covers it. */
type Address = { Bindings: { uri: string } };

type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';

/** One bank with fresh data. Nothing outlives it: a reset makes a new one. */
export class DemoBank implements Bank {
  readonly customers: Customer[] = customers();
  readonly switches: Bank['switches'] = { ...switches };
  readonly #settings: Settings = {
    confirmation: 'NOTIFY',
    attempts: 3,
    code: '',
    captcha: '',
    passwordExpired: false,
    'SBP/OUTCOME': 'end',
    OUTCOME: 'end',
  };
  readonly given: Bank['switches'] = {};
  readonly #gate = new Gate(this.customers, () => this.captcha());
  readonly #documents = new Documents(({ sbp }) => this.#settings[sbp ? 'SBP/OUTCOME' : 'OUTCOME']);
  readonly #services = new Map<string, Answerer>();
  /** What the digest of a confirmation without a document covers. */
  readonly #signed = new Map<string, string>();
  readonly #app = new Hono<Address>({ strict: false });
  readonly #onSms: (sms: Sms) => void;
  #lastId = 100_000 + Math.floor(Math.random() * 900_000);

  constructor(onSms: (sms: Sms) => void, areas: readonly Area[] = allAreas) {
    this.#onSms = onSms;
    this.get('rest/public/captcha/:file', ({ params }) => {
      return file(this.#gate.captcha(params['file'].replace('.png', '')), 'image/png');
    });
    const service: Answerer = (call) => {
      const answer = this.#services.get(call.query['service']);
      if (!answer) throw new Refusal(`Нет службы "${call.query['service']}"`, { status: 404 });
      return answer(call);
    };
    this.get('public/json', service);
    this.post('public/json', service);
    this.get('rest/personal/document/signature/gostdata', ({ customer, query }) => {
      const text = this.#signed.get(query['doc_id']);
      if (text) return text;
      const document = this.#documents.find(query['doc_id'], customer);
      const { signedIn = 'tarnisfl' } = this.#documents.kind(document);
      if (query['doc_module'] !== signedIn) throw new Refusal('Документ не найден', { status: 404 });
      return signedText(document);
    });
    confirmations(this, {
      documents: this.#documents,
      ask: (phone, purpose, texts, type) => this.#ask(phone, purpose, texts, type),
    });
    for (const area of areas) area(this);
    this.#app.notFound(() => Response.json({ errorCode: 404, errorText: 'Сервис недоступен.' }, { status: 404 }));
  }

  /** Changes settings and, by their keys, switches. */
  change(changes: Record<string, string | number | boolean>): object {
    for (const [key, value] of Object.entries(changes)) {
      if (key in this.#settings) Object.assign(this.#settings, { [key]: value });
      else this.switches[key] = this.given[key] = value;
    }
    if ('passwordExpired' in changes) {
      for (const customer of this.customers) customer.passwordExpired = this.#settings.passwordExpired;
    }
    return { ...this.#settings, ...this.switches };
  }

  get(path: string, answer: Answerer): void {
    this.#on('GET', path, answer);
  }

  post(path: string, answer: Answerer): void {
    this.#on('POST', path, answer);
  }

  put(path: string, answer: Answerer): void {
    this.#on('PUT', path, answer);
  }

  delete(path: string, answer: Answerer): void {
    this.#on('DELETE', path, answer);
  }

  service(name: string, answer: Answerer): void {
    if (this.#services.has(name)) throw new Error(`Two areas answer the service "${name}"`);
    this.#services.set(name, answer);
  }

  collection(name: string, answer: () => { fields: object; entries: object[] }): void {
    this.get(`/cms/api/collections/get/${name}`, answer);
  }

  document(docType: string, kind: DocumentKind): void {
    this.#documents.define(docType, kind);
    takeOrders(this, docType, kind);
  }

  docSettings(own: Readonly<Record<string, string>>): object | undefined {
    if (this.given['FORMS/PLAIN']) return undefined;
    return some(Object.entries({ ...own, ...this.given }).map(([name, value]) => ({ name, value: String(value) })));
  }

  documents(customer?: Customer, docType?: string): BankDocument[] {
    return this.#documents
      .all()
      .filter((document) => !customer || document.customer === customer)
      .filter((document) => !docType || document.docType === docType)
      .reverse()
      .sort((one, other) => other.created.getTime() - one.created.getTime());
  }

  find(id: string | number, customer: Customer): BankDocument {
    return this.#documents.find(id, customer);
  }

  receive(id: string, docType: string, customer: Customer, body: object, state: Received = {}): BankDocument {
    return this.#documents.receive(id, docType, customer, body, state);
  }

  execute(id: string, customer: Customer): void {
    this.#documents.execute(this.find(id, customer));
  }

  remove(document: BankDocument): void {
    this.#documents.remove(document);
  }

  fields(document: BankDocument): object {
    return this.#documents.fields(document);
  }

  record(document: BankDocument): object {
    return this.#documents.record(document);
  }

  model(document: BankDocument): string {
    return this.#documents.model(document);
  }

  print(document: BankDocument): readonly Printed[] {
    return this.#documents.kind(document).print?.(document) ?? [];
  }

  look(id: string | number, customer: Customer): BankDocument {
    return this.#documents.look(id, customer);
  }

  confirmation(phone: string, purpose: string): Confirmation {
    const id = this.#nextId();
    this.#signed.set(id, `${purpose}\n${id}`);
    return this.#ask(phone, purpose, () => [this.#signed.get(id)!], undefined, id);
  }

  sms(phone: string, text: string, code?: string): void {
    this.#onSms({ phone, text, code });
  }

  captcha(): Captcha {
    const text = this.#settings.captcha || String(randomInt(10_000, 100_000));
    return { text, picture: captchaPicture(text) };
  }

  now(): Date {
    return new Date();
  }

  /** Answers a request to `/api`, `/cms` or another address that an area has taken; `uri` is the address as it was sent. */
  fetch(request: Request, uri: string): Response | Promise<Response> {
    return this.#app.fetch(request, { uri });
  }

  #ask(
    phone: string,
    purpose: string,
    texts: () => string[],
    type = this.#settings.confirmation,
    id = this.#nextId(),
  ): SmsConfirmation {
    const { attempts, code } = this.#settings;
    const send = (sent: string) =>
      this.sms(phone, `Код ${sent} подтверждает: ${purpose}. Никому его не сообщайте.`, sent);
    return new SmsConfirmation({
      id,
      type,
      phone,
      attempts,
      code,
      send,
      digest: (typed) => gostDigest(texts(), typed),
    });
  }

  #nextId(): string {
    return String(++this.#lastId);
  }

  #on(method: Method, path: string, answer: Answerer): void {
    const address = path.startsWith('/') ? path : `/api/${path}`;
    if (this.#app.routes.some((one) => one.method === method && one.path === address)) {
      throw new Error(`Two areas answer ${method} ${path}`);
    }
    this.#app.on(method, address, async (context) => {
      try {
        return reply(await answer(await this.#call(context)));
      } catch (error) {
        if (error instanceof Response) return error;
        if (!(error instanceof Refusal)) throw error;
        const { errorCode, message: errorText, status, more } = error;
        return Response.json({ errorCode, errorText, ...more }, { status });
      }
    });
  }

  async #call(context: Context<Address>): Promise<Call> {
    const { req, env } = context;
    const enter = (): Customer => {
      const result = this.#gate.enter(req.method, env.uri.replace(/^\/api\//, ''), req.header('Authorization'));
      if (result instanceof Response) throw result;
      return result;
    };
    // Before the body is read: the first request of a sign-in may carry one that isn't what its type says.
    const signedIn = req.path.startsWith('/api/rest/personal/') ? enter() : undefined;

    const multipart = req.header('Content-Type')?.startsWith('multipart/') ?? false;
    const form = multipart ? [...(await req.raw.formData())] : [];
    const text = multipart ? '' : await req.text();
    const files: SentFile[] = [];
    const fields: Record<string, string> = {};
    for (const [field, value] of form) {
      if (typeof value === 'string') fields[field] = value;
      else files.push({ field, name: value.name, type: value.type, bytes: new Uint8Array(await value.arrayBuffer()) });
    }
    return {
      get customer() {
        return signedIn ?? enter();
      },
      query: req.query(),
      params: req.param() as Record<string, string>,
      headers: req.raw.headers,
      text,
      files,
      body: <T>() => (multipart ? fields : text ? JSON.parse(text) : {}) as T,
      create: (docType, body, earlier) => {
        const document = this.#documents.create(this.#nextId(), docType, signedIn ?? enter(), body, earlier);
        const { module: docModule = 'tarnisfl' } = this.#documents.kind(document);
        return { id: document.id, docType, docModule };
      },
    };
  }
}

function reply(answer: Answer): Response {
  if (answer instanceof Response) return answer;
  if (typeof answer === 'string')
    return new Response(answer, { headers: { 'Content-Type': 'text/plain; charset=utf-8' } });
  return answer ? Response.json(answer) : new Response();
}
