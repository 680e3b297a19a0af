import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { ConfirmService } from '@app/core/confirm/confirm.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import type { Product } from '@app/accounts/products.types';
import type { ProductCloseState } from '../product-requests.service';
import { ProductCloseComponent } from './product-close.component';

const card = (id: string, number: string): Product => ({
  id,
  productType: 'card',
  number,
  formattedNumber: `2200 ${id}`,
  balance: '10.00',
});

describe('closing a product', () => {
  const post = vi.fn(async (_path: string, _body: object) => ({ id: '9', docType: 'close' }));

  beforeEach(() => {
    post.mockClear();
    TestBed.configureTestingModule({
      providers: [
        { provide: ApiService, useValue: { post } },
        { provide: ConfirmService, useValue: { confirmDocument: vi.fn().mockRejectedValue('confirmCancel') } },
        { provide: NavigationService, useValue: { current: () => 'close', stay: () => vi.fn() } },
        { provide: LoaderControlService, useValue: { during: (work: unknown) => work } },
      ],
    });
  });

  async function open(inputs: Partial<ProductCloseState> & { product: Product }) {
    const fixture = TestBed.createComponent(ProductCloseComponent);
    const given = { type: inputs.product.productType, accIdCards: [], endAccIdCards: [], docSettings: [], ...inputs };
    for (const [name, value] of Object.entries(given)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    const element = fixture.nativeElement as HTMLElement;
    return {
      text: () => [...element.querySelectorAll('app-info p')].map((line) => line.textContent).join(),
      target: () => getComputedStyle(element.querySelector('app-transfer-arrow')!).visibility,
      box: () => element.querySelector<HTMLInputElement>('input[type="checkbox"]'),
      toggle: async () => {
        element.querySelector<HTMLInputElement>('input[type="checkbox"]')!.click();
        await fixture.whenStable();
      },
      send: async () => {
        await fixture.componentInstance.onSubmit();
        return post.mock.lastCall;
      },
    };
  }
  const path = 'rest/personal/request/process';

  it('warns of the other cards on the account, unless the account stays', async () => {
    const others = [card('2', 'A'), card('3', 'A'), card('4', 'B')];
    const screen = await open({ product: { ...card('1', 'A'), balance: '0.00' }, accIdCards: others });
    await vi.waitFor(() => expect(screen.text()).toBe('Также будут закрыты карты:2200 2,2200 3'));
    expect(await screen.send()).toEqual([`${path}/close_card`, { accId: '1', closeAccCard: true }]);
    await screen.toggle();
    expect(screen.text()).toBe('');
    expect(await screen.send(), 'the request of before is changed').toEqual([
      `${path}/close_card`,
      { accId: '1', closeAccCard: false, id: '9' },
    ]);
  });

  it('closes the account of an additional card only if the customer says so', async () => {
    const product = { ...card('1', 'A'), cardNumber: '*1', generalCardNumber: '*2' };
    const screen = await open({ product, accIdCards: [card('2', 'A')], endAccIdCards: [card('4', 'B')] });
    expect([screen.box()?.checked, screen.text(), screen.target()]).toEqual([false, '', 'hidden']);
    await screen.toggle();
    expect(screen.target()).toBe('visible');
    await vi.waitFor(() => expect(screen.text()).toBe('Также будет закрыта карта:2200 2'));
    await screen.toggle();
    expect((await screen.send())?.[1]).toEqual({ accId: '1', endAccId: '4' });
  });

  it('always closes the account with its only card', async () => {
    const screen = await open({ product: card('1', 'A'), accIdCards: [card('4', 'B')] });
    expect([screen.box()?.checked, screen.box()?.disabled, screen.text()]).toEqual([true, true, '']);
    expect((await screen.send())?.[1]).toEqual({ accId: '1', closeAccCard: true });
  });

  it.each(['10.00', undefined])('leaves the account to its other cards when nothing can take %s', async (balance) => {
    const screen = await open({ product: { ...card('1', 'A'), balance }, accIdCards: [card('2', 'A')] });
    expect([screen.box()?.checked, screen.box()?.disabled, screen.text()]).toEqual([false, true, '']);
    expect((await screen.send())?.[1]).toEqual({ accId: '1' });
  });

  it('lets the account of a credit card that owes nothing be closed, though nothing can take its limit', async () => {
    const product = { ...card('1', 'A'), vid: '5', balance: '70', limit: '70.00' };
    const screen = await open({ product, accIdCards: [card('2', 'A')] });
    expect([screen.box()?.checked, screen.box()?.disabled]).toEqual([true, false]);
  });

  it.each([
    ['deposit', 'close_contr', /^Внимание! Проценты будут начислены/],
    ['account', 'close_account', /^Счёт закроют$/],
  ] as const)('%s: says what happens', async (productType, request, notice) => {
    const docSettings = [{ name: 'INFO_MESSAGE', value: 'Счёт <b>закроют</b>' }];
    const screen = await open({ product: { id: '5', productType, balance: '0' }, docSettings });
    await vi.waitFor(() => expect(screen.text()).toMatch(notice));
    expect(screen.box()).toBeNull();
    expect(await screen.send()).toEqual([`${path}/${request}`, { accId: '5' }]);
  });
});
