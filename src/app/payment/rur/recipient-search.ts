import { computed, inject, type Signal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { removePhoneChars } from '@app/core/utils/text';
import type { PaymentFormField } from '@app/documents/payment-form.types';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { FilledIn } from '../filled-in';
import { RurService } from '../rur.service';
import { type CorrDirection, type CorrType, isGovTransfer, type RecipientInfo, type RecipientKey } from '../rur.types';
import type { RurControl, RurForm } from './rur-form';

/** By what a client of this bank is found, and from which length on the number is whole. */
const keys: {
  readonly [Direction in CorrDirection]?: { key: RecipientKey; controlName: RurControl; length: number };
} = {
  2: { key: 'account', controlName: 'corrAccNumber', length: 20 },
  3: { key: 'card', controlName: 'corrCardNumber', length: 16 },
  4: { key: 'phone', controlName: 'corrPhone', length: 15 },
};

/** The kind of transfer that the form shows at the moment. */
interface Shown {
  readonly corrType: Signal<CorrType>;
  readonly direction: Signal<CorrDirection>;
  readonly field: (name: RurControl) => PaymentFormField | undefined;
}

/** Finds the client of this bank whose number stands in the form, and fills in what the bank tells of him. */
export class RecipientSearch {
  readonly #alerts = inject(AlertsService);
  readonly #loader = inject(LoaderControlService);
  readonly #rurService = inject(RurService);
  readonly #here = untilLeft();
  readonly #form: RurForm;
  readonly #shown: Shown;
  readonly #filledIn = new FilledIn();
  /** The number that the form holds; undefined after a failure, so that the next try asks again. */
  readonly #last = signal<{ readonly number: string; readonly isSought: boolean } | undefined>(undefined);
  /** Who corrects a digit and comes back to the same number isn't asked for again. */
  #found?: { readonly number: string; readonly info: RecipientInfo };

  readonly running = computed(() => !!this.#last()?.isSought);

  constructor(form: RurForm, shown: Shown) {
    this.#form = form;
    this.#shown = shown;
    for (const { key, controlName } of Object.values(keys)) {
      const changed = form.controls[controlName].valueChanges.pipe(takeUntilDestroyed());
      // While the form is emptied, the other numbers may still be those of the tab before.
      changed.subscribe(() => this.key === key && void this.check());
    }
  }

  get key(): RecipientKey | undefined {
    return keys[this.#shown.direction()]?.key;
  }

  /**
   * Looks the recipient up once, however often the same number is typed. After a failure a tap asks again, in silence:
   * the customer has been told, and may order all the same, since the bank checks the number itself.
   */
  async check(isTap = false): Promise<void> {
    const sought = keys[this.#shown.direction()];
    // The accounts of the budget are no client's.
    if (!sought || (sought.key !== 'phone' && isGovTransfer(this.#shown.corrType()))) return;
    const number = String(this.#form.controls[sought.controlName].value ?? '');
    if (number === this.#last()?.number) return;
    const asked = { number, isSought: number.length >= sought.length };
    this.#last.set(asked);
    // A number that is being changed is no longer the recipient's: what is known of him would lead the money to him.
    this.#filledIn.takeOut();
    this.showInfoAboutRecipient({});
    if (!asked.isSought) return;
    try {
      const asking = this.#ask(sought.key, number);
      const answer = await this.#here(isTap ? this.#loader.during(asking) : asking);
      const info = told(answer, this.#shown.corrType(), sought.key);
      if (this.#last() !== asked) return;
      this.#last.set({ number, isSought: false });
      for (const [name, value] of Object.entries(info)) this.#filledIn.put(this.#form.controls[name as never], value);
      this.showInfoAboutRecipient(info);
    } catch (error) {
      if (this.#last() !== asked) return;
      this.#last.set(undefined);
      if (!isTap) await this.#alerts.showFailure(error, okCyrillicSmall);
    }
  }

  /** Also ends a search that is running. */
  forget(): void {
    this.#last.set(undefined);
    this.#filledIn.takeOut();
  }

  showInfoAboutRecipient({ corrFirstname, corrSecondname, corrLastname }: RecipientInfo): void {
    if (this.#shown.corrType() !== 'fl') return;
    const value = [corrFirstname, corrSecondname, corrLastname].filter(Boolean).join(' ');
    const field = this.#shown.field(keys[this.#shown.direction()]!.controlName);
    field?.additionalInfo.set(value ? [{ title: 'ФИО получателя', value }] : undefined);
  }

  async #ask(key: RecipientKey, number: string): Promise<RecipientInfo> {
    if (number === this.#found?.number) return this.#found.info;
    const corrType = this.#shown.corrType();
    const info = await {
      account: () => this.#rurService.getCorrInfoByAccNumber(number, corrType),
      card: () => this.#rurService.getCorrInfoByCardNumber(number, corrType),
      phone: () => this.#rurService.getCorrInfoByPhone(removePhoneChars(number)),
    }[key]();
    this.#found = { number, info };
    return info;
  }
}

/** The parts of the bank's answer that belong into the document. */
function told(info: RecipientInfo, type: CorrType, key: RecipientKey): RecipientInfo & { fio?: string } {
  const { corrInn, corrFirstname, corrSecondname, corrLastname, corrFullname, corrKpp, corrBankBik, corrAccNumber } =
    info;
  const isPerson = type === 'fl';
  const byPhone = key === 'phone';
  const hasFullname = type === 'ul' || (isPerson ? key !== 'account' : byPhone && type !== 'ip');
  const hasParts = corrFirstname || corrSecondname || corrLastname;
  return {
    corrInn,
    ...(byPhone && { corrAccNumber }),
    ...((byPhone || isPerson) && { corrBankBik }),
    ...((isPerson || type === 'ip') && { corrFirstname, corrSecondname, corrLastname }),
    ...(type === 'ip' && !hasParts && { fio: corrFullname }),
    ...(hasFullname && { corrFullname }),
    ...(isPerson && key !== 'account' && { corrKpp }),
  };
}
