/** Trouble on the way to the bank. With neither `status`, `body`, `page` nor `drop` the answer is only slow. */
export interface Fault {
  method?: string;
  /** The beginning of the address below `/api/`, or of the whole one when it begins with a slash; "" hits everything. */
  path: string;
  /** How many requests it hits: 1 without it. */
  times?: number;
  /** Milliseconds before anything happens. */
  delay?: number;
  /** An answer that isn't the bank's: a record goes as JSON, a text as it is. The bank never hears of the request. */
  status?: number;
  body?: unknown;
  /** The same, with a gateway's HTML page; its status is 200 without one. */
  page?: true;
  /** Loses the connection before or after the bank did its work. */
  drop?: 'before' | 'after';
  /**
   * The bank does its work so many milliseconds later, when nobody listens any more: the connection is lost, or
   * `status`, `body` or `page` has come in place of the answer.
   */
  late?: number;
  /** Also hits requests that only ask for a challenge, as each sign-in begins. Others are spared. */
  unsigned?: true;
}

const page = `<!DOCTYPE html>
<html lang="ru"><head><meta charset="utf-8"><title>Технические работы</title></head>
<body><h1>Сервис временно недоступен</h1><hr><center>gateway/1.4</center></body></html>
`;

/** What comes in place of the bank's answer, if anything. */
export function substitute({ status, body, page: html, drop }: Fault): Response | undefined {
  if (drop || (!status && body === undefined && !html)) return undefined;
  const options = { status: status ?? 200 };
  if (html) return new Response(page, { ...options, headers: { 'Content-Type': 'text/html; charset=utf-8' } });
  return typeof body === 'string' ? new Response(body, options) : Response.json(body ?? {}, options);
}

/** The troubles that wait for their requests. */
export class Faults {
  #waiting: Fault[] = [];

  add(fault: Fault): void {
    this.#waiting.push({ ...fault });
  }

  clear(): void {
    this.#waiting = [];
  }

  /** The fault that hits this request, if any. */
  take(method: string, path: string, signed: boolean): Fault | undefined {
    const spared = path.startsWith('rest/personal/') && !signed;
    const found = this.#waiting.find(
      (one) =>
        (one.method ?? method).toUpperCase() === method && path.startsWith(one.path) && (!spared || one.unsigned),
    );
    if (!found) return undefined;
    found.times = (found.times ?? 1) - 1;
    if (found.times <= 0) this.#waiting.splice(this.#waiting.indexOf(found), 1);
    return found;
  }
}
