import { Directive, type OnInit } from '@angular/core';
import { BaseFieldComponent } from '../engine/base-field.component';
import type { CodedItem } from '../field-config.types';

/** Fields that always show one of their entries as chosen. */
@Directive()
export abstract class CodedFieldComponent extends BaseFieldComponent implements OnInit {
  abstract items(): readonly CodedItem[];

  /** What is shown as chosen is also what the form holds. */
  ngOnInit(): void {
    const control = this.formGroup().controls[this.config().field.name];
    const [{ tabs, carousel }, items] = [this.config(), this.items()];
    const selected = (tabs.selectedItem ?? carousel.selectedItem)?.code;
    const shown = items.find(({ code }) => code === selected) ?? items[0];
    if (shown && !control?.value) control?.setValue(shown.code);
  }

  protected isChosen({ code }: CodedItem): boolean {
    return this.value() === code;
  }
}
