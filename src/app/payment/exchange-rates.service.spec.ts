import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { ExchangeRatesService } from './exchange-rates.service';

const api = { publicGet: vi.fn(), post: vi.fn() };
let service: ExchangeRatesService;

const record = (currCode: string, code: string, currRate: string, currScale?: string) => ({
  ...{ currCode, currIso: `iso${currCode}`, currRate, currScale },
  rateType: { code },
});
const answers = (...currencyRates: object[]) => api.publicGet.mockResolvedValueOnce({ currencyRates });
const codes = (rates: readonly { currencyCode: string }[]) => rates.map(({ currencyCode }) => currencyCode);

beforeEach(() => {
  vi.resetAllMocks();
  TestBed.configureTestingModule({ providers: [{ provide: ApiService, useValue: api }] });
  service = TestBed.inject(ExchangeRatesService);
});

it('gives one entry for each currency: dollar, euro and pound first, the others as they came', async () => {
  answers(
    record('949', 'put', '2.5', '10'),
    record('156', 'cbrf', '11.0800'),
    record('978', 'get', '90.15'),
    record('840', 'put', '79.45'),
    record('840', 'get', '77.90'),
    record('840', 'get', '1'),
    record('840', 'cbrf', '78.4000'),
  );
  expect(await service.getRates()).toEqual([
    {
      currencyName: 'iso840',
      currencyCode: '840',
      getRate: '77.90',
      putRate: '79.45',
      cbrfRate: '78.4000',
      currScale: '1',
    },
    { currencyName: 'iso978', currencyCode: '978', getRate: '90.15', currScale: '1' },
    { currencyName: 'iso949', currencyCode: '949', putRate: '2.5', currScale: '10' },
    { currencyName: 'iso156', currencyCode: '156', cbrfRate: '11.0800', currScale: '1' },
  ]);
});

it('answers from memory and renews in the background, or asks for fresh rates and reports a failure', async () => {
  const refusal = { errorCode: 1, errorText: 'Нет курсов' };
  api.publicGet.mockResolvedValueOnce(refusal);
  await expect(service.getRates()).rejects.toBe(refusal);

  answers(record('840', 'get', '1'));
  expect(codes(await service.getRates())).toEqual(['840']);
  answers(record('978', 'get', '1'));
  expect(codes(await service.getRates())).toEqual(['840']);
  await new Promise((renewed) => setTimeout(renewed));
  api.publicGet.mockRejectedValueOnce(refusal);
  expect(codes(await service.getRates())).toEqual(['978']);

  api.publicGet.mockRejectedValueOnce(refusal);
  await expect(service.getRates(true)).rejects.toBe(refusal);
  answers();
  expect(await service.getRates(true)).toEqual([]);
});

it.each([
  ['840', '2'],
  ['643', '1'],
  ['978', undefined],
])('finds the product from which an exchange of %s can be paid', async (code, id) => {
  const accounts = [
    { id: '1', currencyCode: '810' },
    { id: '2', currencyCode: '840' },
    { id: '3', currencyCode: '840' },
  ];
  api.post.mockResolvedValue({ accIdProducts: { accounts } });
  expect((await service.getSelfconvAccProduct(code))?.id).toBe(id);
});
