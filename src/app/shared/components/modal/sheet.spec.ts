import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { Sheet } from './sheet';

describe('Sheet', () => {
  const closed = vi.fn();
  let sheet: Sheet;

  beforeEach(() => {
    vi.useFakeTimers();
    closed.mockClear();
    sheet = TestBed.runInInjectionContext(() => new Sheet(() => 400, closed));
  });
  afterEach(() => vi.useRealTimers());

  it('springs back from 100 px in ten growing steps', () => {
    sheet.push(100);
    sheet.release();
    const way = [sheet.offset()];
    while (sheet.moving) {
      vi.advanceTimersByTime(10);
      way.push(sheet.offset());
    }
    expect(way).toEqual([98, 94, 88, 80, 70, 58, 44, 28, 10, 0]);
    expect(closed).not.toHaveBeenCalled();
  });

  it('slides out from 101 px, ignoring drags, and reports it once', () => {
    sheet.push(101);
    sheet.release();
    sheet.push(5);
    sheet.slideOut();
    expect(sheet.offset()).toBe(103);
    vi.advanceTimersByTime(1000);
    expect(sheet.offset()).toBe(400);
    expect(closed).toHaveBeenCalledOnce();
  });

  it('never rises above its place', () => {
    sheet.push(-50);
    expect(sheet.offset()).toBe(0);
  });

  it('reports at once when it is already out', () => {
    sheet.push(500);
    sheet.release();
    expect(closed).toHaveBeenCalledOnce();
  });
});
