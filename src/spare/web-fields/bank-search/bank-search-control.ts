import { Directive, inject, type OnDestroy, signal } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import type { FieldConfig, SelectItem } from '@app/dynamic-forms/field-config.types';
import { BankSearchService } from '../../library/bank-search.service';
import { SpinnerComponent } from '../../kit/spinner.component';
import { DynamicFormInputComponent } from '../input/dynamic-form-input.component';
import { FormSelectionOptionsComponent } from '../select/form-selection-options.component';
import { SearchControl } from '../select/search-control';

const shortestSearch = 3;

/** For the controls that share the template. */
export const bankSearchImports = [
  DynamicFormInputComponent,
  FormSelectionOptionsComponent,
  ReactiveFormsModule,
  SpinnerComponent,
];

/** A bank's code, found in the directory, and the bank's name beside it. */
@Directive()
export abstract class BankSearchControl extends SearchControl implements OnDestroy {
  protected readonly directory = inject(BankSearchService);

  protected abstract readonly bankConfig: FieldConfig;
  protected readonly bankName = signal('');
  protected readonly items = signal<readonly SelectItem[]>([]);
  protected readonly loader = signal(false);
  protected readonly failed = signal(false);
  /** What the form holds. */
  protected code = '';

  #focused = false;
  #turn = 0;
  #last?: { readonly text: string; readonly answer: Promise<readonly SelectItem[]> };

  protected abstract ask(text: string): Promise<readonly SelectItem[]>;

  /** Whether the one bank that was found is taken without a tap. */
  protected abstract isMeant(item: SelectItem): boolean;

  writeValue(value: unknown): void {
    this.code = String(value ?? '');
    this.showText(this.code);
    this.dropBank();
    this.items.set([]);
    this.show.set(false);
    void this.getSelectionOptions();
  }

  ngOnDestroy(): void {
    this.#turn++;
  }

  protected override onClick(): void {
    super.onClick();
    if (this.isOpen() && !this.bankName() && !this.items().length) void this.getSelectionOptions();
  }

  protected setFocus(focused: boolean): void {
    this.#focused = focused;
    this.reportTouch();
  }

  /** The text has changed: drops the bank that is shown and any answer still on its way. */
  protected dropBank(): void {
    this.#turn++;
    this.loader.set(false);
    this.failed.set(false);
    this.bankName.set('');
  }

  protected showBank(code: string, name = ''): void {
    this.dropBank();
    this.showText(code);
    this.bankName.set(name);
    this.show.set(false);
    this.reportTouch();
  }

  /** A code that the form wrote isn't reported back: a parent that writes on every change would loop forever. */
  protected reportCode(code: string): void {
    if (code === this.code) return;
    this.code = code;
    this.reportChange(code);
  }

  protected async getSelectionOptions(): Promise<void> {
    const text = this.valueForSearch();
    if (text.trim().length < shortestSearch) return this.items.set([]);
    const turn = ++this.#turn;
    this.loader.set(true);
    const found = await this.#find(text);
    if (turn !== this.#turn) return;
    this.loader.set(false);
    this.failed.set(!found);
    this.items.set(found ?? []);
    const [first, ...others] = found ?? [];
    if (first && !others.length && this.isMeant(first)) this.setItem(first);
    // Focus by keyboard brings no click to open the list, so it opens here.
    else if (this.#focused) this.show.set(true);
  }

  /** The same text isn't asked for twice in a row, unless that failed. */
  async #find(text: string): Promise<readonly SelectItem[] | undefined> {
    const search = this.#last?.text === text ? this.#last : (this.#last = { text, answer: this.ask(text) });
    try {
      return await search.answer;
    } catch {
      if (this.#last === search) this.#last = undefined;
      return undefined;
    }
  }
}
