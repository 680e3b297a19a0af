import type { ApiErrorBody, FailedAnswer, HttpAnswer } from './api.types';

/** The bank's words on a failure, whatever kind of body the request had asked for. */
export async function failedAnswer(failure: HttpAnswer): Promise<FailedAnswer> {
  const error = parsed(failure.body instanceof Blob ? await failure.body.text() : failure.body);
  return { status: failure.status, header: (name) => failure.header(name), body: error, error };
}

function parsed(body: unknown): ApiErrorBody | string {
  if (typeof body !== 'string') return (body ?? {}) as ApiErrorBody;
  try {
    return (JSON.parse(body) ?? {}) as ApiErrorBody;
  } catch {
    return body;
  }
}
