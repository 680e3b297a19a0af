import type { Page } from '@playwright/test';
import type { Bank } from './bank.ts';

export const PASSWORD = 'Demo2026!';

/** The app in the hands of a customer. */
export class App {
  readonly #page: Page;
  readonly #bank: Bank;

  constructor(page: Page, bank: Bank) {
    this.#page = page;
    this.#bank = bank;
  }

  /** Opens the app for the first time on this phone, up to the login page. */
  async start(): Promise<void> {
    await this.#page.goto('/');
    await this.#page.getByRole('button', { name: 'Принять' }).click();
  }

  /** Signs in with login and password, up to the choice of a PIN. */
  async signIn(login = 'demo', password = PASSWORD): Promise<void> {
    await this.#page.getByLabel('Логин').fill(login);
    await this.#page.getByLabel('Пароль').fill(password);
    await this.#page.getByRole('button', { name: 'Войти' }).click();
  }
}
