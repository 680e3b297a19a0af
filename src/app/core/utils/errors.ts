interface Failure {
  readonly errorText?: string;
  readonly errorMessage?: string;
  readonly warningText?: string;
  readonly error?: Failure | null;
}

/** A whole HTML page, which a gateway sends in place of words. */
export const isPage = (text: unknown): boolean => typeof text === 'string' && /^\s*<(!doctype html|html)/i.test(text);

const words = (text?: string): string => (isPage(text) ? '' : (text ?? ''));

/** The bank's words in the members that it names them by, else the fallback: `failureText` finds more. */
export function errorMessageOf(error: unknown, fallback = 'Server error'): string {
  if (typeof error === 'string') return words(error) || fallback;
  const failure = error as Failure | null | undefined;
  const texts = [failure, failure?.error].flatMap((one) => [one?.errorText, one?.errorMessage, one?.warningText]);
  return texts.map(words).find(Boolean) ?? fallback;
}

/**
 * What an alert tells of any failure: the bank's words wherever its answer holds them, also when the whole answer is a
 * text. A gateway's page, or its few English words, tell the customer nothing.
 */
export function failureText(error: unknown, fallback = 'Ошибка сервера'): string {
  const failure = error as { error?: unknown; message?: unknown } | null | undefined;
  const told = typeof error === 'string' ? '' : errorMessageOf(error, '');
  return told || [error, failure?.error, failure?.message].find(isRussian) || fallback;
}

const isRussian = (text: unknown): text is string => typeof text === 'string' && /^[^<]*[а-яё]/i.test(text);

/** Whether the failure is the bank's own answer, and not a lost connection or a gateway's page. */
export const isAnswer = (error: unknown): boolean => {
  const { errorCode, errorText, errorMessage, warningText } = (error ?? {}) as Record<string, unknown>;
  return !!(errorCode || errorText || errorMessage || warningText);
};
