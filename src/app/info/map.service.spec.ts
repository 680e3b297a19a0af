import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { CustomerSession } from '@app/core/customer/customer-session';
import { DistancePipe } from './map/distance.pipe';
import { MapService } from './map.service';
import type { MapFilter, MapUserPosition } from './map.types';

const places = [
  {
    ...{ objname: 'Дальний', typecode: '10', typeCaption: 'Банкоматы', addinfo: 'Заречье' },
    ...{ latitude: '55.9', longitude: '37.6', services: ['Выдача', 'Приём'] },
  },
  {
    objname: 'Неизвестно где',
    typecode: '10',
    typeCaption: 'Банкоматы',
    addinfo: 'Озёра',
    latitude: '',
    longitude: '',
  },
  {
    ...{ objname: 'Ближний', typecode: '10', typeCaption: 'Банкоматы', addinfo: 'Заречье' },
    ...{ latitude: 55.76, longitude: 37.6, services: 'Выдача', phone: '+7 (012) 400' },
  },
  {
    objname: 'Центральное',
    typecode: '2',
    typeCaption: 'Отделения',
    addinfo: 'Заречье',
    latitude: 55.75,
    longitude: 37.6,
  },
];

describe('MapService', () => {
  const publicGet = vi.fn();
  let service: MapService;

  beforeEach(() => {
    publicGet.mockReset().mockResolvedValue(places);
    TestBed.configureTestingModule({ providers: [{ provide: ApiService, useValue: { publicGet } }] });
    service = TestBed.inject(MapService);
  });

  const names = async (query: string, filter: Partial<MapFilter> = {}, user?: MapUserPosition): Promise<unknown> =>
    (await service.searchItems(query, { services: [], ...filter }, 'Банкоматы', user)).map(({ objname }) => objname);

  it.each<[string, Partial<MapFilter>, string[]]>([
    ['  ', {}, ['Дальний', 'Неизвестно где', 'Ближний']],
    [' ближн', {}, ['Ближний']],
    ['(012)', {}, ['Ближний']],
    ['центральное', {}, []],
    ['', { region: 'Заречье' }, ['Дальний', 'Ближний']],
    ['', { services: ['Выд'] }, []],
    ['', { services: ['Выдача'] }, ['Дальний', 'Ближний']],
    ['', { region: null, services: ['Приём', 'Выдача'] }, ['Дальний']],
  ])('finds by "%s" and %j: %j', async (query, filter, found) => {
    expect(await names(query, filter)).toEqual(found);
  });

  it('puts the nearest first, and those without coordinates last', async () => {
    const user: MapUserPosition = { position: [55.75, 37.6] };
    expect(await names('', {}, user)).toEqual(['Ближний', 'Дальний', 'Неизвестно где']);
    const [near, , unknown] = await service.searchItems('', { services: [] }, 'Банкоматы');
    expect(near.distance).toBeCloseTo(1112, -1);
    expect(unknown.distance).toBeUndefined();
  });

  it.each([
    [{}, []],
    [places[0], [places[0].typeCaption]],
  ])('takes the record %j for a list', async (record, tabs) => {
    publicGet.mockResolvedValueOnce(record);
    expect(await service.getTabsName()).toEqual(tabs);
  });

  it('orders the kinds by their number, and asks anew after an answer that is no list and after a sign-in', async () => {
    publicGet.mockResolvedValueOnce({ errorText: 'Нет' });
    await expect(service.getTabsName()).rejects.toThrow();
    expect(await service.getTabsName()).toEqual(['Отделения', 'Банкоматы']);
    expect(await service.getServices()).toEqual(['Выдача', 'Приём']);
    expect(publicGet).toHaveBeenCalledTimes(2);
    TestBed.inject(CustomerSession).resumed$.next();
    publicGet.mockResolvedValueOnce([places[0]]);
    expect(await service.getTabsName()).toEqual(['Банкоматы']);
  });
});

it.each([
  [undefined, undefined],
  [0, 0],
  [12.5, '12.5 м.'],
  [999.996, '1000 м.'],
  [1000, '1 км.'],
  [1005, '1.01 км.'],
  [1235, '1.24 км.'],
])('tells %s metres as "%s"', (metres, text) => {
  expect(new DistancePipe().transform(metres)).toBe(text);
});
