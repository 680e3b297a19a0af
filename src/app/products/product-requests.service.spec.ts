import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { UserDataService } from '@app/core/customer/user-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ProductsService } from '@app/accounts/products.service';
import type { Product, ProductType } from '@app/accounts/products.types';
import { ProductRequestsService } from './product-requests.service';

const product = (id: string, productType: ProductType, balance: string, fields: Partial<Product> = {}): Product => ({
  id,
  productType,
  balance,
  currencyCode: '810',
  number: `408${id}`,
  ...fields,
});

describe('ProductRequestsService', () => {
  const get = vi.fn();
  const post = vi.fn();
  const getServiceData = vi.fn();
  const isEnabledSetting = vi.fn();
  const showAlert = vi.fn();
  const held = [product('1', 'account', '100'), product('2', 'account', '0'), product('3', 'card', '5')];
  let requests: ProductRequestsService;

  beforeEach(() => {
    vi.resetAllMocks();
    const products = {
      getProducts: () => Promise.resolve(held),
      prepareProducts: ProductsService.prototype.prepareProducts,
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: ApiService, useValue: { get, post } },
        { provide: UserDataService, useValue: { getServiceData } },
        { provide: ServerSettingsService, useValue: { isEnabledSetting } },
        { provide: AlertsService, useValue: { showAlert } },
        { provide: NavigationService, useValue: {} },
        { provide: ProductsService, useValue: products },
      ],
    });
    requests = TestBed.inject(ProductRequestsService);
  });

  const dollars = { currencyCode: '840' };
  const sharing = (cardNumber: string) =>
    product('9', 'card', '5', { number: held[2].number, cardNumber, generalCardNumber: '*1' });
  it.each<[string, Product, object, boolean, string[], number]>([
    ['an empty account', held[1], {}, true, [], 1],
    ['an account whose balance is an empty text', product('9', 'account', ''), {}, true, [], 1],
    ['an account with money', held[0], { accounts: held }, true, ['2', '3'], 2],
    [
      'rubles by their other code',
      product('9', 'card', '1', { currencyCode: '643' }),
      { cards: held[2] },
      true,
      ['3'],
      2,
    ],
    ['one whose only other product is a card on it', held[0], { cards: { ...held[2], number: '4081' } }, false, [], 1],
    ['dollars without a dollar account', product('9', 'deposit', '7', dollars), { accounts: held }, false, [], 1],
    ['a card with money', held[2], {}, false, [], 1],
    ['an empty card', product('9', 'card', '0.00'), {}, true, [], 2],
    ['an empty card, if more comes', product('9', 'card', '0.00'), { accounts: held }, true, ['1', '2', '3'], 2],
    ['a credit card that owes nothing', product('9', 'card', '70', { vid: '5', limit: '70.00' }), {}, true, [], 2],
    ['a credit card that owes all', product('9', 'card', '0', { vid: '5', limit: '70.00' }), {}, false, [], 1],
    ['an additional card, which leaves it on the account', sharing('*2'), { cards: held[2] }, true, [], 2],
    ['the main card of such an account', sharing('*1'), { cards: held[2] }, false, [], 1],
  ])('finds out where the money of %s can go', async (_, closed, endAccIdProducts, result, targets, asked) => {
    get.mockImplementation((path: string) =>
      Promise.resolve(path.endsWith('setup') ? { docSettings: { name: 'INFO_MESSAGE' } } : { endAccIdProducts }),
    );
    const data = await requests.closeProduct(closed);
    expect(data.result).toBe(result);
    expect(data.navParams.endAccIdCards.map(({ id }) => id)).toEqual(targets);
    expect(data.navParams.accIdCards).not.toContain(closed);
    expect(data.navParams.docSettings).toHaveLength(result ? 1 : 0);
    expect(get).toHaveBeenCalledTimes(asked);
  });

  it.each([
    ['is on', () => Promise.resolve(true), ['Отмена', 'Открыть счет']],
    ['is off', () => Promise.resolve(false), ['Отмена']],
    ['is unknown', () => Promise.reject(new Error('500')), ['Отмена']],
  ])('offers an account for the money when the switch %s', async (_, answer, buttons) => {
    isEnabledSetting.mockImplementation(answer);
    await requests.showProductCloseError(product('1', 'deposit', '5'));
    const [{ message, buttons: shown }] = showAlert.mock.lastCall!;
    expect(message).toBe('У Вас нет доступных счетов для перевода средств с закрываемого вклада.');
    expect(shown.map(({ text }: { text: string }) => text)).toEqual(buttons);
  });

  it.each([
    ['1', [{ value: 'lost', caption: 'Потеряна' }]],
    ['true', [{ value: 'lost', caption: 'Потеряна' }]],
    ['0', undefined],
  ])('gives reasons for a lock when the bank has a list: %s', async (value, reasons) => {
    post.mockResolvedValue({ docSettings: { name: 'USE_LOCK_CARD_REASONS', value } });
    getServiceData.mockResolvedValue([{ code: 'lost', caption: 'Потеряна' }]);
    expect((await requests.getLockCardData()).reasons).toEqual(reasons);
    expect(getServiceData).toHaveBeenCalledTimes(reasons ? 1 : 0);
  });
});
