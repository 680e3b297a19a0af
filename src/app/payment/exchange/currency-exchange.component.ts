import { Component, computed, effect, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import {
  catchError,
  EMPTY,
  filter,
  finalize,
  from,
  map,
  merge,
  type Observable,
  of,
  Subject,
  switchMap,
  tap,
} from 'rxjs';
import { controlSignals } from '@app/core/forms/control-signals';
import { masks } from '@app/core/utils/masks';
import { readDecimal, readSum, sameCurrency } from '@app/core/utils/money';
import { DocumentService } from '@app/documents/document.service';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import { paymentFormField } from '@app/documents/payment-form.types';
import type { ConversionAnswer } from '@app/documents/payments.types';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import type { OrderedDocument } from '@app/documents/shared/document-flow.types';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { NewAccountService } from '@app/new-products/new-account.service';
import type { PickedProduct, ShortProductCard } from '@app/accounts/products.types';
import { pickedName } from '@app/accounts/shared/picked-name';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { PlaceholderLoadingComponent } from '@app/shared/components/placeholder-loading/placeholder-loading.component';
import { TransferArrowComponent } from '@app/shared/components/transfer-arrow/transfer-arrow.component';
import { BasePaymentComponent } from '../base-payment.component';
import { CurrencyExchangeService, type ExchangeInitData } from '../currency-exchange.service';
import { NoRateComponent, noRate } from '../no-rate.component';
import { incomeCardsFor } from './income-cards';
import { type CurrencyPair, rateText } from './rate-text';

type AmountName = 'writeOffAmount' | 'incomeAmount';

interface Info {
  readonly text: string;
  readonly type: 'error' | 'standart';
  /** The customer can ask the bank again. */
  readonly again?: true;
}

const other = (name: AmountName): AmountName => (name === 'writeOffAmount' ? 'incomeAmount' : 'writeOffAmount');
const amount = (): FormControl<string | null> => new FormControl<string | null>(null, Validators.required);
const amountField = (controlName: AmountName, title: string) =>
  paymentFormField({ title, controlName, type: 'amount', textMask: masks.amount, removeSpaces: true });

const isIn =
  (currency: unknown) =>
  ({ currencyCode }: PickedProduct): boolean =>
    sameCurrency(currencyCode, currency);

const titles: Record<AmountName, string> = {
  writeOffAmount: 'Сумма к списанию',
  incomeAmount: 'Сумма к зачислению',
};

/** Exchanges money between accounts of two currencies. The customer types one sum, the bank counts the other one. */
@Component({
  selector: 'app-currency-exchange',
  imports: [
    AgreeRulesComponent,
    ButtonBlockComponent,
    PaymentFormComponent,
    PlaceholderLoadingComponent,
    NoRateComponent,
    ProductsSliderComponent,
    TransferArrowComponent,
  ],
  templateUrl: './currency-exchange.component.html',
  styleUrls: ['../payment-screen.css', './currency-exchange.component.css'],
})
export class CurrencyExchangeComponent extends BasePaymentComponent<ExchangeInitData> {
  readonly #service = inject(CurrencyExchangeService);
  readonly #documents = inject(DocumentService);
  readonly #newAccounts = inject(NewAccountService);
  protected override readonly notSavedButton = undefined;

  readonly currencyExchangeForm = new FormGroup({
    writeOffAmount: amount(),
    incomeAmount: amount(),
    agreeRules: new FormControl(false),
  });
  readonly #form = controlSignals(this.currencyExchangeForm);
  readonly #fields = {
    writeOffAmount: amountField('writeOffAmount', titles.writeOffAmount),
    incomeAmount: amountField('incomeAmount', titles.incomeAmount),
  };
  protected readonly fieldsList = Object.values(this.#fields);

  readonly #writeOffId = signal<unknown>(undefined);
  /** The product that the form is opened for, if any, and then the one in view. */
  protected readonly incomeId = signal<string | undefined>(undefined);

  protected readonly writeOffCards = computed(() =>
    this.products.generateShortProductCards(this.data()?.writeOffProducts ?? []),
  );
  readonly writeOffProduct = computed(() => this.#chosen(this.data()?.writeOffProducts ?? [], this.#writeOffId()));
  readonly #allIncomeCards = computed(() => this.products.generateShortProductCards(this.data()?.incomeProducts ?? []));
  readonly incomeCards = computed(() => incomeCardsFor(this.#allIncomeCards(), this.writeOffProduct()?.currencyCode));
  /** The product to credit, or the placeholder of an account that can be opened. */
  readonly incomeProduct = computed((): PickedProduct | undefined => {
    const card = this.#chosen(this.incomeCards(), this.incomeId());
    return card && this.products.findProductById(this.data()?.incomeProducts ?? [], card.id);
  });
  readonly #placeholder = computed(() => this.data()?.newAccounts.find((account) => account === this.incomeProduct()));

  /** What is exchanged; nothing while an account is missing. */
  protected readonly currencies = computed<CurrencyPair | undefined>(
    () => {
      const [debit, credit] = [this.writeOffProduct()?.currencyCode, this.incomeProduct()?.currencyCode];
      return debit && credit && !this.#placeholder() ? { debit, credit } : undefined;
    },
    { equal: (one, next) => one?.debit === next?.debit && one?.credit === next?.credit },
  );
  readonly #rate = signal<{ of: CurrencyPair; text: string } | undefined>(undefined);
  readonly rateText = computed(() => {
    const rate = this.#rate();
    return rate && rate.of === this.currencies() ? rate.text : '';
  });

  /** The sum that the customer typed last. */
  lastChangedAmount: AmountName = 'writeOffAmount';
  /** The bank's own sum is being written into the form. */
  #counting = false;
  readonly #askAgain = new Subject<void>();
  protected readonly quoting = signal(false);
  readonly #failed = signal(false);
  protected readonly hasNoRate = computed(() => this.#failed() && !this.rateText());

  readonly info = computed((): Info | undefined => {
    const placeholder = this.#placeholder();
    if (placeholder) {
      const text = `Вы можете прямо сейчас открыть новый счет в ${placeholder.currency}`;
      return { text, type: 'standart' };
    }
    if (!this.currencies()) return { text: 'Нет доступных счетов для совершения перевода', type: 'error' };
    return this.#failed() ? { text: noRate, type: 'error', again: true } : undefined;
  });

  protected readonly ready = computed(() => {
    const { writeOffAmount, incomeAmount } = this.#form.value();
    const hasSums = readDecimal(writeOffAmount) > 0 && readDecimal(incomeAmount) > 0;
    return !!this.rateText() && this.#form.valid() && hasSums && !this.quoting();
  });
  readonly isSubmitDisabled = computed(() => !this.#placeholder() && !this.ready());
  readonly submitText = computed(() => (this.#placeholder() ? 'Открыть новый счет онлайн' : this.submitButtonText()));

  constructor() {
    super();
    effect(() => this.updateFields());
    const { writeOffAmount, incomeAmount } = this.currencyExchangeForm.controls;
    // A sum that the customer has emptied is quoted as 0, one that he hasn't typed yet isn't quoted.
    const typed = (name: AmountName, control: FormControl<string | null>): Observable<string> =>
      control.valueChanges.pipe(
        filter(() => !this.#counting),
        tap(() => (this.lastChangedAmount = name)),
        map((sum) => sum || '0'),
      );
    const kept = merge(toObservable(this.currencies).pipe(tap(() => this.#failed.set(false))), this.#askAgain).pipe(
      map(() => this.currencyExchangeForm.controls[this.lastChangedAmount].value),
    );
    merge(kept, typed('writeOffAmount', writeOffAmount), typed('incomeAmount', incomeAmount))
      .pipe(
        switchMap((sum) => this.#quote(sum)),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  protected async load(): Promise<ExchangeInitData> {
    const asked = this.#service.getInitData();
    // He may come back with the account that he was offered to open. Until it is there, he would be offered it again.
    const data = await (this.#placeholder() ? this.loader.during(asked) : asked);
    const offered = this.#placeholder();
    if (offered) this.incomeId.set(data.incomeProducts.find(isIn(offered.currencyCode))?.id);
    return data;
  }

  protected open(data: ExchangeInitData): boolean {
    if (!data.writeOffProducts.length || !data.incomeProducts.length) return this.noAccounts();
    this.setTemplate(data);
    return true;
  }

  /**
   * Fills the form from the template. An account that is no longer offered is ignored, and so are the sums meant for
   * it.
   */
  setTemplate({ writeOffProducts, incomeProducts }: ExchangeInitData): void {
    const template = this.template();
    const selected = this.selectedId();
    if (!template) return this.#writeOffId.set(selected);
    const { exchangeType, currencyCode, accId, corrAccId, currCode, payAmount, amount } = template;
    const [isMeant, isRuble] = [isIn(currencyCode), isIn('643')];
    // "buy" and "sell" are the bank's view: it buys what the customer sells. The price that he has tapped is in rubles.
    if (exchangeType === 'buy') {
      this.#writeOffId.set(writeOffProducts.find(isMeant)?.id);
      this.incomeId.set(incomeProducts.find(isRuble)?.id);
    } else if (exchangeType === 'sell') {
      const payer = writeOffProducts.find(isRuble) ?? writeOffProducts.find((product) => !isMeant(product));
      this.#writeOffId.set(payer?.id);
      this.incomeId.set(incomeProducts.find(isMeant)?.id);
    } else {
      const debit = this.products.findProductById(writeOffProducts, accId);
      const credit = this.products.findProductById(incomeProducts, corrAccId);
      this.#writeOffId.set(debit?.id);
      this.incomeId.set(credit?.id);
      this.currencyExchangeForm.patchValue({ agreeRules: this.hasConsent() });
      if (!debit || !credit) return;
      const isDebit = sameCurrency(debit.currencyCode, currCode);
      const name = isDebit ? 'writeOffAmount' : 'incomeAmount';
      const sum = isDebit ? payAmount : amount;
      if (sum) this.currencyExchangeForm.controls[name].setValue(String(sum));
    }
  }

  /** The rate may have changed, too, while the customer was away. */
  override async refresh(): Promise<void> {
    this.#rate.set(undefined);
    this.#askAgain.next();
    await super.refresh();
  }

  protected askAgain(): void {
    this.#failed.set(false);
    this.#askAgain.next();
  }

  slideChanged(id: string, side: 'writeOffCards' | 'incomeCards'): void {
    (side === 'writeOffCards' ? this.#writeOffId : this.incomeId).set(id);
  }

  override async onSubmit(): Promise<void> {
    const placeholder = this.#placeholder();
    if (!placeholder) return super.onSubmit();
    await this.alone(() =>
      this.openAccount(placeholder.currencyCode).catch((error: unknown) => this.alerts.showFailure(error)),
    );
  }

  async openAccount(currencyCode: string): Promise<void> {
    const { accountTypes } = await this.here(this.loader.during(this.#newAccounts.getNewAccountData()));
    if (accountTypes.some(({ currCode }) => sameCurrency(currCode, currencyCode))) {
      await this.navigation.forward('product/new-product/account', { currencyCode });
    } else {
      await this.loader.showToast('Нет доступных продуктов для открытия', 3000, 'warning', 'Закрыть');
    }
  }

  protected rewrite(id: string): Promise<unknown> {
    return this.#documents.loadSelfconvData({ ...this.#request(), id });
  }

  protected async pay(): Promise<void> {
    const [debit, credit] = [this.writeOffProduct()!, this.incomeProduct()!];
    const nameOf = (cards: readonly ShortProductCard[], { id }: PickedProduct) =>
      pickedName(cards.find((card) => card.id === id));
    const { writeOffAmount, incomeAmount } = this.currencyExchangeForm.getRawValue();
    const params = this.#request();
    const totalAmount = { name: 'Итого к списанию', value: writeOffAmount, currencyCode: debit.currencyCode };
    const state: ConfirmPaymentState = {
      details: [
        { name: 'Счет списания', value: nameOf(this.writeOffCards(), debit) },
        { name: 'Счет зачисления', value: nameOf(this.incomeCards(), credit) },
        totalAmount,
        { name: 'Итого к зачислению', value: incomeAmount, currencyCode: credit.currencyCode },
      ],
      totalAmount,
      params,
      create: () => this.#documents.loadSelfconvData<OrderedDocument>(params),
      title: 'Обмен валюты',
      docType: 'doc_pay_selfconv',
      confirmText: 'Перевести',
    };
    await this.navigation.forward('payment/confirm', state);
  }

  /** The rate stands at both sums, the currencies beside their titles. */
  updateFields(): void {
    const rate = this.rateText();
    const products = { writeOffAmount: this.writeOffProduct(), incomeAmount: this.incomeProduct() };
    for (const name of ['writeOffAmount', 'incomeAmount'] as const) {
      const { title, tip, additionalInfo } = this.#fields[name];
      title.set(rate ? `${titles[name]}, ${products[name]?.currency}` : titles[name]);
      tip.set(rate);
      additionalInfo.set(rate ? [{ title: '', value: rate }] : undefined);
    }
  }

  #request(): object {
    const isDebit = this.lastChangedAmount === 'writeOffAmount';
    return {
      accId: this.writeOffProduct()?.id,
      corrAccId: this.incomeProduct()?.id,
      currCode: (isDebit ? this.writeOffProduct() : this.incomeProduct())?.currencyCode,
      exchangeAmount: this.currencyExchangeForm.controls[this.lastChangedAmount].value,
      agreeRules: true,
      ignoreWarnings: false,
    };
  }

  #chosen<T extends { id: string }>(list: readonly T[], id: unknown): T | undefined {
    return this.products.findProductById(list, id) ?? list[0];
  }

  /** Asks for the rate, unless it is known, and for the other sum. Only the answer for the current input counts. */
  #quote(sum: string | null): Observable<unknown> {
    this.#setCounted(null);
    const pair = this.currencies();
    if (!pair) return EMPTY;
    this.quoting.set(true);
    return (this.rateText() ? of(null) : this.updateRateText(pair)).pipe(
      switchMap(() => this.updateAmounts(pair, sum)),
      tap(() => this.#failed.set(false)),
      catchError(() => {
        this.#failed.set(true);
        return EMPTY;
      }),
      finalize(() => this.quoting.set(false)),
    );
  }

  updateRateText(pair: CurrencyPair): Observable<unknown> {
    return this.#ask(pair, 1, pair.credit).pipe(
      tap((answer) => {
        if (!(readDecimal(answer.rate) > 0)) throw new Error('The quote has no rate');
        this.#rate.set({ of: pair, text: rateText(pair, answer) });
      }),
    );
  }

  updateAmounts(pair: CurrencyPair, sum: string | null): Observable<unknown> {
    if (!sum) return of(null);
    return this.#ask(pair, sum, this.lastChangedAmount === 'writeOffAmount' ? pair.debit : pair.credit).pipe(
      tap(({ amount }) => {
        if (Number.isNaN(readSum(amount))) throw new Error('The quoted amount is no number');
        this.#setCounted(amount ?? null);
      }),
    );
  }

  #ask({ debit, credit }: CurrencyPair, amount: string | number, currency: string): Observable<ConversionAnswer> {
    return from(this.#service.getCurrencyRate({ amount, credit_currency: credit, debit_currency: debit, currency }));
  }

  /** Writes the bank's sum beside the typed one without starting another quote. */
  #setCounted(sum: string | null): void {
    this.#counting = true;
    this.currencyExchangeForm.controls[other(this.lastChangedAmount)].setValue(sum);
    this.#counting = false;
  }
}
