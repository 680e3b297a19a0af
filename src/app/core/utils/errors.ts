interface Failure {
  readonly errorText?: string;
  readonly errorMessage?: string;
  readonly error?: Failure | null;
}

/** A whole HTML page, which a gateway sends in place of words. */
export const isPage = (text: unknown): boolean => typeof text === 'string' && /^\s*<(!doctype html|html)/i.test(text);

const words = (text?: string): string => (isPage(text) ? '' : (text ?? ''));

/** What an alert tells of a failed request. */
export function getErrorText(error: unknown): string {
  if (error === 'serviceModeEnabled') return error;
  const failure = error as Failure | null | undefined;
  return words(failure?.errorText) || words(failure?.error?.errorText) || 'Ошибка сервера';
}

/** As `getErrorText`, for answers that name their text in other ways too. */
export function errorMessageOf(error: unknown, fallback = 'Server error'): string {
  if (typeof error === 'string') return words(error) || fallback;
  const failure = error as Failure | null | undefined;
  const texts = [failure, failure?.error].flatMap((one) => [one?.errorText, one?.errorMessage]);
  return texts.map(words).find(Boolean) ?? fallback;
}
