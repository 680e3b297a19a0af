import { Component, forwardRef, type OnDestroy } from '@angular/core';
import { NG_VALUE_ACCESSOR, Validators } from '@angular/forms';
import type { BankRecord } from '@app/core/customer/user-data.types';
import { fieldConfig, type SelectItem } from '@app/dynamic-forms/field-config.types';
import { BankSearchControl, bankSearchImports } from './bank-search-control';

const bikLength = 9;
const typingDebounceMs = 500;

const bikNameConfig = fieldConfig({
  name: 'corrBankBikName',
  validators: [Validators.required],
  component: { type: 'input', title: 'corrBankBikName' },
  visual: { visualDisabled: true },
});

interface BankOption extends SelectItem {
  readonly bank: BankRecord;
}

/** A Russian bank by its identification code. The form gets a code only together with its bank. */
@Component({
  selector: 'app-dynamic-form-biksearch',
  imports: [bankSearchImports],
  templateUrl: './bank-search.html',
  styleUrls: ['../input/error-frame.css', './bank-search.css'],
  providers: [
    { provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DynamicFormBiksearchComponent), multi: true },
  ],
})
export class DynamicFormBiksearchComponent extends BankSearchControl implements OnDestroy {
  protected readonly bankConfig = bikNameConfig;

  #activeBik?: BankOption;
  #pause?: ReturnType<typeof setTimeout>;

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    clearTimeout(this.#pause);
  }

  protected changeSearchValue(): void {
    if (this.#activeBik) this.items.set([]);
    this.dropBank();
    this.reportCode('');
    this.#pause = setTimeout(() => void this.getSelectionOptions(), typingDebounceMs);
  }

  protected async ask(text: string): Promise<BankOption[]> {
    const banks = await this.directory.getBankBiks(text);
    return banks.map((bank) => ({ value: bank.bik, caption: bank.bik, description: bank.name, bank }));
  }

  protected isMeant(): boolean {
    return this.valueForSearch().length === bikLength;
  }

  protected setItem(item: BankOption): void {
    this.items.set([item]);
    this.showBank(item.value, item.description);
    this.#activeBik = item;
    this.directory.selectedBik$.next(item.bank);
    this.reportCode(item.value);
  }

  protected override setFocus(focused: boolean): void {
    super.setFocus(focused);
    if (!this.#activeBik) this.formatBik(focused);
  }

  private formatBik(focused: boolean): void {
    if (!focused) {
      const item = this.items().find(({ value }) => value === this.valueForSearch());
      if (item) this.setItem(item as BankOption);
    } else if (this.valueForSearch().length > bikLength) {
      this.showText(this.valueForSearch().slice(0, bikLength));
      this.reportCode('');
    }
  }

  protected override dropBank(): void {
    super.dropBank();
    clearTimeout(this.#pause);
    const { selectedBik$ } = this.directory;
    if (this.#activeBik && selectedBik$.value === this.#activeBik.bank) selectedBik$.next(undefined);
    this.#activeBik = undefined;
  }
}
