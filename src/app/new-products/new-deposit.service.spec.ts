import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { ProductsService } from '@app/accounts/products.service';
import { NewDepositService } from './new-deposit.service';

it.each([
  ['on demand', '0', { validDay: '0' }, true],
  ['for its own term', '0', { validDay: '181', validDayFrom: '', validDayTo: '' }, false],
  ['for a term to choose', '1', { validDay: '', validDayFrom: '91', validDayTo: '181' }, false],
])('a deposit %s is offered as such, below a higher rate', async (_, value, terms, isDemand) => {
  const api = {
    publicGet: vi.fn().mockResolvedValue([
      { id: '1', percentValue: '5', minAmount: '10 000,00', ...terms },
      { id: '2', percentValue: '9', validDay: '0' },
    ]),
    post: vi.fn().mockResolvedValue({ selectDepositDocSettings: { name: 'SELECT_ANY_PERIOD', value } }),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiService, useValue: api },
      { provide: ProductsService, useValue: {} },
    ],
  });
  const service = TestBed.inject(NewDepositService);
  const { deposits } = await service.getDeposits();
  expect(deposits).toMatchObject([{ id: 2 }, { id: 1, isDemand, minAmount: 10_000 }]);
  // The banners follow.
  expect(await service.getCatalogue()).toMatchObject([{ id: 2 }, { id: 1 }]);
});
