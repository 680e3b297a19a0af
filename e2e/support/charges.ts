import { expect, type Locator, type Page } from '@playwright/test';
import type { App } from './app.ts';
import type { Bank } from './bank.ts';

/** What has left the customer's products, by their ids. */
export async function spent(
  bank: Bank,
  before: Record<string, number>,
  login = 'demo',
): Promise<Record<string, number>> {
  const after = Object.entries(await bank.balances(login));
  const changes = after.map(([id, balance]) => [id, Number((before[id] - balance).toFixed(2))] as const);
  return Object.fromEntries(changes.filter(([, change]) => change));
}

/** The customer's way through the government charges. */
export class Charges {
  readonly #page: Page;
  readonly #app: App;

  constructor(page: Page, app: App) {
    this.#page = page;
    this.#app = app;
  }

  button(name: string): Locator {
    return this.#app.view.getByRole('button', { name, exact: true });
  }

  card(text: string): Locator {
    return this.#app.view.locator('app-card-payment', { hasText: text });
  }

  /** The value under a caption. */
  row(title: string): Locator {
    return this.#app.view.locator('dl > div', { has: this.#page.getByText(title, { exact: true }) }).locator('dd');
  }

  async open(): Promise<void> {
    await this.#app.go('payment/gis', undefined, 'root');
    await this.#app.view.getByText('Оплата начислений').click();
    await this.#app.expectPage('payment/invoices');
  }

  /** Opens the payment form of a charge, and waits for its total. */
  async choose(text: string, way: 'Оплатить' | 'Оплатить через СБП', total: string): Promise<void> {
    await this.card(text).getByRole('button', { name: 'Оплатить' }).dblclick();
    await this.#page.locator('app-payment-buttons').getByRole('button', { name: way, exact: true }).dblclick();
    await expect(this.#page.locator('ion-modal')).toHaveCount(0);
    await this.#app.expectPage('payment/gis-document-payment');
    await expect(this.#page.locator('page-gis-document-payment')).toHaveCount(1);
    await expect(this.#app.view.locator('.total')).toContainText(total);
  }

  async agree(): Promise<void> {
    await this.#app.view.getByText('Согласен с условиями оплаты начислений').locator('..').locator('.box').click();
  }

  /** Ticks several charges and opens the page that pays them together. */
  async mark(...texts: string[]): Promise<void> {
    await this.button('Выбрать несколько').click();
    for (const text of texts) await this.card(text).locator('.box').click();
    await this.button('Оплатить через СБП').click();
    await this.#app.expectPage('invoices/payment');
  }
}
