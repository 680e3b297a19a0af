/*
 * Searches foreign banks by the typed text and puts the code of the picked one into the form.
 * Typing drops the bank found before and asks the directory again; its answers become entries for
 * the list. Picking an entry clears the list, shows the bank and reports the code.
 */
import { Component, forwardRef } from '@angular/core';
import { NG_VALUE_ACCESSOR, Validators } from '@angular/forms';
import { fieldConfig, type SelectItem } from '../../field-config.types';
import { BankSearchControl, bankSearchImports } from './bank-search-control';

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
  /**
   * `minLength` passes an empty value, so the name may be left out, but one of 19 characters is
   * invalid.
   */
  protected readonly bankConfig = fieldConfig({
    name: 'bank',
    validators: [Validators.minLength(20)],
    component: { type: 'input', title: 'Corr bank name' },
  });

  protected changeSearchValue(text: string): void {
    this.dropBank();
    // Once the form holds a code it follows the text, or it would keep one that is no longer shown.
    if (this.code) this.reportCode(text);
    void this.getSelectionOptions();
  }

  protected async ask(text: string): Promise<SelectItem[]> {
    const banks = await this.directory.getSwiftCodes(text);
    // Empty parts are dropped before joining, so no separator is left hanging: a bank without a
    // name has just its code as caption.
    return banks.map(({ swift, name, place, address, zipCode }) => ({
      value: swift,
      caption: [swift, name].filter(Boolean).join(' - '),
      additionalDescription: [name, place, address, zipCode].filter(Boolean).join(', '),
    }));
  }

  /**
   * The text must equal the code exactly, including case.
   */
  protected isMeant({ value }: SelectItem): boolean {
    return !this.show() && value === this.text();
  }

  /**
   * Only the code goes to the form; the joined name and address are just for showing the bank.
   */
  protected setItem(item: SelectItem): void {
    this.items.set([]);
    this.showBank(item.value, item.additionalDescription);
    this.reportCode(item.value);
  }
}
