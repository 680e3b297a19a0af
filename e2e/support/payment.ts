import type { Locator, Page } from '@playwright/test';
import type { App } from './app.ts';
import type { Bank } from './bank.ts';
import { expect } from './test.ts';

/** A payment form, its step editor, and the confirmation that follows. */
export class Payment {
  readonly #page: Page;
  readonly #app: App;

  constructor(page: Page, app: App) {
    this.#page = page;
    this.#app = app;
  }

  get editor(): Locator {
    return this.#page.locator('app-modal-payment-form');
  }

  /** The field in the form's column; its name holds what it shows. */
  field(title: string): Locator {
    return this.#app.view.locator('app-payment-form-row').filter({ hasText: title });
  }

  /** Types into one field. The last one of a form goes on by itself. */
  async fill(title: string, text: string, thenShown = ''): Promise<void> {
    await this.field(title).getByRole('button').first().click();
    await this.type(text, thenShown);
  }

  /** Types into the field whose editor is open. */
  async type(text: string, thenShown = ''): Promise<void> {
    await this.editor.getByRole('textbox').fill(text);
    await expect(this.editor).toContainText(thenShown);
    await this.apply();
  }

  async apply(): Promise<void> {
    await this.editor.getByRole('button', { name: 'Применить' }).click();
    await expect(this.editor).toHaveCount(0);
  }

  async next(name = 'Далее'): Promise<void> {
    await this.#app.view.getByRole('button', { name, exact: true }).click();
  }

  /** A value of the confirmation. */
  row(name: string): Locator {
    return this.#app.view.locator('dl > div', { has: this.#page.getByText(name, { exact: true }) }).locator('dd');
  }

  /** Pays, confirms with the SMS code, and waits until screen readers tell the success. */
  async pay(): Promise<void> {
    await this.next('Оплатить');
    await this.#app.confirm();
    await expect(this.#page.getByRole('heading', { name: 'Успешно!' })).toBeFocused();
  }
}

/** How the balances of a customer's products have changed since `before`. */
export async function moved(
  bank: Bank,
  before: Record<string, number>,
  login?: string,
): Promise<Record<string, number>> {
  const changes = Object.entries(await bank.balances(login)).map(([id, now]) => [id, now - before[id]] as const);
  return Object.fromEntries(
    changes.filter(([, change]) => change).map(([id, change]) => [id, Number(change.toFixed(2))]),
  );
}
