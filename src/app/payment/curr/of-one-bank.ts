import type { AbstractControl } from '@angular/forms';

/** What holds for one bank alone: it leaves the form together with that bank, and comes back with it. */
export class OfOneBank {
  readonly #swift: AbstractControl;
  readonly #controls: readonly AbstractControl[];
  /** By the code of the bank. */
  readonly #kept = new Map<string, readonly unknown[]>();
  /** The bank that is known to be meant, and whose values stand in the form. */
  #bank = '';

  constructor(swift: AbstractControl, controls: readonly AbstractControl[]) {
    this.#swift = swift;
    this.#controls = controls;
  }

  /** Another code may stand in the form; `isKnown`: that of a bank. Returns whether the values have changed with it. */
  follow(isKnown: boolean): boolean {
    // The letters behind these name a branch.
    const bank = String(this.#swift.value ?? '').slice(0, 8);
    if (bank === this.#bank) return false;
    const entered = this.#controls.map((control): unknown => control.value);
    if (this.#bank) this.#kept.set(this.#bank, entered);
    const kept = this.#kept.get(bank);
    // What the customer has entered since the last bank went stays.
    const isChanged = !!this.#bank || (!!kept && !entered.some(Boolean));
    if (isChanged) for (const [place, control] of this.#controls.entries()) control.setValue(kept?.[place] ?? null);
    this.#bank = kept || isKnown ? bank : '';
    return isChanged;
  }
}
