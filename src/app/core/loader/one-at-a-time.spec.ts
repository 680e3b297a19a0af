import { expect, it, vi } from 'vitest';
import { oneAtATime } from './one-at-a-time';

it.each([
  ['has ended', 'resolve', 'fulfilled'],
  ['has failed', 'reject', 'rejected'],
] as const)('what a tap started hears the next tap once it %s', async (_, end, ends) => {
  const running = Promise.withResolvers<string>();
  const work = vi.fn(() => running.promise);
  const tap = oneAtATime(work);
  const first = tap();
  expect(await tap()).toBeUndefined();
  expect(work).toHaveBeenCalledOnce();
  running[end]('answer');
  expect((await Promise.allSettled([first]))[0].status).toBe(ends);
  void tap().catch(() => undefined);
  expect(work).toHaveBeenCalledTimes(2);
});

it('different taps may share it', async () => {
  const alone = oneAtATime(<T>(work: () => Promise<T>) => work());
  const saved = alone(() => new Promise<string>((resolve) => setTimeout(resolve, 0, 'saved')));
  expect(await alone(() => Promise.resolve(1))).toBeUndefined();
  expect(await saved).toBe('saved');
});
