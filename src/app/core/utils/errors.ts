interface Failure {
  readonly errorText?: string;
  readonly errorMessage?: string;
  readonly error?: Failure | null;
}

/** What an alert tells of a failed request. */
export function getErrorText(error: unknown): string {
  if (error === 'serviceModeEnabled') return error;
  const failure = error as Failure | null | undefined;
  return failure?.errorText || failure?.error?.errorText || 'Ошибка сервера';
}

/** As `getErrorText`, for answers that name their text in other ways too. */
export function errorMessageOf(error: unknown, fallback = 'Server error'): string {
  if (typeof error === 'string') return error || fallback;
  const failure = error as Failure | null | undefined;
  const inner = failure?.error;
  return failure?.errorText || failure?.errorMessage || inner?.errorText || inner?.errorMessage || fallback;
}
