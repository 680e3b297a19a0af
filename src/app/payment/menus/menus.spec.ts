import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { TransferToPeoplePage } from './transfer-to-people.page';
import { YourselfPage } from './yourself.page';

const api = { get: vi.fn(), post: vi.fn() };
const alerts = { showFailure: vi.fn() };

/** The choices that the page offers once the bank has answered. */
async function choices(page: typeof TransferToPeoplePage | typeof YourselfPage): Promise<string[]> {
  TestBed.overrideComponent(page, { set: { template: '', imports: [] } });
  const { componentInstance } = TestBed.createComponent<TransferToPeoplePage | YourselfPage>(page);
  await new Promise((resolve) => setTimeout(resolve));
  return componentInstance.actions().map(({ type }) => type);
}

beforeEach(() => {
  vi.resetAllMocks();
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiService, useValue: api },
      { provide: AlertsService, useValue: alerts },
      { provide: NavigationService, useValue: {} },
    ],
  });
});

describe('the ways to send rubles to people', () => {
  const always = ['bankCard', 'bankAccount', 'anotherBankAccount'];

  it.each([
    ['1', ['phone', ...always]],
    ['true', ['phone', ...always]],
    ['0', always],
    [undefined, always],
  ])('with the phone direction %s', async (value, expected) => {
    api.post.mockResolvedValue({ docSettings: value && { name: 'SHOW_PHONE_DIRECTION', value } });
    expect(await choices(TransferToPeoplePage)).toEqual(expected);
    expect(api.post.mock.calls).toEqual([['rest/personal/document/create/pay_transfer_rur', {}]]);
  });

  it('remain when the bank does not answer', async () => {
    api.post.mockRejectedValue({ errorText: 'Нет связи' });
    expect(await choices(TransferToPeoplePage)).toEqual(always);
    expect(alerts.showFailure).toHaveBeenCalledWith({ errorText: 'Нет связи' });
  });
});

it.each([
  ['on', () => Promise.resolve({ 'PAY/SELF_FREE': '1' }), ['current', 'another']],
  ['off', () => Promise.resolve({ 'PAY/SELF_FREE': '0' }), ['another']],
  ['unknown', () => Promise.reject(new Error()), ['current', 'another']],
])('offers own accounts while they are %s', async (_, answer, expected) => {
  api.get.mockImplementation(answer);
  expect(await choices(YourselfPage)).toEqual(expected);
});
