import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { NewProductsService } from './new-products.service';

it.each([
  ['cards', ['deposit', 'credit'], 'progcard'],
  ['deposits', ['card', 'credit'], 'prog_contr_fl'],
  ['credits', [], 'credit_type'],
])('a refused catalogue of %s leaves the banners %j', async (_, left, refused) => {
  const [offers, refusal] = [[{ id: 1, favourites: true }], { errorCode: 17 }];
  const api = {
    publicGet: async (path: string) => (path.endsWith(refused) ? refusal : offers),
    get: (path: string) => (path.endsWith(refused) ? Promise.reject(refusal) : Promise.resolve(offers)),
  };
  TestBed.configureTestingModule({ providers: [{ provide: ApiService, useValue: api }] });
  const asked = TestBed.inject(NewProductsService).getBanners();
  const banners = await asked.catch(() => []);
  expect(banners.map(({ type }) => type)).toEqual(left);
});
