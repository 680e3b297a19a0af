import { firstValueFrom, first, fromEvent, mergeMap, takeUntil, timer } from 'rxjs';
import { silentErrors } from '@app/core/api/silent-errors';

/** In ms. */
const pollEvery = 2000;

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
 * Asks the bank every two seconds until the answer is final or the attempts are used up, and delivers the last answer.
 * A failed request counts as "not final yet"; the poll fails only when none was answered.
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
    mergeMap(async () => {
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
  await firstValueFrom(stop ? asked.pipe(takeUntil(fromEvent(stop, 'abort'))) : asked, { defaultValue: true });
  if (!answers.length) throw failure;
  return answers.at(-1)!;
}
