import { Component, forwardRef } from '@angular/core';
import { NG_VALUE_ACCESSOR, Validators } from '@angular/forms';
import { fieldConfig, type SelectItem } from '@app/dynamic-forms/field-config.types';
import { BankSearchControl, bankSearchImports } from './bank-search-control';

const bankFormConfig = fieldConfig({
  name: 'bank',
  validators: [Validators.minLength(20)],
  component: { type: 'input', title: 'Corr bank name' },
  visual: { visualDisabled: true },
});

/** A foreign bank by its SWIFT code. */
@Component({
  selector: 'app-dynamic-form-swiftsearch',
  imports: [bankSearchImports],
  templateUrl: './bank-search.html',
  styleUrls: ['../input/error-frame.css', './bank-search.css'],
  providers: [
    { provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DynamicFormSwiftsearchComponent), multi: true },
  ],
})
export class DynamicFormSwiftsearchComponent extends BankSearchControl {
  protected readonly bankConfig = bankFormConfig;

  protected changeSearchValue(text: string): void {
    this.dropBank();
    // Once the form holds a code it follows the text, or it would keep one that is no longer shown.
    if (this.code) this.reportCode(text);
    void this.getSelectionOptions();
  }

  protected async ask(text: string): Promise<SelectItem[]> {
    const banks = await this.directory.getSwiftCodes(text);
    return banks.map(({ swift, name, place, address, zipCode }) => ({
      value: swift,
      caption: [swift, name].filter(Boolean).join(' - '),
      additionalDescription: [name, place, address, zipCode].filter(Boolean).join(', '),
    }));
  }

  protected isMeant({ value }: SelectItem): boolean {
    return !this.show() && value === this.valueForSearch();
  }

  /** A fully typed code selects its bank when the customer goes on, whether the answer came before that or after. */
  protected override closeIfBeside(event: Event): void {
    super.closeIfBeside(event);
    const item = this.items().find((one) => this.isMeant(one));
    if (item) this.setItem(item);
  }

  protected setItem(item: SelectItem): void {
    this.items.set([]);
    this.showBank(item.value, item.additionalDescription);
    this.reportCode(item.value);
  }
}
