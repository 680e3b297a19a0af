import { TestBed } from '@angular/core/testing';
import { environment } from '@env';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ServerSettingsService } from '../settings/server-settings.service';
import { CmsService } from './cms.service';

const ask = vi.fn<typeof fetch>();
const getSettingValue = vi.fn();
let cms: CmsService;

beforeEach(() => {
  vi.resetAllMocks();
  vi.stubGlobal('fetch', ask);
  ask.mockImplementation(async () =>
    Response.json({ fields: { name: {}, index: {} }, entries: [{ name: 'Справка', _id: '1' }] }),
  );
  getSettingValue.mockResolvedValue({ 'CMS/CMS_URL_COCKPIT': 'https://cms' });
  TestBed.configureTestingModule({ providers: [{ provide: ServerSettingsService, useValue: { getSettingValue } }] });
  cms = TestBed.inject(CmsService);
});
afterEach(() => vi.unstubAllGlobals());

it('reads a collection from where the bank keeps it, without the bookkeeping', async () => {
  expect(await cms.getCollection('References')).toStrictEqual([{ name: 'Справка', index: undefined }]);
  getSettingValue.mockResolvedValue({ 'CMS/CMS_URL_COCKPIT': '' });
  await cms.getCollection('References');
  expect(ask.mock.calls).toEqual([
    ['https://cms/api/collections/get/References'],
    [`${environment.CMS_URL}/api/collections/get/References`],
  ]);
});

it('has nothing to show while the content service fails, until the next sign-in', async () => {
  ask.mockResolvedValueOnce(new Response('', { status: 500 }));
  expect([await cms.getCollectionFromCache('References'), await cms.getCollectionFromCache('References')]).toEqual([
    [],
    [],
  ]);
  cms.resetCollectionCache();
  expect(await cms.getCollectionFromCache('References')).toHaveLength(1);
});
