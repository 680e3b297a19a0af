import type { Locator, Page } from '@playwright/test';
import type { DcDocumentRequest } from '../../src/app/references/dc.types.ts';
import type { App } from './app.ts';
import type { Bank } from './bank.ts';
import { expect, test as base } from './test.ts';

/** The form of a reference or application, its step editor, and the list that it ends in. */
export class References {
  readonly #page: Page;
  readonly #app: App;
  readonly #bank: Bank;

  constructor(page: Page, app: App, bank: Bank) {
    this.#page = page;
    this.#app = app;
    this.#bank = bank;
  }

  get form(): Locator {
    return this.#page.locator('app-ref-document');
  }

  get editor(): Locator {
    return this.#page.locator('app-mobile-modal-payment');
  }

  /** The editor's step in view. */
  get step(): Locator {
    return this.editor.locator('.slot:not([inert])');
  }

  get list(): Locator {
    return this.#page.locator('app-references');
  }

  get rows(): Locator {
    return this.list.getByRole('button', { name: /№/ });
  }

  get create(): Locator {
    return this.form.getByRole('button', { name: 'Создать заявку' });
  }

  /** A block of the form by its place; each copy of a repeated block counts. */
  block(place: number): Locator {
    return this.form.locator('section').nth(place);
  }

  field(title: string, within = this.form): Locator {
    return within.getByRole('button', { name: new RegExp(`^${title}`) });
  }

  async type(title: string, text: string, within?: Locator): Promise<void> {
    await this.field(title, within).click();
    await this.step.getByRole('textbox').fill(text);
    await this.apply();
  }

  async choose(title: string, entry: string): Promise<void> {
    await this.field(title).click();
    await this.step.getByRole('button', { name: entry }).click();
    await this.apply();
  }

  /** Fills a field that is set by wheels with the value that they start at. */
  async turn(title: string): Promise<void> {
    await this.field(title).click();
    await this.field(title, this.step).click();
    await expect(this.#page.getByRole('combobox', { name: /^(День|Часы)$/ })).not.toHaveCount(0);
    await this.#page.getByRole('button', { name: 'Готово' }).click();
    await expect(this.field(title, this.step)).toContainText(/\d/);
    await this.apply();
  }

  async flip(title: string): Promise<void> {
    await this.form.locator('app-mobile-checkbox', { hasText: title }).locator('ion-toggle').click();
  }

  async apply(): Promise<void> {
    await this.editor.getByRole('button', { name: 'Применить' }).click();
    await expect(this.editor).toHaveCount(0);
    await expect(this.#page.locator('ion-loading, ion-app.taps-blocked')).toHaveCount(0);
  }

  /** Attaches files whose content is their name, or nothing where the name calls them empty. */
  async attach(names: string[], within = this.form): Promise<void> {
    const chooser = this.#page.waitForEvent('filechooser');
    await within.getByRole('button', { name: 'Прикрепить файлы' }).click();
    const files = names.map((name) => ({
      name,
      mimeType: 'application/pdf',
      buffer: Buffer.from(name.startsWith('пусто') ? '' : name),
    }));
    await (await chooser).setFiles(files);
  }

  /** Orders the document, confirms with the SMS code, and waits for the list. */
  async sign(): Promise<void> {
    await this.create.click();
    await this.#app.confirm();
    await this.expectCreated();
  }

  async expectCreated(): Promise<void> {
    await expect(this.toast('Документ создан!')).toBeVisible();
    await this.#app.expectPage('payment/references');
    await expect(this.form).toHaveCount(0);
  }

  toast(text: string): Locator {
    return this.#page.locator('ion-toast', { hasText: text }).last();
  }

  /** What the bank holds of this journey, oldest first; values by blocks. */
  async held() {
    return (await this.#bank.documents('veltrane_document')).map(({ id, confirmed, files, body }) => ({
      id,
      confirmed,
      files: files.toSorted(),
      blocks: (body as DcDocumentRequest).fieldGroups.map(({ fields }) =>
        Object.fromEntries(fields.map(({ name, value }) => [name, value])),
      ),
    }));
  }
}

export const test = base.extend<{ refs: References }>({
  refs: ({ page, app, bank }, use) => use(new References(page, app, bank)),
});

export { expect };
