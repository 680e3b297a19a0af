import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiErrorsService } from '@app/core/api/api-errors.service';
import { ApiService } from '@app/core/api/api.service';
import { customerLeft } from '@app/core/api/silent-errors';
import { CustomerSession } from '@app/core/customer/customer-session';
import { SettingsService } from '@app/core/storage/settings.service';
import { ProductsService } from './products.service';
import type { Product } from './products.types';

const card = (id: string, fields: Partial<Product> = {}): Partial<Product> => ({
  id,
  status: 'new',
  cardNumber: `220012******${id}`,
  generalCardNumber: `220012******${id}`,
  ...fields,
});
const account = (id: string, fields: Partial<Product> = {}): Partial<Product> => ({ id, status: 'new', ...fields });

describe('ProductsService', () => {
  const get = vi.fn();
  const put = vi.fn();
  const post = vi.fn();
  let withBlocked: BehaviorSubject<boolean | undefined>;
  let products: ProductsService;

  beforeEach(() => {
    vi.resetAllMocks();
    withBlocked = new BehaviorSubject<boolean | undefined>(undefined);
    TestBed.configureTestingModule({
      providers: [
        { provide: ApiService, useValue: { get, put, post } },
        { provide: SettingsService, useValue: { getSettingWithSub: () => withBlocked } },
      ],
    });
    products = TestBed.inject(ProductsService);
  });
  afterEach(() => vi.useRealTimers());

  const load = (answer: object): Promise<readonly Product[]> => {
    get.mockResolvedValueOnce(answer);
    return products.getProducts(true);
  };
  const shown = () => products.productsList()?.map(({ title, items }) => [title, ...items.map(({ info }) => info)]);

  it('tells that the bank has ended his session, and nothing of an earlier one', async () => {
    const ended = 'No auth info provided';
    const told = vi.fn();
    TestBed.inject(ApiErrorsService).goToLoginPage.subscribe(told);
    const late = Promise.withResolvers<object>();
    get.mockReturnValueOnce(late.promise);
    const before = products.getProducts();
    // He has signed in anew.
    products.clearProducts();
    await load({ cards: card('1001') });
    late.reject(ended);
    await expect(before).rejects.toBe(ended);
    expect(told).not.toHaveBeenCalled();

    get.mockRejectedValueOnce(ended);
    await expect(products.getProducts(true)).rejects.toBe(ended);
    expect(told).toHaveBeenCalledOnce();
  });

  it.each([
    [
      'one record without its list',
      { cards: { id: '7' }, accounts: [{ id: '1' }, { id: '2' }] },
      'card 7, account 1, account 2',
    ],
    [
      'cards wherever they stand',
      { accounts: { id: '1' }, credits: { id: '2' }, cards: [{ id: '3' }] },
      'card 3, account 1, credit 2',
    ],
    ['groups that are absent', { cards: undefined, deposits: null, accounts: [], credits: {} }, ''],
    ['nothing', null, ''],
  ])('makes one list of %s', (_, groups, expected) => {
    const list = products.prepareProducts(groups);
    expect(list.map(({ productType, id }) => `${productType} ${id}`).join(', ')).toBe(expected);
    expect(list.every(({ id }) => typeof id === 'string')).toBe(true);
  });

  it('reads sums and rates as texts, so that a 0 is shown', () => {
    const [credit] = products.prepareProducts({ credits: { id: '1', balance: 0, creditInformation: { fine: 0 } } });
    expect(credit).toMatchObject({ balance: '0', creditInformation: { fine: '0' } });
  });

  it.each([
    ['1', true],
    [1, true],
    ['true', true],
    ['false', false],
    [undefined, false],
  ])('takes %o for a virtual card: %s', (isVirtual, expected) => {
    expect(products.prepareProducts({ cards: { id: '1', isVirtual } })[0].isVirtual).toBe(expected);
  });

  describe('keeps the list', () => {
    it('and asks once for everybody who waits for it', async () => {
      get.mockResolvedValue({ cards: [card('1001'), card('1002')] });
      await Promise.all([products.getProducts(), products.hasProducts(), products.getProduct('1001')]);
      expect((await products.getProduct('1002'))?.id).toBe('1002');
      expect(get).toHaveBeenCalledOnce();
    });

    it('but asks again after an empty answer', async () => {
      get.mockResolvedValue(null);
      expect(await products.hasProducts()).toBe(false);
      expect(products.productsList()).toEqual([]);
      await products.getProducts();
      expect(get).toHaveBeenCalledTimes(2);
    });

    it('and knows of it while it comes anew', async () => {
      await load({ cards: card('1001') });
      products.clearProducts();
      get.mockReturnValueOnce(new Promise(() => undefined));
      expect(await products.hasProducts()).toBe(true);
    });

    it('that was asked for last, whichever answer is the last', async () => {
      const slow = Promise.withResolvers<object>();
      get.mockReturnValueOnce(slow.promise);
      const first = products.getProducts(true);
      await load({ cards: card('1002') });
      slow.resolve({ cards: card('1001') });
      await first;
      expect(products.getProductById('1001')).toBeUndefined();
      expect(products.getProductById('1002')).toBeDefined();
    });

    it('that comes while a newer one is asked for, though that fails', async () => {
      const [first, second] = [Promise.withResolvers<object>(), Promise.withResolvers<object>()];
      get.mockReturnValueOnce(first.promise).mockReturnValueOnce(second.promise);
      const loads = Promise.allSettled([products.getProducts(), products.getProducts(true)]);
      first.resolve({ cards: card('1001') });
      second.reject({ errorText: 'Нет связи' });
      await loads;
      expect(products.productCards()).toHaveLength(1);
    });

    it('but not from before a payment while the new balances are on their way', async () => {
      const [first, second] = [Promise.withResolvers<object>(), Promise.withResolvers<object>()];
      get.mockReturnValueOnce(first.promise).mockReturnValue(second.promise);
      const before = products.getProducts();
      products.resetProductsCacheTimer();
      const after = Promise.allSettled([products.getProducts(true), products.getProducts(true)]);
      first.resolve({ cards: card('1001') });
      await new Promise((resolve) => setTimeout(resolve));
      expect(products.getProductById('1001')).toBeUndefined();
      second.reject({ errorText: 'Нет связи' });
      await Promise.all([before, after]);
      expect([products.cleanCache, products.productCards()?.length]).toEqual([true, 1]);
    });

    it('but none that was asked for before the products were to be forgotten', async () => {
      const late = Promise.withResolvers<object>();
      get.mockReturnValueOnce(late.promise);
      const asked = products.getProducts();
      products.clearProducts();
      late.resolve({ cards: card('1001') });
      await asked;
      expect(products.productCards()).toBeUndefined();
    });

    it('through a failure, still marked as stale', async () => {
      await load({ cards: card('1001') });
      products.resetProductsCacheTimer();
      get.mockRejectedValueOnce({ errorText: 'Нет связи' });
      await expect(products.getProducts(true)).rejects.toEqual({ errorText: 'Нет связи' });
      expect([products.cleanCache, products.productCards()?.length]).toEqual([true, 1]);
      await load({ cards: card('1001') });
      expect(products.cleanCache).toBe(false);
    });

    it('away from the next customer', async () => {
      await load({ cards: card('1001') });
      const late = Promise.withResolvers<object>();
      get.mockReturnValueOnce(late.promise);
      const asked = products.getProducts(true);
      products.selectProduct('1001');
      TestBed.inject(CustomerSession).end();
      late.resolve({ cards: card('1001') });
      await expect(asked).rejects.toBe(customerLeft);
      expect([products.productCards(), products.productsList(), products.getSelectedProductId()]).toEqual([
        undefined,
        undefined,
        undefined,
      ]);
    });
  });

  it('marks the list as stale every five minutes, counted anew after a payment', async () => {
    vi.useFakeTimers();
    const marked = (seconds: number): boolean => {
      products.cleanCache = false;
      vi.advanceTimersByTime(seconds * 1000);
      return products.cleanCache;
    };
    await load({});
    expect([marked(299), marked(1), marked(299), marked(1), marked(200)]).toEqual([false, true, false, true, false]);
    products.resetProductsCacheTimer();
    expect([products.cleanCache, marked(299), marked(1)]).toEqual([true, false, true]);
  });

  it('shows blocked products only to those who want to see them', async () => {
    const [main, extra] = [card('1001', { status: 'block' }), card('1002', { generalCardNumber: '220012******1001' })];
    await load({ cards: [main, extra], accounts: account('1', { status: 'arrest' }) });
    expect(products.productCards()?.map(({ id }) => id)).toEqual(['1002']);
    // An additional card without its main card stands for itself.
    expect(products.productsList()?.[0].items).toMatchObject([{ id: '1002', additional: [] }]);
    expect(await products.getShortProductCards()).toHaveLength(3);

    withBlocked.next(true);
    expect(products.productCards()?.map(({ id }) => id)).toEqual(['1001', '1002', '1']);
    expect(products.productsList()?.[0].items).toMatchObject([{ id: '1001', additional: [{ id: '1002' }] }]);
    expect(get).toHaveBeenCalledOnce();
  });

  it.each<[string, Partial<Product>, string]>([
    ['card', { alias: 'Моя карта', info: 'Мир' }, 'Моя карта *1234'],
    ['card', { vid: '5', info: 'Мир' }, 'Кредитная карта *1234'],
    ['card', { info: 'Мир', typeCaption: 'Карта' }, 'Мир *1234'],
    ['deposit', { typeCaption: 'Вклад', cardNumber: undefined }, 'Вклад'],
  ])('calls a %s with %o %s', async (type, fields, name) => {
    await load({ [`${type}s`]: card('1234', fields) });
    expect(products.getProductInfoById('1234')).toBe(name);
    expect(shown()?.[0][1]).toBe(name);
  });

  it.each<[string, Partial<Product>, object]>([
    [
      'cards',
      { endDate: '2027-03-31', number: '40817' },
      { endDate: 'до 03/2027', number: '220012******1', text: undefined },
    ],
    ['accounts', { number: '40817' }, { endDate: '', number: '40817', text: undefined }],
    ['deposits', { endDate: '2027-03-05', interestRate: '7.5' }, { endDate: 'до 5 марта 2027', text: 'Ставка 7.5' }],
    [
      'credits',
      {
        number: '45506',
        currencyCode: '810',
        creditInformation: { nextPayDate: '2027-03-05', nextPaymentAmount: '12345.67', minimumAmount: '-3' },
      },
      { number: undefined, minimumAmount: 0, text: 'Ближайший платёж 5 марта 2027: 12 345,67 ₽', type: 'error' },
    ],
  ])('writes on the slide of %s with %o', async (group, fields, expected) => {
    await load({ [group]: card('1', fields) });
    const [{ message, ...slide }] = products.productCards()!;
    const { text, type } = message() ?? {};
    expect({ ...slide, text: text?.replaceAll('\u00a0', ' '), type }).toMatchObject(expected);
  });

  it('puts a reminder on the card and at home without a new list', async () => {
    await load({ cards: card('1001') });
    const [cards, list] = [products.productCards()!, products.productsList()!];
    const reminder = { type: 'error', text: 'Ближайший платеж' };
    products.updateProductCardMessage('1001', reminder);
    expect([cards[0].message(), list[0].items[0].additionalInfo()]).toEqual([reminder, reminder]);
    products.updateProductCardMessage('1001', undefined);
    expect([cards[0].message(), list[0].items[0].additionalInfo()]).toEqual([undefined, undefined]);
    // The slider takes a new list for a change of the product in front.
    expect(products.productCards()).toBe(cards);
  });

  it('renames a product when the bank agrees', async () => {
    await load({ accounts: account('1', { info: 'Текущий' }) });
    put.mockResolvedValueOnce({ error: 'Слишком длинно' }).mockRejectedValueOnce('offline').mockResolvedValue({});
    const answers = [];
    for (const alias of ['a', 'b', 'На отпуск']) answers.push(await products.changeProductAlias('1', alias));
    expect(answers).toEqual([false, false, true]);
    expect(put).toHaveBeenLastCalledWith('rest/personal/product/change_alias', { id: '1', alias: 'На отпуск' });
    expect(shown()).toEqual([['Счета', 'На отпуск']]);
    expect(await products.changeProductAlias('2', 'Чужой')).toBe(false);
  });

  it('names the binding that is being paid on the account that has it', () => {
    const bound = { sbpLinkPayInfo: [{ sbpSubscriptionId: 'a' }, { sbpSubscriptionId: 'b' }] };
    const list = products.prepareProducts({ accounts: [account('1', bound), account('2')] });
    const ids = () => products.generateShortProductCards(list).map(({ sbpSubscriptionId }) => sbpSubscriptionId);
    expect(ids()).toEqual([undefined, undefined]);
    products.sbpSubscriptionId$.next('b');
    expect(ids()).toEqual(['b', undefined]);
  });

  it('pays a credit from every account but itself', async () => {
    post.mockResolvedValue({ accIdProducts: { accounts: account('1'), credits: { id: '9' } }, docSettings: [] });
    expect((await products.getCreditPaymentData('9')).accIdCards.map(({ id }) => id)).toEqual(['1']);
  });

  it('hands the selected product over once, and forgets it when the list is loaded anew', async () => {
    products.selectProduct('1');
    expect([products.getSelectedProductId(), products.getSelectedProductId()]).toEqual(['1', undefined]);
    products.selectProduct('1');
    await load({});
    expect(products.getSelectedProductId()).toBeUndefined();
  });
});
