import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ModalsService } from '@app/core/alerts/modals.service';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { ProductsService } from '@app/accounts/products.service';
import type { Product, ProductAction } from '@app/accounts/products.types';
import { ProductActionsService } from '../product-actions.service';
import { ProductInfoService } from '../product-info.service';
import { ProductRequestsService } from '../product-requests.service';
import { ProductsInfoComponent } from './products-info.component';

const action = (type: string): ProductAction => ({ type, title: type, icon: 'info' });

describe('ProductsInfoComponent', () => {
  const products: Product[] = ['1', '2'].map((id) => ({ id, productType: 'account', info: `Счёт ${id}` }));
  const tariffs = new Map<string, PromiseWithResolvers<InfoListItem[]>>();
  const getProductActions = vi.fn();
  const forward = vi.fn();
  const root = vi.fn();
  const cards = products.map(({ id }) => ({ id, type: 'account', message: signal(undefined) }));
  const productCards = signal<typeof cards | undefined>(cards);
  const getProducts = vi.fn();
  const forgetSelectedProduct = vi.fn();

  beforeEach(() => {
    vi.resetAllMocks();
    tariffs.clear();
    const infoActions = ['about', 'legal-docs', 'requisites', 'statement'].map(action);
    getProductActions.mockResolvedValue({ actions: [action('additional')], operationActions: [], infoActions });
    productCards.set(cards);
    const fake = {
      productCards,
      cleanCache: true,
      getProducts,
      forgetSelectedProduct,
      clearProducts: () => productCards.set(undefined),
      getProductById: (id: string) => products.find((product) => product.id === id),
      getProductInfo: ({ info }: Product) => info,
    };
    const getTariffInfo = (id: string) => {
      tariffs.set(id, Promise.withResolvers());
      return tariffs.get(id)!.promise;
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: ProductsService, useValue: fake },
        { provide: ProductActionsService, useValue: { getProductActions } },
        { provide: ProductInfoService, useValue: { getTariffInfo } },
        { provide: LoaderControlService, useValue: { during: (work: unknown) => work } },
        { provide: NavigationService, useValue: { forward, root } },
        ...[AlertsService, ModalsService, ProductRequestsService].map((provide) => ({ provide, useValue: {} })),
      ],
    });
  });

  async function open(id: string) {
    const fixture = TestBed.createComponent(ProductsInfoComponent);
    const titles: string[] = [];
    fixture.componentInstance.changeTitle.subscribe((title) => titles.push(title));
    fixture.componentRef.setInput('currentId', id);
    const settle = async () => {
      await fixture.whenStable();
      await new Promise((resolve) => setTimeout(resolve, 10));
      await fixture.whenStable();
    };
    await settle();
    const element: HTMLElement = fixture.nativeElement;
    const tap = async (target: Element | null | undefined) => {
      (target as HTMLElement).click();
      await settle();
    };
    return {
      titles,
      settle,
      enter: () => fixture.componentInstance.load().then(settle),
      text: () => element.textContent,
      rows: () => [...element.querySelectorAll('.active app-icon-list-item')].map((row) => row.textContent.trim()),
      tapRow: () => tap(element.querySelector('.active app-icon-list-item')),
      tapTab: (name: string) =>
        tap([...element.querySelectorAll('[role=tab]')].find((tab) => tab.textContent.trim() === name)),
      swipe: async () => {
        element.querySelector('app-slider')!.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowRight' }));
        await settle();
      },
      answer: async (id: string, rows: InfoListItem[]) => {
        tariffs.get(id)!.resolve(rows);
        await settle();
      },
    };
  }

  it('begins with the first product when the one asked for is gone', async () => {
    const { titles, tapRow } = await open('9');
    expect(titles.at(-1)).toBe('Счёт 1');
    await tapRow();
    expect(forward).toHaveBeenCalledWith('product/additional-card', { id: '1' });
  });

  it('reloads a stale list, and shows nothing of the old one when that fails', async () => {
    const screen = await open('1');
    getProducts.mockRejectedValue({});
    await screen.enter();
    expect(getProducts).toHaveBeenCalledWith(true);
    expect([screen.rows(), screen.text()]).toEqual([[], expect.stringContaining('Повторить')]);
    expect(root).not.toHaveBeenCalled();
  });

  it.each([0, 1])('goes home when the product in front is gone, with %i others', async (others) => {
    const screen = await open('1');
    // Whoever has asked for the list.
    productCards.set(cards.slice(1, 1 + others));
    await screen.settle();
    expect(root).toHaveBeenCalledWith('home');
  });

  it.each(['enter', 'tapRow'] as const)('forgets the product of a payment given up, on "%s"', async (step) => {
    const screen = await open('1');
    await screen[step]();
    expect(forgetSelectedProduct).toHaveBeenCalledOnce();
  });

  it('shows no tariff of a product that is no longer in front', async () => {
    const screen = await open('1');
    await screen.tapTab('Информация');
    await screen.swipe();
    const own = ['statement', 'requisites', 'about', 'legal-docs'];
    expect(screen.rows()).toEqual(own);
    const tariff = [{ title: 'Плата', value: '0' }];
    await screen.answer('1', tariff);
    expect(screen.rows()).toEqual(own);
    await screen.answer('2', tariff);
    expect(screen.rows()).toEqual([...own, 'Тариф']);
  });

  it('offers nothing for a product whose actions fail to load', async () => {
    const screen = await open('1');
    getProductActions.mockRejectedValue({});
    await screen.swipe();
    expect(screen.titles.at(-1)).toBe('Счёт 2');
    await expect.poll(screen.rows).toEqual([]);
  });
});
