import { EMPTY, exhaustMap, firstValueFrom, first, fromEvent, merge, takeUntil, timer } from 'rxjs';
import { silentErrors } from '@app/core/api/silent-errors';

/** In ms. */
const pollEvery = 2000;

/** In ms: so long the bank may take, however few the requests are. */
const patience = 10_000;

/** How often the bank is asked within that many seconds; five times by default. */
export const readsIn = (seconds?: number): number => (Number(seconds) ? (Number(seconds) * 1000) / pollEvery : 5);

export interface PollOptions {
  /** How often the bank is asked at most; a fraction counts as one more time. */
  readonly times: number;
  /** In ms: the wait before the first request. */
  readonly after?: number;
  readonly stop?: AbortSignal;
}

/**
 * Asks the bank every two seconds, never while a request is on its way, until the answer is final or the attempts or
 * their time are used up, and delivers the last answer. A failed request counts as "not final yet"; the poll fails only
 * when none was answered.
 */
export async function poll<T>(
  ask: () => Promise<T>,
  isFinal: (answer: T) => boolean,
  { times, after = pollEvery, stop }: PollOptions,
): Promise<T> {
  stop?.throwIfAborted();
  const answers: T[] = [];
  let failure: unknown;
  const asked = timer(after, pollEvery).pipe(
    exhaustMap(async () => {
      try {
        const answer = await ask();
        answers.push(answer);
        return isFinal(answer);
      } catch (error) {
        if (silentErrors.includes(error)) throw error;
        failure = error;
        return false;
      }
    }),
    first((isOver, index) => isOver || index + 1 >= times),
  );
  const end = merge(timer(after + Math.max(times * pollEvery, patience)), stop ? fromEvent(stop, 'abort') : EMPTY);
  await firstValueFrom(asked.pipe(takeUntil(end)), { defaultValue: true });
  if (!answers.length) throw failure;
  return answers.at(-1)!;
}
