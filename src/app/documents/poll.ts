import {
  NEVER,
  type Observable,
  type ObservableInput,
  exhaustMap,
  filter,
  first,
  firstValueFrom,
  fromEvent,
  map,
  merge,
  startWith,
  switchMap,
  takeUntil,
  timer,
} from 'rxjs';
import { silentErrors } from '@app/core/api/silent-errors';

const pollIntervalMs = 2000;

/** The bank may take so long, however few the requests are. */
const minPollMs = 10_000;

/** A first answer that is still on its way then may take so much longer. */
const firstAnswerMs = 20_000;

/** How often the bank is asked within that many seconds; five times by default. */
export const readsIn = (seconds?: number): number => (Number(seconds) ? (Number(seconds) * 1000) / pollIntervalMs : 5);

export interface PollOptions {
  /** How often the bank is asked at most; a fraction counts as one more time. */
  readonly times: number;
  readonly firstDelayMs?: number;
  readonly stop?: AbortSignal;
}

/**
 * Asks the bank every two seconds, never while a request is on its way, until the answer is final or the attempts or
 * their time are used up, and delivers the last answer. A failed request counts as "not final yet"; the poll fails only
 * when none was answered. For the first answer it waits longer: without it the customer would be told nothing.
 *
 * Out of view the phone may stop the app. So a customer who comes back is told nothing before the bank has been asked
 * once more, even if all attempts are used up, and a request from before is no longer waited for.
 */
export async function poll<T>(
  ask: () => Promise<T>,
  isFinal: (answer: T) => boolean,
  { times, firstDelayMs = pollIntervalMs, stop }: PollOptions,
): Promise<T> {
  stop?.throwIfAborted();
  const answers: T[] = [];
  let failure: unknown;
  let left = times;
  let asking = Promise.resolve(false);
  const question = async (): Promise<boolean> => {
    left -= 1;
    try {
      const answer = await ask();
      answers.push(answer);
      return isFinal(answer);
    } catch (error) {
      if (silentErrors.includes(error)) throw error;
      failure = error;
      return false;
    }
  };
  /** The time is up. What is on its way is waited for only when nothing was answered yet. */
  const lastChance = (): ObservableInput<unknown> => (answers.length ? [true] : merge(asking, timer(firstAnswerMs)));
  /** Whether an answer was final. */
  const questions = (wait: number): Observable<boolean> =>
    timer(wait, pollIntervalMs).pipe(
      exhaustMap(() => (asking = question())),
      takeUntil(timer(wait + Math.max(left * pollIntervalMs, minPollMs)).pipe(switchMap(lastChance))),
      first((isOver) => isOver || left <= 0, false),
    );
  const returns = fromEvent(document, 'visibilitychange').pipe(
    filter(() => !document.hidden),
    map(() => 0),
  );
  const asked = returns.pipe(
    startWith(firstDelayMs),
    switchMap(questions),
    first((isOver) => isOver || !document.hidden),
  );
  await firstValueFrom(asked.pipe(takeUntil(stop ? fromEvent(stop, 'abort') : NEVER)), { defaultValue: true });
  if (!answers.length) throw failure;
  return answers.at(-1)!;
}
