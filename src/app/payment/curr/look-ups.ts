import { computed, DestroyRef, inject, type Signal, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { FormControl, FormGroup } from '@angular/forms';
import {
  distinctUntilChanged,
  EMPTY,
  filter,
  finalize,
  from,
  map,
  merge,
  type Observable,
  skip,
  startWith,
  Subject,
  switchMap,
} from 'rxjs';
import type { PickedProduct } from '@app/accounts/products.types';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { UserDataService } from '@app/core/customer/user-data.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { isAnswer } from '@app/core/utils/errors';
import { masks } from '@app/core/utils/masks';
import { readDecimal, sameCurrency } from '@app/core/utils/money';
import { isFilled } from '@app/core/utils/values';
import { CurrService, wayToBank } from '../curr.service';
import type { Beneficiary, Country, CurrControl, CurrDirection, CurrFormValue, SwiftBank } from '../curr.types';
import { FilledIn } from '../filled-in';
import { noRate } from '../no-rate.component';
import type { CurrFields } from './curr-fields';
import { OfOneBank } from './of-one-bank';
import { shortenName } from './shorten-name';

export type CurrForm = FormGroup<Record<CurrControl, FormControl<string | boolean | null>>>;

/** What the form shows at the moment. */
interface Shown {
  readonly value: Signal<CurrFormValue>;
  readonly direction: Signal<CurrDirection>;
  /** The account debited. */
  readonly debit: Signal<PickedProduct | undefined>;
}

type RecipientNumber = 'corrAccNumber' | 'corrCardNumber';
type BankKind = 'corr' | 'intermediary';
/** Puts an answer into the form. */
type Apply = () => void;

/** A shorter one isn't whole yet. The code of a bank may be longer: then it names a branch. */
export const wholeLength: Partial<Record<CurrControl, number>> = {
  corrAccNumber: 20,
  corrCardNumber: 16,
  corrBankSwift: 8,
  intermediaryBankSwift: 8,
};
const shortestSwiftSearch = 3;
export const isSame = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other);
export const text = (value: unknown): string => String(value ?? '');

/** Fills in what follows from the customer's input: the sum debited, a saved payee, a bank, the owner of a number. */
export class LookUps {
  readonly #alerts = inject(AlertsService);
  readonly #currService = inject(CurrService);
  readonly #destroyRef = inject(DestroyRef);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #users = inject(UserDataService);
  readonly #form: CurrForm;
  readonly #fields: CurrFields;
  readonly #shown: Shown;

  // The values that each kind of look-up has filled in.
  readonly #counted = new FilledIn();
  readonly #beneficiary = new FilledIn();
  readonly #recipient = new FilledIn();
  /** The payee of the template, until a saved one is chosen in his place. */
  readonly #kept = new FilledIn();
  #keptIban = '';
  readonly #banks: Record<BankKind, FilledIn> = { corr: new FilledIn(), intermediary: new FilledIn() };
  readonly #ofBank: Record<BankKind, OfOneBank>;
  /** Set while what is known of a payee or a bank is filled in, with the codes of the banks: so no search starts. */
  #isFilling = false;
  #beneficiaries: readonly Beneficiary[] = [];
  /** What favourites and saved payees have as the code of a bank. It may be a part of one: the bank has taken it. */
  readonly savedSwifts = new Set<unknown>();
  readonly #swifts: Record<BankKind, readonly SwiftBank[]> = { corr: [], intermediary: [] };
  /** The number whose look-up got no answer. The next tap asks again, so it doesn't wait for the recipient's name. */
  readonly unchecked = signal<RecipientNumber | undefined>(undefined);
  /** The number of answers that the form waits for. */
  readonly awaited = signal(0);
  readonly #askAgain = new Subject<void>();

  /** The values from which the sum debited is worked out, when the transfer has a currency of its own. */
  readonly #conversion = computed(() => {
    const { isMultiCurr, isBankCurrRate, amount, currCode, currRate } = this.#shown.value();
    if (!isMultiCurr) return undefined;
    return isBankCurrRate ? { amount, currCode, accId: this.#shown.debit()?.id } : { amount, currRate };
  });

  constructor(form: CurrForm, fields: CurrFields, shown: Shown) {
    this.#form = form;
    this.#fields = fields;
    this.#shown = shown;
    const { controls } = form;
    const way = wayToBank.map((name) => controls[name]);
    this.#ofBank = { corr: new OfOneBank(controls.corrBankSwift, way), intermediary: this.#accountThere() };
  }

  /** The look-up that owns this control's value, so that the value is cleared when another payee or bank is named. */
  ownerOf(name: CurrControl): FilledIn | undefined {
    if (this.#shown.direction() !== 1) return /^corr(Fullname|BankBik)$/.test(name) ? this.#recipient : undefined;
    if (/^corr(Fullname|CountryCode|Place|Address|BankSwift)$/.test(name)) return this.#kept;
    const [, kind] = /^(corr|intermediary)Bank(?!Swift)/.exec(name) ?? [];
    return this.#banks[kind as BankKind];
  }

  /**
   * Starts the look-ups that follow the customer's input. Called after a template is filled in, so that it triggers
   * none.
   */
  watch(countries: readonly Country[]): void {
    this.#keptIban = text(this.#form.controls.corrIban.value);
    for (const kind of ['corr', 'intermediary'] as const) this.#followBank(kind, true);
    this.#onChange('corrIban', (iban) => this.onCorrIbanChange(iban));
    for (const kind of ['corr', 'intermediary'] as const) {
      this.#onChange(`${kind}BankSwift`, (swift) => this.onSwiftChange(kind, swift, countries));
    }
    this.#onChange('corrAccNumber', (number) => this.onCorrNumberChange('corrAccNumber', number));
    this.#onChange('corrCardNumber', (number) => this.onCorrNumberChange('corrCardNumber', number));
    const { currCode } = this.#form.controls;
    for (const currency of [() => untracked(this.#shown.debit)?.currencyCode, () => currCode.value]) {
      this.#form.valueChanges
        .pipe(
          startWith(undefined),
          map(currency),
          filter((code) => !!code),
          distinctUntilChanged(sameCurrency),
          skip(1),
          takeUntilDestroyed(this.#destroyRef),
        )
        .subscribe(() => this.#dropDebitSum());
    }
    const changed = this.#form.valueChanges.pipe(
      startWith(undefined),
      map(() => untracked(this.#conversion)),
      distinctUntilChanged(isSame),
    );
    merge(changed, this.#askAgain)
      .pipe(
        switchMap(() => this.#whileAwaited(this.setMultiCurr())),
        takeUntilDestroyed(this.#destroyRef),
      )
      .subscribe((apply) => apply());
  }

  /** A sum typed for an account, and a rate between two currencies, mean something else when one of these changes. */
  #dropDebitSum(): void {
    const { isMultiCurr, payAmount, currRate, isBankCurrRate } = this.#form.controls;
    if (!isMultiCurr.value) payAmount.setValue(null);
    if (!isBankCurrRate.value) currRate.setValue(null);
  }

  /** The rate may have changed while the customer was away. */
  askAgain(): void {
    this.#askAgain.next();
  }

  offer(beneficiaries: readonly Beneficiary[]): void {
    // One without an IBAN would be found by the empty field.
    this.#beneficiaries = beneficiaries
      .map((one) => ({ ...one, iban: masks.iban(text(one.iban)), bankSwift: masks.swift(text(one.bankSwift)) }))
      .filter(({ iban }) => iban);
    for (const { bankSwift } of this.#beneficiaries) this.savedSwifts.add(bankSwift);
    this.#fields.corrIban.options.set(
      this.#beneficiaries.map(({ iban, fullname }) => ({ value: iban, caption: fullname })),
    );
  }

  /** Calls `ask` once for each new value of the control. An answer to an older value is dropped. */
  #onChange(name: CurrControl, ask: (value: string) => Promise<Apply> | undefined): void {
    const { valueChanges, value } = this.#form.controls[name];
    valueChanges
      .pipe(
        startWith(value),
        distinctUntilChanged(),
        filter((_, index) => index > 0 && !this.#isFilling),
        switchMap((changed) => this.#whileAwaited(ask(text(changed)))),
        takeUntilDestroyed(this.#destroyRef),
      )
      .subscribe((apply) => apply());
  }

  #whileAwaited(answer: Promise<Apply> | undefined): Observable<Apply> {
    if (!answer) return EMPTY;
    this.awaited.update((count) => count + 1);
    return from(answer).pipe(finalize(() => this.awaited.update((count) => count - 1)));
  }

  /** Works out the sum debited, at the bank's rate or at the customer's own. A template's old sum is never kept. */
  setMultiCurr(): Promise<Apply> | undefined {
    const { payAmount, currRate } = this.#form.controls;
    const { error } = this.#fields.currCode;
    this.#counted.takeOut();
    error.set(undefined);
    const { isMultiCurr, isBankCurrRate, amount, currCode, currRate: rate } = untracked(this.#shown.value);
    if (!isMultiCurr) return undefined;
    payAmount.setValue(null);
    if (!isBankCurrRate) {
      if (amount && rate) this.#counted.put(payAmount, this.#currService.calcPayAmount(text(amount), text(rate)));
      return undefined;
    }
    currRate.setValue(null);
    const account = untracked(this.#shown.debit)?.currencyCode;
    if (!account || !currCode || !amount) return undefined;
    return this.#currService.getConversion(account, text(currCode), text(amount)).then(
      (quote) => () => {
        if (!(readDecimal(quote?.amount) > 0)) return error.set(noRate);
        this.#counted.put(payAmount, quote.amount);
        this.#counted.put(currRate, quote.rate);
      },
      () => () => error.set(noRate),
    );
  }

  onSwiftChange(kind: BankKind, swift: string, countries: readonly Country[]): Promise<Apply> | undefined {
    this.#banks[kind].takeOut();
    this.#followBank(kind);
    const known = this.#swifts[kind].find((bank) => bank.swift === swift);
    if (known) {
      this.setSwift(kind, known, countries);
      return undefined;
    }
    const offer = (banks: readonly SwiftBank[]): void => {
      this.#swifts[kind] = banks;
      this.#fields[`${kind}BankSwift`].options.set(banks.map((bank) => ({ value: bank.swift, caption: bank.name })));
    };
    if (swift.length < shortestSwiftSearch) {
      offer([]);
      return undefined;
    }
    return this.#currService.getSwifts(swift).then(
      (banks) => () => {
        offer(banks);
        // The whole code may have been pasted; a saved beneficiary may have brought another one since.
        const { value } = this.#form.controls[`${kind}BankSwift`];
        const meant = banks.find((bank) => bank.swift === value);
        if (meant) this.setSwift(kind, meant, countries);
      },
      () => () => undefined,
    );
  }

  setSwift(kind: BankKind, { name, countryCode, place, address }: SwiftBank, countries: readonly Country[]): void {
    const { controls } = this.#form;
    this.#followBank(kind, true);
    const bank = this.#banks[kind];
    bank.put(controls[`${kind}BankName`], name);
    bank.put(controls[`${kind}BankCountryCode`], this.#currService.getCountryCodeBySwift(countries, countryCode));
    bank.put(controls[`${kind}BankPlace`], place);
    bank.put(controls[`${kind}BankAddress`], address);
  }

  onCorrIbanChange(iban: string): undefined {
    this.#beneficiary.takeOut();
    const known = this.#beneficiaries.find((beneficiary) => beneficiary.iban === iban);
    if (!known) return;
    const { controls } = this.#form;
    const bank = this.#banks.corr;
    // Who has corrected a slip is back at the payee of the template, and keeps what the saved one doesn't tell.
    const isKept = iban === this.#keptIban;
    const isOtherBank = !!known.bankSwift && known.bankSwift !== controls.corrBankSwift.value;
    const payee = isKept ? this.#kept : this.#beneficiary;
    if (!isKept) this.#kept.takeOut();
    if (!isKept || isOtherBank) bank.takeOut();
    this.#isFilling = true;
    payee.put(controls.corrFullname, known.fullname);
    payee.put(controls.corrCountryCode, known.countryCode);
    payee.put(controls.corrPlace, known.place);
    payee.put(controls.corrAddress, known.address);
    payee.put(controls.corrBankSwift, known.bankSwift);
    bank.put(controls.corrBankName, known.bankName);
    bank.put(controls.corrBankCountryCode, known.countryCode);
    bank.put(controls.corrBankPlace, known.bankPlace);
    bank.put(controls.corrBankAddress, known.bankAddress);
    this.#isFilling = false;
    this.#followBank('corr', true);
  }

  #followBank(kind: BankKind, isKnown = false): void {
    this.#isFilling = true;
    const isChanged = this.#ofBank[kind].follow(isKnown);
    this.#isFilling = false;
    if (kind === 'intermediary' || !isChanged) return;
    // Another bank has accounts of its own there.
    this.#ofBank.intermediary = this.#accountThere();
    this.#followBank('intermediary', true);
  }

  /** The account of the payee's bank at the intermediary one. */
  #accountThere(): OfOneBank {
    const { intermediaryBankSwift, corrIbanIntermediary } = this.#form.controls;
    return new OfOneBank(intermediaryBankSwift, [corrIbanIntermediary]);
  }

  /** Looks up the owner of the number. The name and bank that are found hold for this number only. */
  onCorrNumberChange(name: RecipientNumber, number: string): Promise<Apply> | undefined {
    const { error } = this.#fields[name];
    this.#recipient.takeOut();
    this.lockRecipient();
    this.unchecked.set(undefined);
    error.set(undefined);
    if (number.length !== wholeLength[name]) return undefined;
    const found = name === 'corrAccNumber' ? this.#users.getCorr(number) : this.#users.getClientInfoByCard(number);
    const isUnknown: Apply = () => error.set('Клиент с заданным счётом не найден!');
    return found.then(
      (info) => {
        if (!isFilled(info)) return isUnknown;
        return () => {
          this.#recipient.put(this.#form.controls.corrFullname, shortenName(info.intName || info.corrFullname));
          this.#recipient.put(this.#form.controls.corrBankBik, info.corrBankBik);
          this.lockRecipient();
        };
      },
      (failure?: { error?: unknown }) => {
        if (isAnswer(failure) || isAnswer(failure?.error)) return isUnknown;
        return () => {
          this.unchecked.set(name);
          void this.#alerts.showFailure(failure, okCyrillicSmall);
        };
      },
    );
  }

  /** Asks again for a recipient whose look-up got no answer. */
  async isRecipientKnown(): Promise<boolean> {
    const name = this.unchecked();
    const asked = name && this.onCorrNumberChange(name, text(this.#shown.value()[name]));
    if (!asked) return true;
    const apply = await this.#here(this.#loader.during(asked));
    apply();
    return !this.unchecked() && !this.#fields[name].error();
  }

  /** Locks what is known of the recipient. What the bank doesn't tell is typed by the customer. */
  lockRecipient(): void {
    for (const name of ['corrFullname', 'corrBankBik'] as const) {
      const isLocked = this.#recipient.has(this.#form.controls[name]);
      // Below the BIK may stand the bank of one that the customer typed himself.
      if (isLocked) this.#fields[name].additionalInfo.set(undefined);
      this.#fields[name].fakeDsbl.set(isLocked);
    }
  }
}
