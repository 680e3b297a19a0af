import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { DcService } from './dc.service';

const api = { get: vi.fn(), post: vi.fn(), delete: vi.fn() };
let service: DcService;

beforeEach(() => {
  vi.resetAllMocks();
  TestBed.configureTestingModule({ providers: [{ provide: ApiService, useValue: api }] });
  service = TestBed.inject(DcService);
});

it.each([
  [undefined, [{ items: [] }], 1],
  [[{ caption: 'А' }, { code: 'b' }], [{ caption: 'А', items: [] }, { code: 'b' }], 1],
  [{ code: 'a' }, [{ code: 'a', items: [{ kind: 'visa' }] }], 2],
])('the groups %j come with the templates of the first', async (groups, expected, requests) => {
  api.get.mockResolvedValueOnce(groups).mockResolvedValueOnce({ kind: 'visa' });
  expect(await service.getTemplates()).toEqual(expected);
  expect(api.get).toHaveBeenCalledTimes(requests);
});

it('lets no id, code, kind or name lead to another path', async () => {
  const odd = 'a/b?c';
  await service.getGroupItems(odd);
  await service.getDocByTemplate(odd);
  await service.getDcDocById(odd);
  await service.attachDocFile(odd, { group: odd, index: 1, field: odd, name: 'a.pdf', file: new File([], 'a.pdf') });
  await service.deleteDocument(odd);
  const paths = [api.get, api.post, api.delete].flatMap(({ mock }) => mock.calls.map(([path]) => path as string));
  expect(paths.map((path) => path.replaceAll('a%2Fb%3Fc', '*'))).toEqual([
    'rest/personal/doc_maker/template/group/*',
    'rest/personal/doc_maker/doc_by_template/*',
    'rest/personal/doc_maker/doc/*/last_version',
    'rest/personal/doc_maker/attach/*/*/1/*',
    'rest/personal/delete/document/*',
  ]);
});

it('asks for a page by local days, and takes one record for a list', async () => {
  api.post.mockResolvedValue({ list: { id: '1' } });
  const period = { beginDate: new Date(2027, 2, 1, 0, 10), endDate: new Date(2027, 2, 5, 23, 50) };
  expect(await service.getDcList(period)).toEqual([{ id: '1' }]);
  expect(api.post).toHaveBeenCalledWith('rest/personal/pageable/document/visual/page', {
    docModule: 'doc_maker',
    docType: 'veltrane_document',
    filter: { dateTo: '2027-03-05', dateFrom: '2027-03-01' },
    page: { number: 0, size: 15 },
    sorting: [{ field: 'docDate', order: 'DESC' }],
  });
});

it('searches for an empty text, too', async () => {
  api.post.mockResolvedValue({ code: '7', caption: 'Лесная', description: 'дом 61' });
  const context = { groupCode: 'about', templateId: '3', fieldName: 'branch' };
  const found = await service.createContextFunction(context)('');
  expect(found).toEqual([{ value: '7', caption: 'Лесная', description: 'дом 61' }]);
  expect(api.post.mock.lastCall?.[1]).toEqual({ ...context, fieldValue: '' });
  api.post.mockResolvedValue('');
  expect(await service.getContextSearch(context, 'нет')).toEqual([]);
});

it('fails when a deletion is answered with an error text', async () => {
  api.delete.mockResolvedValue({ errorText: 'Документ уже в работе' });
  await expect(service.deleteDocument('1')).rejects.toEqual({ errorText: 'Документ уже в работе' });
});
