import { Component, signal } from '@angular/core';
import { FormControl } from '@angular/forms';
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { ProductCard, ProductMessage, ShortProductCard } from '../products.types';
import { CardIconPipe } from './card-icon.pipe';
import { monthlyPayment } from './cash-loan-details';
import { ProductCardComponent } from './product-card.component';
import { ProductsSliderComponent } from './products-slider.component';
import { ShortProductCardComponent } from './short-product-card.component';

const textOf = (element: HTMLElement): string => element.textContent.replace(/\s+/g, ' ').trim();

function draw(
  component: typeof ProductCardComponent | typeof ShortProductCardComponent,
  inputs: Record<string, unknown>,
): HTMLElement {
  const fixture = TestBed.createComponent<unknown>(component);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  return fixture.nativeElement as HTMLElement;
}
const icons = (element: HTMLElement): (string | null)[] =>
  [...element.querySelectorAll('use')].map((use) => use.getAttribute('href'));

it.each([
  ['Mir', 'mir'],
  ['Visa  Gold', 'visa-classic'],
  ['VISA Platinum', 'visa-classic'],
  ['Visa Electron', 'visa-electron'],
  ['MasterCard World Elite', 'mastercard'],
  ['Cirrus/Maestro', 'cirrus/maestro'],
  ['', ''],
])('the icon of a card "%s" is "%s"', (caption, icon) => {
  expect(new CardIconPipe().transform(caption)).toBe(icon);
});

it.each([
  ['a few days’ interest first, and a remainder last', ['305.59', '17000', '17000', '17000', '17012.41'], 17000],
  ['a long first month', ['17500.20', '17000', '17000', '16900.01'], 17000],
  ['the debt in the end', ['1019.18', '986.30', '1019.18', '101019.18'], 1019.18],
  ['payments that fall', ['305.59', '20000', '19800.5', '19601'], 20000],
  ['two payments', ['305.59', '17000'], 17000],
  ['a payment without a sum', ['17000', undefined], 17000],
  ['no payments', [], undefined],
])('the monthly payment of a loan with %s', (_, amounts, monthly) => {
  expect(monthlyPayment(amounts.map((amount) => ({ payDate: '', amount: amount! })))).toBe(monthly);
});

describe('ProductCardComponent', () => {
  const message = signal<ProductMessage | undefined>(undefined);
  const item: ProductCard = {
    id: '1',
    type: 'card',
    status: 'new',
    balance: '84320.17',
    currencyCode: '810',
    number: '220012******4471',
    endDate: 'до 09/2028',
    message,
  };

  it('says of a blocked card that it is blocked, in place of its expiry date', () => {
    const said = (status: string) => textOf(draw(ProductCardComponent, { item: { ...item, status } }));
    expect(said('new')).toMatch(/до 09\/2028/);
    expect(said('block')).toMatch(/^\*4471 ?заблокирована ?84 320,17 ₽$/);
  });

  it('takes up a reminder that comes later', () => {
    const fixture = TestBed.createComponent(ProductCardComponent);
    fixture.componentRef.setInput('item', item);
    fixture.detectChanges();
    message.set({ type: 'error', text: 'Ближайший платеж' });
    fixture.detectChanges();
    const element = fixture.nativeElement as HTMLElement;
    expect(element.querySelector('.reminder')?.textContent).toContain('Ближайший платеж');
    expect(element.querySelectorAll('.reminder app-svg-icon')).toHaveLength(1);
  });

  it('shows the terms of a loan that waits for its signature', () => {
    const rfcl = { id: '1', docType: 'loan', creditAmount: '50000', creditCurrIso: 'RUR', paysCount: 3 };
    expect(textOf(draw(ProductCardComponent, { item, rfcl }))).toBe('Сумма кредита50 000,00 ₽Срок3 месяца');
    const pays = ['305.59', '17000', '17000'].map((amount) => ({ payDate: '', amount }));
    const card = draw(ProductCardComponent, { item, rfcl: { ...rfcl, pays } });
    expect(textOf(card)).toContain('Ежемесячный платеж17 000,00 ₽');
  });

  it('names the account for fast payments', () => {
    const account = { accountNumber: '40817810500000001122', formattedNumber: '2200 **** 4471' };
    const element = draw(ProductCardComponent, { item: { ...item, ...account }, sbpMode: '' });
    expect(textOf(element)).toContain('Счёт 40817...1122 (*4471)');
  });
});

describe('ShortProductCardComponent', () => {
  const item: ShortProductCard = {
    id: '1',
    type: 'card',
    name: 'Зарплатная',
    balance: '5',
    currencyCode: '840',
    number: '220012******4471',
    accountNumber: '40817810500000001122',
    formattedNumber: '2200 12** **** 4471',
  };

  it.each<[string, object, string]>([
    ['a card', { item }, '5,00 $ Зарплатная *4471'],
    ['another number', { item, cardNumberAlias: '99990000' }, '5,00 $ Зарплатная *0000'],
    ['the account of a card', { item, fullProductNumberInfo: '' }, '5,00 $ Счёт: 40817 ... 1122(*4471)'],
    [
      'the account of a deposit',
      { item: { ...item, type: 'deposit', number: '42305810500000002047' }, fullProductNumberInfo: '' },
      '5,00 $ Счёт: 42305 ... 2047',
    ],
    ['a product to be opened', { item: { id: 'n', type: 'new', name: 'Счёт в долларах' } }, 'Счёт в долларах'],
  ])('shows %s', (_, inputs, text) => {
    expect(textOf(draw(ShortProductCardComponent, inputs as Record<string, unknown>))).toBe(text);
  });

  it('puts a choice that is no product in the place of the amount, without an icon', () => {
    const element = draw(ShortProductCardComponent, { item: { id: 'EMPTY', type: 'info', name: 'К сумме вклада' } });
    expect(textOf(element)).toBe('К сумме вклада');
    expect(icons(element)).toEqual([]);
  });
});

@Component({
  selector: 'app-host',
  imports: [ProductsSliderComponent],
  template: `
    <app-products-slider
      shortType
      [cards]="cards()"
      [initialId]="initialId"
      [control]="control"
      (change)="seen.push($event + '=' + control.value)"
    />
  `,
})
class HostComponent {
  readonly cards = signal<ShortProductCard[]>([]);
  readonly control = new FormControl<string | null>(null);
  readonly seen: string[] = [];
  initialId = 'b';
}

describe('ProductsSliderComponent', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('tells the form which product is in front, without a touch', () => {
    const fixture = TestBed.createComponent(HostComponent);
    const { cards, control, seen } = fixture.componentInstance;
    const changes: unknown[] = [];
    control.valueChanges.subscribe((id) => changes.push(id));
    const show = (ids: string): void => {
      cards.set(Array.from(ids, (id) => ({ id, type: 'account' })));
      fixture.detectChanges();
      vi.advanceTimersByTime(10);
    };
    show('abc');
    show('xy');
    expect(changes).toEqual(['b', 'x']);
    expect(seen).toEqual(['b=b', 'x=x']);
  });
});
