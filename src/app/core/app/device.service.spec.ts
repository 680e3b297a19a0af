import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it, vi } from 'vitest';
import { ApiService } from '../api/api.service';
import { DeviceService } from './device.service';

afterEach(() => vi.restoreAllMocks());

const check = (agent: string, info: unknown) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent);
  TestBed.configureTestingModule({
    providers: [{ provide: ApiService, useValue: { publicGet: () => Promise.resolve(info) } }],
  });
  return TestBed.inject(DeviceService).checkVersion();
};

it.each([
  ['Android 14', { deprecatedVersionMobileAndroid: '3.9.1, 4.0.312' }, true, 'android'],
  ['Android 14', { deprecatedVersionMobileiOS: '4.0.312' }, false, 'android'],
  ['iPhone', { deprecatedVersionMobileiOS: '4.0.312' }, true, 'ios'],
  ['Linux', { deprecatedVersionMobileiOS: '4.0.3121' }, false, 'ios'],
  ['iPhone', { deprecatedVersionMobileiOS: ['4.0.312'] }, false, 'ios'],
])('on %s with %j the version is outdated: %s', async (agent, info, isDeprecated, os) => {
  expect(await check(agent, info)).toMatchObject({ isDeprecated, os, currentVersion: '4.0.312' });
});

it('says nothing when the bank says nothing', async () => {
  expect(await check('iPhone', '')).toBeUndefined();
});
