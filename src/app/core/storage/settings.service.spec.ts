import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it } from 'vitest';
import { SettingsService } from './settings.service';

beforeEach(() => localStorage.clear());

const restarted = () => {
  TestBed.resetTestingModule();
  return TestBed.inject(SettingsService);
};

it('keeps settings between runs and tells those who follow them', async () => {
  const settings = restarted();
  const seen: unknown[] = [];
  settings.getSettingWithSub('pinLength').subscribe((value) => seen.push(value));
  await Promise.all([settings.setSetting('pinLength', 4), settings.setSetting('pinLength', 5)]);
  await settings.setSetting('enableFingerprint', true);
  expect(seen.at(-1)).toBe(5);

  const next = restarted();
  expect(await next.getAllSettings()).toEqual({ pinLength: 5, enableFingerprint: true });
  const pinLength$ = next.getSettingWithSub('pinLength');
  expect(await next.getSetting('guideVisited')).toBeUndefined();
  expect(pinLength$.value).toBe(5);

  await next.clearSettings();
  expect([pinLength$.value, await next.getSetting('pinLength')]).toEqual([undefined, undefined]);
  expect(await restarted().getSettings()).toEqual({});
});
