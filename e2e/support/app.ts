import { expect, type Locator, type Page } from '@playwright/test';
import type { Bank } from './bank.ts';

const PASSWORD = 'Demo2026!';
export const PIN = '2749';

interface Route {
  path?: string;
  loadComponent?: unknown;
  loadChildren?: () => Promise<Route[]>;
}

/** Angular's debugging functions, which only the demo build has. */
interface AngularDoor {
  ng: {
    getInjector(element: Element | null): object;
    ɵgetRouterInstance(injector: object): { config: Route[] };
  };
}

/** The app in the hands of a customer. */
export class App {
  readonly #page: Page;
  readonly #bank: Bank;
  /** An iPhone lets no app read the SMS: it offers the code above its keys. */
  readonly #typesCodes: boolean;

  constructor(page: Page, bank: Bank, typesCodes = false) {
    this.#page = page;
    this.#bank = bank;
    this.#typesCodes = typesCodes;
  }

  /** The page that the customer sees. */
  get view(): Locator {
    return this.#page.locator('ion-router-outlet > .ion-page:not(.ion-page-hidden)').last();
  }

  /** Opens the app for the first time on this phone, up to the login page. */
  async start(): Promise<void> {
    await this.#page.goto('/');
    await this.#page.getByRole('button', { name: 'Принять' }).click();
  }

  /** To the home screen, by the PIN, on a phone that has been through `signInFirstTime`. */
  async signIn(login = 'demo'): Promise<void> {
    const [name] = /iPhone|Android/.exec(await this.#page.evaluate(() => navigator.userAgent)) ?? ['Браузер'];
    const { id, sysuser } = await this.#bank.register({ login, name, pin: PIN });
    const settings = { pinLength: PIN.length, enableFingerprint: false, alreadyWasLogged: true, guideVisited: true };
    const kept = { agreed: true, login, sysuser, usePin: true };
    const remembering = await this.#page.addInitScript(
      ({ id, kept, settings }) => {
        // What a journey has set beforehand stays. The app keeps its settings as a text.
        const before = JSON.parse(JSON.parse(localStorage.getItem('_myDb/settings') ?? '"{}"') as string) as object;
        const entries = { ...kept, settings: JSON.stringify({ ...settings, ...before }) };
        localStorage.setItem('deviceId', id);
        for (const [key, value] of Object.entries(entries)) localStorage.setItem(`_myDb/${key}`, JSON.stringify(value));
      },
      { id, kept, settings },
    );
    await this.#page.goto('/');
    await remembering.dispose();
    await this.enterPin();
    await expect(this.#page.locator('page-home')).toBeAttached();
    await expect(this.#page.locator('app-pin')).toHaveCount(0);
  }

  /** From an unused phone to the home screen: consent, password, PIN, code, no biometrics, the guide. */
  async signInFirstTime(login = 'demo'): Promise<void> {
    await this.start();
    await this.enterPassword(login);
    await this.choosePin();
    await this.#page.getByRole('button', { name: 'Пропустить' }).click();
    await this.skipGuide();
  }

  /** Closes the guide, which opens over home once on every phone. */
  async skipGuide(): Promise<void> {
    await this.#page.locator('app-guide-page').getByRole('button', { name: 'Пропустить' }).click();
    await this.expectPage('home');
  }

  /** Closes the app and opens it again. */
  async restart(): Promise<void> {
    await this.#page.goto('/');
  }

  /** On the login page. */
  async enterPassword(login = 'demo', password = PASSWORD): Promise<void> {
    await this.#page.getByRole('textbox', { name: 'Логин' }).fill(login);
    await this.#page.getByRole('textbox', { name: 'Пароль' }).fill(password);
    await this.#page.getByRole('button', { name: 'Войти' }).click();
  }

  /** After the password: the PIN twice, then the code from the SMS. */
  async choosePin(pin = PIN, title = 'Задайте код доступа'): Promise<void> {
    await expect(this.#page.getByText(title)).toBeVisible();
    await this.enterPin(pin);
    await expect(this.#page.getByText('Подтвердите введенный код')).toBeVisible();
    await this.enterPin(pin);
    const confirm = this.#page.getByRole('button', { name: 'Подтвердить' });
    await expect(confirm).toBeVisible();
    await this.#takeCode(this.#page.locator('ion-alert').getByRole('textbox'));
    await confirm.click();
  }

  /** Reads an alert with that text and taps its button. */
  async answer(text: string, button: string): Promise<void> {
    const alert = this.#page.getByRole('alertdialog').filter({ hasText: text });
    await alert.getByRole('button', { name: button, exact: true }).click();
    await expect(alert).toBeHidden();
  }

  /** Confirms an order with the code that the SMS has put into the prompt. */
  async confirm(): Promise<void> {
    const prompt = this.#page.locator('ion-alert', { hasText: 'Подтверждение' });
    await this.#takeCode(prompt.getByRole('textbox'));
    // The prompt of the next order may follow at once.
    const answered = this.#page.locator(`#${await prompt.getAttribute('id')}`);
    await prompt.getByRole('button', { name: 'OK' }).click();
    await expect(answered).toBeHidden();
  }

  /** Steps back in the browser before the page with the outcome can open, and learns of the order all the same. */
  async confirmAndStepBack(): Promise<void> {
    const scripts = Promise.withResolvers<void>();
    await this.#page.route(/\.js$/, (route) => scripts.promise.then(() => route.continue()));
    const opening = this.#page.waitForRequest(/\.js$/);
    await this.confirm();
    await opening;
    await this.#page.evaluate(() => history.back());
    await this.answer('Документ отправлен!', 'ОК');
    scripts.resolve();
  }

  /** Ticks the box with that text, by its disc: the text may be a link. */
  async tick(text = ''): Promise<void> {
    await this.view.locator('app-form-checkbox', { hasText: text }).locator('.box').click();
  }

  /** Draws all rows of the page's long lists: on a phone that is tall enough, each of them is near the view. */
  async drawAll(): Promise<void> {
    const size = this.#page.viewportSize()!;
    await this.#page.setViewportSize({ ...size, height: 20_000 });
    await expect(this.view.locator('.to-come')).toHaveCount(0);
    await this.#page.setViewportSize(size);
  }

  async enterPin(pin = PIN): Promise<void> {
    const keypad = this.#page.locator('app-pin-keyboard:visible');
    for (const digit of pin) await keypad.getByRole('button', { name: digit, exact: true }).click();
  }

  /**
   * Keeps the bank's answers to `path` from the app, from the time this is awaited. `answered` tells that the bank has
   * done its work; `release` hands the answer over, and ends when the app has it.
   */
  async hold(path: string): Promise<{ answered: Promise<void>; release(): Promise<void> }> {
    const [answered, released] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()];
    const received = Promise.withResolvers<unknown>();
    await this.#page.route(
      ({ pathname }) => pathname.startsWith(`/api/${path}`),
      async (route) => {
        const response = await route.fetch();
        // A demand for a signature is not the answer yet.
        if (response.status() === 401) return route.fulfill({ response });
        answered.resolve();
        await released.promise;
        await route.fulfill({ response });
        received.resolve((await route.request().response())?.finished());
      },
    );
    const release = async () => {
      released.resolve();
      await received.promise;
      // The page reads answers in order: once it has read this further one, it has read the released one.
      await this.#page.evaluate(async () => void (await (await fetch('/demo/sms')).text()));
    };
    return { answered: answered.promise, release };
  }

  /** By its address without parameters: "home", "payment/rur". */
  async expectPage(path: string): Promise<void> {
    await expect.poll(() => new URL(this.#page.url()).pathname.replace(/^\/|;.*$/g, '')).toBe(path);
  }

  /** Opens a page directly, without the screens that lead there. False when the app refuses. */
  go(path: string, state?: object, how: 'forward' | 'root' = 'forward'): Promise<boolean> {
    return this.#page.evaluate(
      ([path, state, how]) => {
        const { phone } = window as unknown as { phone: { go(...to: unknown[]): Promise<boolean> } };
        return phone.go(path, state, how);
      },
      [path, state, how] as const,
    );
  }

  /** The address of every page, each page once: the first that the route tables give it. */
  addresses(): Promise<string[]> {
    return this.#page.evaluate(async () => {
      const { ng } = window as unknown as AngularDoor;
      const seen = new Set<unknown>();
      const below = async (routes: Route[], above = ''): Promise<string[]> => {
        const found: string[] = [];
        for (const route of routes) {
          const path = [above, route.path].filter(Boolean).join('/');
          if (route.loadChildren) found.push(...(await below(await route.loadChildren(), path)));
          else if (route.loadComponent && !seen.has(route) && seen.add(route)) found.push(path);
        }
        return found;
      };
      return below(ng.ɵgetRouterInstance(ng.getInjector(document.querySelector('app-root'))).config);
    });
  }

  async #takeCode(field: Locator): Promise<void> {
    await expect(field).toBeVisible();
    const code = await this.#bank.code();
    // Where the phone reads the SMS by itself, typing at the same moment would make two codes of it.
    if (this.#typesCodes) await field.fill(code);
    await expect(field).toHaveValue(code);
  }
}
