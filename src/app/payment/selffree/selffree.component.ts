import { Component, computed, DestroyRef, effect, inject, input, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { catchError, delay, EMPTY, type Observable, switchMap, tap, timer } from 'rxjs';
import { controlSignals } from '@app/core/forms/control-signals';
import { okCyrillic, okCyrillicSmall } from '@app/core/utils/button-texts';
import { masks } from '@app/core/utils/masks';
import { readDecimal, readSum, sameCurrency } from '@app/core/utils/money';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import { paymentFormField } from '@app/documents/payment-form.types';
import type { ConversionAnswer } from '@app/documents/payments.types';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import { Commission } from '@app/documents/shared/commission';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import type { Product } from '@app/accounts/products.types';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { PlaceholderLoadingComponent } from '@app/shared/components/placeholder-loading/placeholder-loading.component';
import { TransferArrowComponent } from '@app/shared/components/transfer-arrow/transfer-arrow.component';
import { BasePaymentComponent, type PaymentPrefill } from '../base-payment.component';
import { NoRateComponent } from '../no-rate.component';
import { SelffreeService } from '../selffree.service';
import type { ConversionRequest, SelffreeCurrencyMode, SelffreeInitData } from '../selffree.types';
import { type Pair, canFill, conversionRateLine, requestBodyCorrection, transferDetails } from './transfer';

type Side = 'accIdProducts' | 'corrAccIdProducts';

const quoteDelayMs = 1000;

const required = (): FormControl<string | null> => new FormControl<string | null>(null, Validators.required);

/** The form of a transfer between two of the customer's own products, in one currency or in two. */
@Component({
  selector: 'app-selffree',
  imports: [
    AgreeRulesComponent,
    ButtonBlockComponent,
    NoRateComponent,
    PaymentFormComponent,
    PlaceholderLoadingComponent,
    ProductsSliderComponent,
    TransferArrowComponent,
  ],
  templateUrl: './selffree.component.html',
  styleUrl: '../payment-screen.css',
})
export class SelffreeComponent extends BasePaymentComponent<SelffreeInitData> {
  readonly #destroyRef = inject(DestroyRef);
  readonly #selffreeService = inject(SelffreeService);

  /** The product to replenish. */
  readonly corrAccId = input<string>();
  /** Whether there is nothing to choose from. */
  readonly noCardsEmitter = output<boolean>();

  readonly selffree = new FormGroup({
    request: new FormGroup({
      accId: required(),
      corrAccId: required(),
      payAmount: required(),
      amount: required(),
      agreeRules: new FormControl(false),
    }),
    /** The amount is as typed, and `currency` is the one it is in. */
    conversion: new FormGroup({
      debit_currency: required(),
      credit_currency: required(),
      currency: required(),
      amount: required(),
    }),
  });
  protected readonly request = this.selffree.controls.request;
  protected readonly conversion = this.selffree.controls.conversion;
  readonly #order = controlSignals(this.request);
  readonly #quoted = controlSignals(this.conversion);

  /** The products that the sliders show first. */
  protected readonly initial = signal<{ accId?: string; corrAccId?: string }>({});
  readonly #debitId = computed(() => this.#order.value().accId);
  protected readonly filteredCorrAccIdCards = computed(() => {
    const payer = this.products.findProductById(this.data()?.accIdCards ?? [], this.#debitId());
    return this.data()?.corrAccIdCards.filter((card) => !payer || canFill(payer, card));
  });

  readonly #debitAcc = signal<Product | undefined>(undefined);
  readonly #creditAcc = signal<Product | undefined>(undefined);
  /** Both products, once they are known. */
  readonly #pair = computed<Pair | undefined>(() => {
    const [debit, credit] = [this.#debitAcc(), this.#creditAcc()];
    return debit && credit && { debit, credit };
  });
  readonly #needsConversion = computed(() => {
    const pair = this.#pair();
    return !!pair && !sameCurrency(pair.debit.currencyCode, pair.credit.currencyCode);
  });
  readonly #rate = signal<ConversionAnswer | undefined>(undefined);
  /** A quote is on its way. */
  readonly calculatingConversion = signal(false);
  protected readonly hasNoRate = signal(false);

  readonly #amountField = paymentFormField({
    title: 'Сумма платежа',
    controlName: 'amount',
    type: 'amount',
    textMask: masks.amount,
    removeSpaces: true,
  });
  readonly #currencyField = paymentFormField({ title: 'Валюта перевода', controlName: 'currency', type: 'select' });
  protected readonly fields = computed(() =>
    this.#needsConversion() ? [this.#amountField, this.#currencyField] : [this.#amountField],
  );

  /** The transfer as the bank takes it. */
  readonly #body = computed(() => {
    const pair = this.#pair();
    const currency = this.#needsConversion() ? this.#quoted.value().currency : undefined;
    return pair && requestBodyCorrection(this.#order.value(), pair, currency);
  });
  readonly #commission = new Commission({
    request: this.#body,
    load: (body) => this.#selffreeService.loadSelffreePaymentData(body, 'commission'),
    button: okCyrillicSmall,
  });

  protected readonly ready = computed(() => this.#order.valid() && !this.calculatingConversion());

  constructor() {
    super();
    effect(() => {
      const line = this.#needsConversion() ? conversionRateLine(this.#pair()!, this.#rate()) : undefined;
      this.#amountField.tip.set(line);
      this.#amountField.additionalInfo.set(line ? [{ title: '', value: line }] : undefined);
    });
    this.conversion.valueChanges
      .pipe(
        switchMap(() => this.makeConversion()),
        takeUntilDestroyed(this.#destroyRef),
      )
      .subscribe();
  }

  protected async load(): Promise<SelffreeInitData> {
    const data = await this.#selffreeService.getSelffreeData();
    // What alone can be filled doesn't pay: nothing would be left to fill.
    const accIdCards = data.accIdCards.filter((payer) => data.corrAccIdCards.some((card) => canFill(payer, card)));
    return { ...data, accIdCards };
  }

  protected open(data: SelffreeInitData): boolean {
    const template = this.template();
    const replenished = this.corrAccId();
    if (replenished && !this.products.findProductById(data.corrAccIdCards, replenished)) {
      void this.alerts.showInfoAlert('Этот продукт нельзя пополнить', okCyrillic, () => this.leave());
      return false;
    }
    const corrAccId = text(template?.['corrAccId']) ?? replenished;
    const accId = this.setInitSlide(data, corrAccId);
    this.noCardsEmitter.emit(!accId);
    if (!accId) return false;
    this.initial.set({ accId, corrAccId });
    if (template) this.setDataFromTemplate(template, data);
    void this.slideChanged(accId, 'accIdProducts');
    return true;
  }

  /** The product to pay from at first: never the one to replenish. */
  setInitSlide({ accIdCards, corrAccIdCards }: SelffreeInitData, corrAccId?: string): string | undefined {
    const filled = this.products.findProductById([...corrAccIdCards, ...accIdCards], corrAccId);
    const payers = accIdCards.filter((payer) => !filled || canFill(payer, filled));
    return this.firstOffered(payers, this.template()?.['accId']);
  }

  /** When the bank no longer offers one of the template's products, another is shown, and the sum is not filled in. */
  setDataFromTemplate(template: PaymentPrefill, { accIdCards, corrAccIdCards }: SelffreeInitData): void {
    const { accId, corrAccId, currCode, payAmount, amount } = template;
    this.request.patchValue({ agreeRules: this.hasConsent() });
    const debit = this.products.findProductById(accIdCards, accId);
    const credit = this.products.findProductById(corrAccIdCards, corrAccId);
    if (!debit || !credit || !canFill(debit, credit)) return;
    const isOneCurrency = sameCurrency(debit.currencyCode, credit.currencyCode);
    const isDebit = isOneCurrency || !currCode || sameCurrency(currCode, debit.currencyCode);
    const typed = isDebit ? (payAmount ?? (isOneCurrency ? amount : null)) : amount;
    const values = { currency: text(currCode), amount: text(typed) };
    this.conversion.patchValue(values, { emitEvent: false });
  }

  /** The slider of that side shows another product. */
  async slideChanged(id: string, side: Side): Promise<void> {
    const isDebit = side === 'accIdProducts';
    const chosen = this.request.controls[isDebit ? 'accId' : 'corrAccId'];
    const currency = this.conversion.controls[isDebit ? 'debit_currency' : 'credit_currency'];
    const account = isDebit ? this.#debitAcc : this.#creditAcc;
    if (chosen.value === id) return;
    chosen.setValue(id);
    currency.setValue(null);
    // The list of all products may be older than this one, or fail to load: then the form's own will do.
    const listed = this.products.getProduct(id).catch(() => undefined);
    const held = await this.here(this.loader.during(listed));
    if (chosen.value !== id) return;
    const product = held ?? this.products.findProductById(this.data()![side], id)!;
    if (product.currencyCode !== account()?.currencyCode) this.#rate.set(undefined);
    account.set(product);
    currency.setValue(product.currencyCode ?? null);
    await this.checkNeedConversion();
  }

  async checkNeedConversion(): Promise<void> {
    const pair = this.#pair();
    if (!pair) return;
    const codes = [pair.debit.currencyCode, pair.credit.currencyCode];
    this.#currencyField.options.set(
      [pair.debit, pair.credit].map(({ currencyCode, currency }) => ({ value: currencyCode, caption: currency })),
    );
    // A template may name rubles by their other code.
    this.#chooseCurrency(codes.find((code) => sameCurrency(code, this.conversion.value.currency)) ?? codes[0]);
    if (this.#needsConversion()) await this.defineCurrency(pair);
  }

  /** Asks whether the customer may choose in which currency the sum is fixed. */
  async defineCurrency(pair: Pair): Promise<void> {
    this.#fixCurrency(false);
    const { debit, credit } = pair;
    // The answer may empty the sum, so nobody is to type one meanwhile.
    const asked = this.#selffreeService.getConversionSelffreeCurrencyMode(debit.currencyCode!, credit.currencyCode!);
    const answer = await this.here(this.loader.during(asked)).catch(() => undefined);
    if (!answer || answer.mode === 'ANY' || pair !== this.#pair()) return;
    this.#fixCurrency(true);
    this.#chooseCurrency(fixedCurrency(answer, pair));
  }

  /**
   * Works out both sums of the transfer. Every change of amount or currencies drops the previous sums, and any quote
   * still on its way.
   */
  makeConversion(): Observable<unknown> {
    const { amount, currency, debit_currency, credit_currency } = this.conversion.getRawValue();
    const sum = readDecimal(amount);
    const isSame = sameCurrency(debit_currency, credit_currency);
    const isComplete = sum > 0 && !!currency && !!debit_currency && !!credit_currency;
    const known = isComplete && isSame ? amount : null;
    this.request.patchValue({ payAmount: known, amount: known });
    this.calculatingConversion.set(isComplete && !isSame);
    this.hasNoRate.set(false);
    if (!isComplete || isSame) return EMPTY;
    const request = { debit_currency, credit_currency, currency, amount: sum };
    // Waits a tick, because several fields change at once.
    return timer(0).pipe(
      switchMap(() => this.#selffreeService.getCurrencyRate(request)),
      delay(quoteDelayMs),
      tap((quote) => this.onCoversionSuccess(quote, request, amount!)),
      catchError(() => {
        this.onConversionError();
        return EMPTY;
      }),
    );
  }

  onCoversionSuccess(quote: ConversionAnswer, { currency, debit_currency }: ConversionRequest, typed: string): void {
    const counted = quote.amount ?? null;
    if (Number.isNaN(readSum(counted))) return this.onConversionError();
    const isDebit = sameCurrency(currency, debit_currency);
    this.request.patchValue(isDebit ? { payAmount: typed, amount: counted } : { payAmount: counted, amount: typed });
    this.#rate.set(quote);
    this.calculatingConversion.set(false);
  }

  onConversionError(): void {
    this.#rate.set(undefined);
    this.hasNoRate.set(true);
    this.calculatingConversion.set(false);
  }

  protected askAgain(): void {
    this.conversion.updateValueAndValidity();
  }

  protected rewrite(id: string): Promise<unknown> {
    return this.#selffreeService.createSelffree({ ...this.#body(), id });
  }

  protected async pay(): Promise<void> {
    const fee = await this.#commission.ask();
    if (!fee) return;
    const body = this.#body()!;
    const state: ConfirmPaymentState = {
      ...transferDetails(this.#pair()!, this.request.value, fee.amount, this.data()!),
      create: () => this.#selffreeService.createSelffree(body),
      params: body,
      title: 'Перевод себе',
      docType: 'doc_pay_selffree',
    };
    await this.navigation.forward('payment/confirm', state);
  }

  /** The sum was typed in the currency that stood beside it: in another one it would be other money. */
  #chooseCurrency(code: string | undefined): void {
    const { currency } = this.conversion.value;
    if (!code || currency === code) return;
    const isOther = !!currency && !sameCurrency(currency, code);
    this.conversion.patchValue({ currency: code, ...(isOther && { amount: null }) });
  }

  #fixCurrency(fixed: boolean): void {
    this.#currencyField.fakeDsbl.set(fixed);
    this.#currencyField.onlyMainForm.set(fixed);
  }
}

const text = (value: unknown): string | null => (value ? String(value) : null);

function fixedCurrency({ mode, currency }: SelffreeCurrencyMode, { debit, credit }: Pair): string | undefined {
  if (mode === 'PAYER_ACC') return debit.currencyCode;
  if (mode === 'PAYEE_ACC') return credit.currencyCode;
  // Rubles have two codes, and the bank may name the other one.
  return [debit.currencyCode, credit.currencyCode].find((code) => sameCurrency(code, currency)) ?? currency;
}
