import { Client } from './client.ts';
import { startBank, type RunningBank } from './server.ts';
import type { Area } from './area.ts';

/** A bank of its own for one test, and its doors. */
export async function testBank(areas?: readonly Area[]) {
  const bank: RunningBank = await startBank({ areas });
  const door = async (path: string, body?: object) => {
    const answer = await fetch(`${bank.url}/demo/${path}`, body && { method: 'POST', body: JSON.stringify(body) });
    return answer.json();
  };
  return {
    url: bank.url,
    close: () => bank.close(),
    door,
    customer: (login = 'demo', password = 'Demo2026!') => new Client(bank.url, `username="${login}"`, password),
    /** The code of the newest SMS. */
    code: async (): Promise<string> => (await door('sms')).at(-1).code,
  };
}

export type TestBank = Awaited<ReturnType<typeof testBank>>;

/** Confirms a document with the code that was sent for it. */
export async function confirm(bank: TestBank, customer: Client, docId: string): Promise<unknown> {
  await customer.ask('GET', `rest/personal/document/confirmation/request?doc_id=${docId}`);
  const body = { type: 'NOTIFY', docId, result: await bank.code() };
  return customer.ask('PUT', 'rest/personal/document/confirmation/check/v2', body);
}
