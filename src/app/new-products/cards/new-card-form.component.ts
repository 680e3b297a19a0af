import { Component, computed, inject, input, linkedSignal, resource, type ResourceSnapshot } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import { ScreenLoading, withoutOverlays } from '@app/core/loader/screen-loading';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { sameCurrency } from '@app/core/utils/money';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { MoneyPipe } from '@app/shared/pipes/money.pipe';
import { NewCardService } from '../new-card.service';
import { calcNewCardCommission, calcNewCardTotal, getAccIdEnabled } from './card-fees';
import { newCardFields, prepareConfirmParams, proposedCardName } from './card-order';
import type { CardCost, CardFormData, CardQuote, NewCardProduct } from './card.types';

/** A text of blanks alone counts as empty, and so does the hyphen that is left of a name typed in Cyrillic. */
const filledIn = [Validators.required, Validators.pattern(/[^\s-]/)];

/** The order of a card, up to its confirmation. */
@Component({
  selector: 'app-new-card-form',
  imports: [
    AgreeRulesComponent,
    ButtonBlockComponent,
    LoadAgainComponent,
    LoaderComponent,
    MoneyPipe,
    PaymentFormComponent,
    ProductsSliderComponent,
  ],
  templateUrl: './new-card-form.component.html',
  styleUrl: './new-card-form.component.css',
})
export class NewCardFormComponent {
  readonly #cards = inject(NewCardService);
  readonly #navigation = inject(NavigationService);

  readonly card = input.required<NewCardProduct>();

  protected readonly loading = new ScreenLoading(() => this.#cards.getCardFormData(this.card()), {
    ...withoutOverlays,
    show: (data) => this.#prefill(data),
  });
  protected readonly data = this.loading.data;
  protected readonly fields = computed(() => {
    const data = this.data();
    return data ? newCardFields(this.card(), data) : [];
  });

  /** What the bank doesn't ask for is disabled. */
  readonly form = new FormGroup({
    cardSign: new FormControl<string | null>(null, filledIn),
    giveBranchId: new FormControl<string | null>(null, Validators.required),
    secretWord: new FormControl<string | null>(null, filledIn),
    urgent: new FormControl<boolean | null>(null, Validators.required),
    agreeRules: new FormControl<boolean | null>(null),
  });
  readonly #form = controlSignals(this.form);
  protected readonly accId = new FormControl<string | null>(null);
  readonly #accId = controlSignals(this.accId);

  readonly #urgent = computed(() => this.#form.value().urgent === true);
  protected readonly accIdEnabled = computed(() => {
    const data = this.data();
    return !!data && getAccIdEnabled(data.settings, this.#urgent());
  });
  readonly #account = computed(() =>
    this.accIdEnabled() ? this.data()?.products.find(({ id }) => id === this.#accId.value()) : undefined,
  );

  protected readonly commission = computed((): CardCost => {
    const data = this.data();
    return data ? calcNewCardCommission(data.settings, this.#urgent(), this.card()) : nothing;
  });
  readonly #fees = computed(
    (): CardCost => {
      const data = this.data();
      return data ? calcNewCardTotal(this.commission(), data.settings, this.card()) : nothing;
    },
    { equal: (one, next) => one.amount === next.amount && one.currency === next.currency },
  );

  /** What the account is debited where its currency is another one. The newest question counts. */
  readonly #quote = resource({
    params: () => {
      const [debit, fees] = [this.#account()?.currencyCode, this.#fees()];
      return debit && !sameCurrency(debit, fees.currency) && fees.amount !== 'NaN' ? { debit, fees } : undefined;
    },
    loader: ({ params: { debit, fees } }) => this.#cards.calculateCommission(debit, fees),
  });
  /** Stays in view until the next one has come, or has failed. */
  readonly #shownQuote = linkedSignal<ResourceSnapshot<CardQuote | undefined>, CardQuote | undefined>({
    source: this.#quote.snapshot,
    computation: (quote, before) => {
      if (quote.status === 'error') return undefined;
      return quote.status === 'loading' ? before?.value : quote.value;
    },
  });
  protected readonly conversion = computed(() => this.#shownQuote()?.conversionString);
  /** A quote that failed leaves the total in the currency of the fees. */
  protected readonly total = computed((): CardCost => {
    const { amount, currency } = this.#shownQuote() ?? {};
    return amount && currency ? { amount, currency } : this.#fees();
  });

  protected readonly ready = computed(
    () =>
      this.#form.valid() &&
      !this.#quote.isLoading() &&
      this.#fees().amount !== 'NaN' &&
      // Without any account to choose the order names none, and the bank decides.
      (!this.accIdEnabled() || !!this.#account() || !this.data()?.products.length),
  );

  #prefill({ settings, prefill, branches }: CardFormData): void {
    for (const name of ['cardSign', 'secretWord', 'urgent'] as const) {
      if (!settings[name]) this.form.controls[name].disable();
    }
    // The proposed office is chosen only if it is still in the list.
    const office = branches.find(({ id }) => id === prefill.giveBranchId);
    // The field shows the bank's proposal through its mask, and what is shown is sent.
    const cardSign = settings.cardSignReadOnly ? prefill.cardSign : proposedCardName(prefill.cardSign ?? '');
    this.form.patchValue({ cardSign, giveBranchId: office?.id });
  }

  protected async submit(data: CardFormData): Promise<void> {
    if (!this.ready()) return;
    const request = { accId: this.#account()?.id, progCardId: this.card().id, ...this.form.value };
    const costs = { commission: this.commission(), total: this.total() };
    const create = () => this.#cards.createNewCard(request);
    // Not "payment/confirm": those pages may be closed to who orders his first product.
    await this.#navigation.forward('confirm', prepareConfirmParams(this.card(), request, costs, data, create));
  }
}

const nothing: CardCost = { amount: '0.00', currency: '810' };
