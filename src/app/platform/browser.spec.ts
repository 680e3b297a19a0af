import { afterEach, expect, it, vi } from 'vitest';
import { openOutside, opened$ } from './browser';

afterEach(() => vi.restoreAllMocks());

it.each([
  ['https://bank.example/rates?day=1', true],
  ['  http://bank.example ', true],
  ['bank100000000007://qr.example/AS1', true],
  ['tel:+74950000000', true],
  ['javascript:alert(1)', false],
  [' java\nscript:alert(1)', false],
  ['JavaScript:alert(1)', false],
  ['data:text/html,<script>alert(1)</script>', false],
  ['file:///data/data/bank/store', false],
  ['content://com.android.contacts/1', false],
  ['intent://x#Intent;scheme=bank;end', false],
  ['/relative', false],
  ['', false],
])('opens the link %j: %s', async (link, passes) => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  const seen: string[] = [];
  const watch = opened$.subscribe((url) => seen.push(url));
  expect(await openOutside(link)).toBe(passes);
  watch.unsubscribe();
  expect(seen).toHaveLength(passes ? 1 : 0);
  if (!passes) expect(open).not.toHaveBeenCalled();
});
