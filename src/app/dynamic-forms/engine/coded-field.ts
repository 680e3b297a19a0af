import { Directive, effect } from '@angular/core';
import { isSameCode } from '@app/core/utils/values';
import type { CodedItem } from '../field-config.types';
import { BaseFieldComponent } from './base-field.component';

/** Tabs and carousels: fields that start with one of their entries chosen, also when the entries come later. */
@Directive()
export abstract class CodedFieldComponent extends BaseFieldComponent {
  /** The index of the entry chosen at first, where the bank names none. */
  protected readonly firstShown: number = 0;

  #wasHidden = false;

  constructor() {
    super();
    effect(() => this.#chooseFirst());
  }

  abstract items(): readonly CodedItem[];

  /**
   * Writes the entry shown as chosen into the form: a hidden field waits until it is shown, and then the bank has to
   * tell what follows from its entry. In a read-only field only an entry that the bank names is chosen.
   */
  #chooseFirst(): void {
    const { component, tabs, carousel, visual } = this.config();
    const { selectedItem } = component.type === 'carousel' ? carousel : tabs;
    const items = this.items();
    const isNew = this.#wasHidden;
    this.#wasHidden = visual.hideBySetting();
    if (this.#wasHidden || (this.control().value ?? '') !== '') return;
    const named = items.find(({ code }) => isSameCode(code, selectedItem?.code));
    const shown = visual.visualDisabled() ? named : (named ?? items[this.firstShown] ?? items[0]);
    if (!shown) return;
    this.control().setValue(shown.code);
    if (isNew) this.mps.reCalcSoon();
  }

  /** -1: the control holds none of the entries. */
  protected chosenIndex(): number {
    return this.items().findIndex((item) => this.isChosen(item));
  }

  protected isChosen({ code }: CodedItem): boolean {
    return isSameCode(this.value(), code);
  }
}
