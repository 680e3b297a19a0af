import { randomUUID } from 'node:crypto';
import type { AddressInfo } from 'node:net';
import type { Server } from 'node:http';
import { setTimeout as wait } from 'node:timers/promises';
import { serve, type HttpBindings } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import type { Area, BankDocument } from './area.ts';
import { DemoBank, type Sms } from './bank.ts';
import type { Customer } from './customer.ts';
import { Faults, substitute, type Fault } from './faults.ts';
import { hashed } from './gate.ts';
import { inShapes, type Shape } from './shapes.ts';
import { located } from './site.ts';

export interface RunningBank {
  readonly url: string;
  readonly port: number;
  close(): Promise<void>;
}

interface Options {
  /** 0, the default: any free one. */
  port?: number;
  /** The folder of a built app, served beside the bank. */
  app?: string;
  onSms?: (sms: Sms) => void;
  /** By default all areas. */
  areas?: readonly Area[];
  /** How it writes its answers, where not in its own way. */
  shapes?: readonly Shape[];
}

export interface Asked {
  method: string;
  /** With its query, relative to `/api/`. */
  path: string;
  status: number;
  signed: boolean;
}

/** A document as `/demo/documents` lists it. */
const told = ({ id, docType, status, confirmed, body, attachments = [], customer }: BankDocument) => ({
  id,
  docType,
  status,
  confirmed,
  body,
  files: attachments.map(({ name }) => name),
  login: customer.login,
});
export type ToldDocument = ReturnType<typeof told>;

/** A customer as `/demo/customers` lists him: what he has, and no secrets. */
const toldCustomer = ({ products, templates, devices, payerDocuments }: Customer) => ({
  products,
  templates: templates.map(({ attachments = [], ...one }) => ({ ...one, files: attachments.map(({ name }) => name) })),
  devices: devices.map(({ id, name }) => ({ id, name })),
  payerDocuments,
});
export type ToldCustomer = ReturnType<typeof toldCustomer>;

/** A phone that the bank is to know without a first sign-in. */
export interface KnownPhone {
  login: string;
  name: string;
  pin: string;
}

/** A copy of a request that can still be read after its connection has closed. */
async function held(request: Request): Promise<Request> {
  const { url, method, headers } = request;
  const body = await request.arrayBuffer();
  return new Request(url, { method, headers, ...(body.byteLength && { body }) });
}

/** Starts a bank of its own, reachable from this machine only. */
export async function startBank({
  port = 0,
  app: folder,
  onSms,
  areas,
  shapes = [],
}: Options = {}): Promise<RunningBank> {
  let sent: Sms[] = [];
  let asked: Asked[] = [];
  const faults = new Faults();
  const fresh = () =>
    new DemoBank((sms) => {
      sent.push(sms);
      onSms?.(sms);
    }, areas);
  let bank = fresh();

  const app = new Hono<{ Bindings: HttpBindings }>();

  app.post('/demo/reset', (context) => {
    [sent, asked] = [[], []];
    faults.clear();
    bank = fresh();
    return context.json({});
  });
  app.get('/demo/sms', (context) => context.json(sent));
  app.get('/demo/requests', (context) => context.json(asked));
  app.get('/demo/documents', (context) => {
    const ordered = bank.documents().filter(({ received }) => !received);
    return context.json(ordered.reverse().map(told));
  });
  app.get('/demo/balances', (context) => {
    const balances = ({ products }: Customer) => products.map(({ id, balance }) => [id, Number(balance)]);
    return context.json(
      Object.fromEntries(bank.customers.map((one) => [one.login, Object.fromEntries(balances(one))])),
    );
  });
  app.get('/demo/customers', (context) =>
    context.json(Object.fromEntries(bank.customers.map((one) => [one.login, toldCustomer(one)]))),
  );
  app.post('/demo/phones', async (context) => {
    const { login, name, pin } = await context.req.json<KnownPhone>();
    const customer = bank.customers.find((one) => one.login === login);
    if (!customer) return context.notFound();
    const [id, sysuser] = [randomUUID(), randomUUID()];
    customer.devices.push({ id, sysuser, name, pin: hashed(pin, id, 'md5'), lastLogin: bank.now(), wrong: 0 });
    return context.json({ id, sysuser });
  });
  app.post('/demo/faults', async (context) => {
    faults.add(await context.req.json<Fault>());
    return context.json({});
  });
  app.delete('/demo/faults', (context) => {
    faults.clear();
    return context.json({});
  });
  app.post('/demo/settings', async (context) => context.json(bank.change(await context.req.json())));

  const ask = async (request: Request, { incoming }: HttpBindings): Promise<Response> => {
    const uri = incoming.url!;
    const path = uri.replace(/^\/api\//, '');
    const signed = / response="/.test(request.headers.get('Authorization') ?? '');
    const record: Asked = { method: request.method, path, status: 0, signed };
    asked.push(record);
    const act = async (heard: Request) => {
      const response = await located(await bank.fetch(heard, uri), heard);
      record.status ||= response.status;
      return shapes.length && uri.startsWith('/api/') ? inShapes(response, shapes) : response;
    };
    const lose = async () => {
      // A browser by itself sends a request again when nothing at all came back.
      const beginning = 'HTTP/1.1 200 OK\r\nContent-Length: 1\r\n\r\n';
      await new Promise((resolve) => incoming.socket.write(beginning, resolve));
      incoming.socket.destroy();
      return new Response();
    };

    const trouble = faults.take(request.method, path, signed);
    if (!trouble) return act(request);
    const { delay, drop, late } = trouble;
    if (delay) await wait(delay);
    if (late !== undefined) {
      const [copy, bankOfNow] = [await held(request), bank];
      void wait(late, undefined, { ref: false }).then(async () => {
        if (bank === bankOfNow) await act(copy);
      });
    }
    const instead = substitute(trouble);
    if (instead) {
      record.status = instead.status;
      return instead;
    }
    if (drop === 'after') await act(request);
    return drop || late !== undefined ? lose() : act(request);
  };
  for (const path of ['/api/*', '/cms/*', '/widget/*']) app.all(path, ({ req, env }) => ask(req.raw, env));

  if (folder) {
    app.use(serveStatic({ root: folder }));
    app.get('*', serveStatic({ root: folder, path: 'index.html' }));
  }

  const server = await new Promise<Server>((resolve, reject) => {
    const started = serve({ fetch: app.fetch, port, hostname: '127.0.0.1' }, () => resolve(started)) as Server;
    started.on('error', reject);
  });
  const { port: taken } = server.address() as AddressInfo;
  return {
    url: `http://127.0.0.1:${taken}`,
    port: taken,
    close: () =>
      new Promise((resolve) => {
        server.close(() => resolve());
        server.closeAllConnections();
      }),
  };
}
