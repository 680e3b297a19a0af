import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { customerLeft } from '../api/silent-errors';
import { CustomerCache } from './customer-cache';
import { CustomerSession } from './customer-session';

describe('CustomerCache', () => {
  let cache: CustomerCache<string>;
  beforeEach(() => (cache = TestBed.runInInjectionContext(() => new CustomerCache<string>())));

  it('asks once, also for callers that come while it loads', async () => {
    const load = vi.fn(() => Promise.resolve('a'));
    expect(await Promise.all([cache.get('k', load), cache.get('k', load)])).toEqual(['a', 'a']);
    expect(await cache.get('k', load)).toBe('a');
    expect(load).toHaveBeenCalledOnce();
    void cache.get('k', () => Promise.resolve('b'), true);
    expect(await cache.get('k', load)).toBe('b');
  });

  it('keeps no failure, and the old value when a refresh fails', async () => {
    await expect(cache.get('k', () => Promise.reject(new Error('500')))).rejects.toThrow('500');
    expect(await cache.get('k', () => Promise.resolve('a'))).toBe('a');
    await expect(cache.get('k', () => Promise.reject(new Error('500')), true)).rejects.toThrow('500');
    expect(cache.peek('k')).toBe('a');
    expect(await cache.get('k', () => Promise.resolve('b'))).toBe('b');
  });

  it('holds the load that was started last, whichever answers last', async () => {
    const slow = Promise.withResolvers<string>();
    const first = cache.get('k', () => slow.promise);
    await cache.get('k', () => Promise.resolve('new'), true);
    slow.resolve('old');
    expect(await first).toBe('old');
    expect(cache.peek('k')).toBe('new');
  });

  it('tells an answer that comes while a newer one is asked for, also when that fails', async () => {
    const [first, second] = [Promise.withResolvers<string>(), Promise.withResolvers<string>()];
    const asked = cache.get('k', () => first.promise);
    const refreshed = cache.get('k', () => second.promise, true);
    first.resolve('a');
    await asked;
    expect(cache.peek('k')).toBe('a');
    second.reject(new Error('500'));
    await expect(refreshed).rejects.toThrow('500');
    expect(cache.peek('k')).toBe('a');
    expect(await cache.get('k', () => Promise.resolve('b'))).toBe('b');
  });

  it.each([
    ['dropped', () => cache.drop('k'), undefined],
    ['set by hand', () => cache.set('k', 'new'), 'new'],
  ])('forgets what was still on its way when the value was %s', async (_, change, expected) => {
    const late = Promise.withResolvers<string>();
    const asked = cache.get('k', () => late.promise);
    change();
    late.resolve('old');
    expect(await asked).toBe('old');
    expect(cache.peek('k')).toBe(expected);
  });

  it('gives nothing of one customer to the next', async () => {
    await cache.get('held', () => Promise.resolve('a'));
    const late = Promise.withResolvers<string>();
    const asked = cache.get('late', () => late.promise);
    TestBed.inject(CustomerSession).end();
    late.resolve('a');
    await expect(asked).rejects.toBe(customerLeft);
    expect([cache.peek('held'), cache.peek('late')]).toEqual([undefined, undefined]);
    expect(await cache.get('late', () => Promise.resolve('b'))).toBe('b');
  });
});
