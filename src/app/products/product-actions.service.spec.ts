import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it } from 'vitest';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { P2pService } from '@app/documents/p2p.service';
import { ProductsService } from '@app/accounts/products.service';
import type { Product, ProductType } from '@app/accounts/products.types';
import { ProductActionsService } from './product-actions.service';

describe('ProductActionsService', () => {
  let off: string[] | 'all';
  let held: Pick<Product, 'status'>[];
  let p2p: boolean;

  beforeEach(() => {
    off = [];
    held = [{ status: 'new' }, { status: 'new' }];
    p2p = true;
    const settings = {
      getBooleanSettings: (_: string, keys: string[]) =>
        Promise.resolve(Object.fromEntries(keys.map((key) => [key, off !== 'all' && !off.includes(key)]))),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: ServerSettingsService, useValue: settings },
        { provide: ProductsService, useValue: { getProducts: () => Promise.resolve(held) } },
        { provide: P2pService, useValue: { serviceAvailable: () => p2p } },
      ],
    });
  });

  const actionsOf = (productType: ProductType, fields: Partial<Product> = {}) =>
    TestBed.inject(ProductActionsService).getProductActions({
      id: '1',
      productType,
      status: 'new',
      balance: '50000.00',
      currencyCode: '810',
      ...fields,
    });
  const types = async (productType: ProductType, fields?: Partial<Product>): Promise<string> => {
    const { actions, infoActions } = await actionsOf(productType, fields);
    return [...actions, ...infoActions].map(({ type }) => type).join(' ');
  };

  const info = { account: 'about requisites', deposit: 'about requisites statement' };

  it.each<[string, ProductType, Partial<Product>, string]>([
    ['an account', 'account', {}, `replenish paymentOrTransfer rename productClose ${info.account}`],
    ['an empty account', 'account', { balance: '0' }, `replenish rename productClose ${info.account}`],
    ['a dollar account', 'account', { currencyCode: '840' }, `replenish rename productClose ${info.account}`],
    ['an arrested account', 'account', { status: 'arrest' }, `rename productClose ${info.account}`],
    [
      'a deposit above its least balance',
      'deposit',
      { limit: '10000' },
      `replenish paymentOrTransfer rename productClose ${info.deposit}`,
    ],
    ['a deposit without one', 'deposit', {}, `replenish rename productClose ${info.deposit}`],
    [
      'a deposit that is closed to money',
      'deposit',
      { limit: '1', depositIsMove: 'false', depositIsRemove: 'false' },
      `rename productClose ${info.deposit}`,
    ],
    [
      'a credit that may not be repaid early',
      'credit',
      { creditInformation: { repaymentTypeConditions: '0' } },
      'credit-payment rename paymentSchedule about requisites',
    ],
    [
      'a cash loan',
      'credit',
      { creditInformation: { repaymentTypeConditions: '1', idCashLoan: '7' } },
      'credit-payment rename repayment-credit paymentSchedule about requisites legal-docs',
    ],
    [
      'an open card',
      'card',
      {},
      'replenish replenishFromP2p paymentOrTransfer rename additional pinChange reopen lockCard productClose ' +
        'requisites requisites-virtual about',
    ],
    [
      'a blocked card',
      'card',
      { status: 'block' },
      'replenishFromP2p rename additional pinChange reopen unlockCard productClose requisites requisites-virtual about',
    ],
  ])('offers for %s', async (_, type, fields, expected) => {
    expect(await types(type, fields)).toBe(expected);
  });

  it('offers no money from elsewhere to the only open product', async () => {
    held = [{ status: 'new' }, { status: 'block' }];
    expect(await types('account')).not.toContain('replenish');
  });

  it('offers transfers from other cards while their provider answers', async () => {
    p2p = false;
    expect(await types('card')).not.toContain('replenishFromP2p');
  });

  it('needs one of the switches of an action', async () => {
    off = ['PAY/SELF_FREE', 'PAY/INVOICE', 'PAY/TRANSFER_RUR'];
    expect(await types('account')).toBe(`paymentOrTransfer rename productClose ${info.account}`);
    off = 'all';
    expect(await types('account')).toBe(`rename ${info.account}`);
    expect((await actionsOf('account')).operationActions).toHaveLength(2);
  });

  it.each([
    [undefined, 'Установить ПИН\u2060-\u2060код'],
    ['true', 'Изменить ПИН\u2060-\u2060код'],
  ])('a PIN that is there (%s) is changed', async (installedPin, title) => {
    const { actions } = await actionsOf('card', { installedPin });
    expect(actions.filter(({ type }) => type === 'pinChange').map((action) => action.title)).toEqual([title]);
  });
});
