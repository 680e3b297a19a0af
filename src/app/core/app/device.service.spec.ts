import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it, vi } from 'vitest';
import { environment } from '@env';
import { ApiService } from '../api/api.service';
import { DeviceService } from './device.service';

const version = environment.appVersion;

afterEach(() => vi.restoreAllMocks());

const check = (agent: string, info: unknown) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent);
  TestBed.configureTestingModule({
    providers: [{ provide: ApiService, useValue: { publicGet: () => Promise.resolve(info) } }],
  });
  return TestBed.inject(DeviceService).checkVersion();
};

it.each([
  ['Android 14', { deprecatedVersionMobileAndroid: `3.9.1, ${version}` }, true, 'android'],
  ['Android 14', { deprecatedVersionMobileiOS: version }, false, 'android'],
  ['iPhone', { deprecatedVersionMobileiOS: version }, true, 'ios'],
  ['Linux', { deprecatedVersionMobileiOS: `${version}1` }, false, 'ios'],
  ['iPhone', { deprecatedVersionMobileiOS: [version] }, false, 'ios'],
])('on %s with %j the version is outdated: %s', async (agent, info, isDeprecated, os) => {
  expect(await check(agent, info)).toMatchObject({ isDeprecated, os, currentVersion: version });
});

it('says nothing when the bank says nothing', async () => {
  expect(await check('iPhone', '')).toBeUndefined();
});
