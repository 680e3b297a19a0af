import { Component, computed, effect, inject, input, type OnInit, resource, signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { readDecimal } from '@app/core/utils/money';
import { withTexts } from '@app/core/utils/values';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import { type PaymentFormField, paymentFormField } from '@app/documents/payment-form.types';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import { Commission } from '@app/documents/shared/commission';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { PlaceholderLoadingComponent } from '@app/shared/components/placeholder-loading/placeholder-loading.component';
import { MoneyPipe } from '@app/shared/pipes/money.pipe';
import { ProductsService } from '@app/accounts/products.service';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { confirmState, costRateLine } from './additional-card-order';
import { AdditionalCardService } from './additional-card.service';
import type { AdditionalCardData, AdditionalCardOwner, AdditionalCardPrefill } from './additional-card.types';
import { textControl, thirdPersonFields, thirdPersonForm } from './third-person';

const nameDebounceMs = 750;

/** The order of an additional card, up to its confirmation. */
@Component({
  selector: 'app-product-additional-card-component',
  imports: [
    AgreeRulesComponent,
    MoneyPipe,
    ButtonBlockComponent,
    PaymentFormComponent,
    PlaceholderLoadingComponent,
    ProductsSliderComponent,
  ],
  templateUrl: './product-additional-card-form.component.html',
  styleUrl: './product-additional-card-form.component.css',
})
export class ProductAdditionalCardFormComponent implements OnInit {
  readonly #additionalCardService = inject(AdditionalCardService);
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);

  /** The card to which the new one is added. */
  readonly productId = input.required<string>();
  readonly type = input.required<AdditionalCardOwner>();

  readonly form = new FormGroup({
    progCardId: textControl(),
    nameOnCard: textControl(),
    branchSelect: textControl(),
    secretWord: textControl(Validators.required),
    accId: textControl(),
    agreeRules: new FormControl(false),
  });
  readonly person = thirdPersonForm();
  readonly #form = controlSignals(this.form);
  readonly #person = controlSignals(this.person);

  /** Empty lists when the bank did not answer. */
  protected readonly data = signal<AdditionalCardData | undefined>(undefined);
  protected readonly accounts = computed(() =>
    this.#products.generateShortProductCards(this.#products.prepareProducts(this.data()?.accIdProducts)),
  );
  protected readonly fields = computed(() => mainFields(this.data() ?? nothing));
  protected readonly personFields = computed(() => thirdPersonFields(this.data()?.docTypes ?? []));

  readonly #accId = computed(() => this.#form.value().accId);
  readonly #progCardId = computed(() => this.#form.value().progCardId);
  protected readonly account = computed(() => this.accounts().find(({ id }) => id === this.#accId()));
  readonly #programme = computed(() => this.data()?.programmes.find(({ id }) => id === this.#progCardId()));

  /** What the bank needs to tell the price: the kind of card and the account that pays. */
  readonly #costQuestion = computed(() => {
    const [progCardId, accId] = [this.#progCardId(), this.#accId()];
    return progCardId && accId ? { maincardAccId: this.productId(), progCardId, accId } : undefined;
  });
  readonly #commission = new Commission({
    request: this.#costQuestion,
    load: async (question) => {
      const cost = await this.#additionalCardService.getAdditionalPrefill(question);
      // What can't be read must not pass for a card that costs nothing.
      if (Number.isNaN(readDecimal(cost?.payAmount))) throw cost;
      return { amount: cost.payAmount, cost: withTexts(cost) };
    },
    debounceMs: 0,
    quiet: true,
  });
  protected readonly cost = computed(() => this.#commission.fee()?.cost);
  protected readonly isUnknownCost = computed(
    () => !!this.#costQuestion() && !this.#commission.asking() && !this.cost(),
  );
  protected readonly rate = computed(() => {
    const cost = this.cost();
    return cost && costRateLine(cost, this.account()?.currencyCode, this.#programme()?.currCode);
  });

  readonly #surname = computed(() => this.#person.value().thirdPersonFirstname);
  readonly #givenName = computed(() => this.#person.value().thirdPersonSecondname);
  readonly #nameQuestion = computed(() => {
    const [thirdPersonFirstname, thirdPersonSecondname] = [this.#surname() ?? '', this.#givenName() ?? ''];
    return thirdPersonFirstname || thirdPersonSecondname
      ? { maincardAccId: this.productId(), forThirdPerson: true, thirdPersonSecondname, thirdPersonFirstname }
      : undefined;
  });
  readonly #cardName = resource({
    params: this.#nameQuestion,
    loader: async ({ params, abortSignal }) => {
      await new Promise((resolve) => setTimeout(resolve, nameDebounceMs));
      abortSignal.throwIfAborted();
      return this.#additionalCardService.getAdditionalPrefill(params);
    },
  });

  protected readonly ready = computed(
    () =>
      this.#form.valid() &&
      !!this.#costQuestion() &&
      (this.type() === 'current' || (this.#person.valid() && !this.#cardName.isLoading())),
  );

  constructor() {
    effect(() => {
      const name = this.#cardName.hasValue() && this.#cardName.value().thirdPersonCardSign;
      if (name) this.form.controls.nameOnCard.setValue(name);
    });
  }

  ngOnInit(): void {
    void this.#load();
  }

  async submit(): Promise<void> {
    if (!this.ready()) return;
    try {
      const answers = Promise.all([
        this.#commission.fee() ?? this.#commission.ask(),
        this.type() === 'another' ? this.#loader.during(this.#printedName()) : undefined,
      ]);
      const [, name] = await this.#here(answers);
      const cost = this.cost();
      // The customer has been told why, or the slider has moved on meanwhile.
      if (!cost) return;
      if (this.type() === 'another' && !name?.thirdPersonCardSign) throw name;
      await this.#navigation.forward('payment/confirm', this.#order(cost, name?.thirdPersonCardSign));
    } catch (error) {
      await this.#alerts.showFailure(error);
    }
  }

  /** The answer that is known already, or else a new request for it. */
  async #printedName(): Promise<AdditionalCardPrefill | undefined> {
    if (this.#cardName.hasValue()) return this.#cardName.value();
    return this.#additionalCardService.getAdditionalPrefill(this.#nameQuestion()!);
  }

  #order(commission: AdditionalCardPrefill, thirdPersonName: string | undefined): ConfirmPaymentState {
    const { nameOnCard, ...form } = this.form.value;
    const person = this.type() === 'another' ? this.person.value : undefined;
    const order = {
      mainCardId: this.productId(),
      form,
      person,
      nameOnCard: person ? thirdPersonName : (nameOnCard ?? undefined),
      commission,
      programme: this.#programme(),
      account: this.account(),
      branch: this.data()?.branches.find(({ id }) => id === form.branchSelect),
      docType: this.data()?.docTypes.find(({ code }) => code === person?.thirdPersonDocCode),
    };
    return confirmState(order, (body) => this.#additionalCardService.openAdditionalCard(body));
  }

  async #load(): Promise<void> {
    const asked = this.#additionalCardService.getAdditionalCardData(this.productId(), this.type());
    let failure: unknown;
    const data = await this.#here(this.#loader.during(asked)).catch((error: unknown) => {
      failure = error;
      return nothing;
    });
    this.form.patchValue({
      progCardId: data.programmes[0]?.id,
      nameOnCard: data.prefill.cardSign,
      // The proposed office may have gone.
      branchSelect: data.branches.find(({ id }) => id === data.prefill.giveBranchId)?.id,
    });
    this.data.set(data);
    if (failure) {
      await this.#alerts.showFailure(failure);
      if (await this.#alerts.closed()) await this.#navigation.back();
    } else if (!this.accounts().length) {
      await this.#alerts.noPaymentAccs();
    }
  }
}

const nothing: AdditionalCardData = {
  docSettings: [],
  branches: [],
  accIdProducts: {},
  programmes: [],
  prefill: {},
  docTypes: [],
};

function mainFields({ programmes, branches }: AdditionalCardData): PaymentFormField[] {
  const programme = paymentFormField({
    controlName: 'progCardId',
    type: 'select',
    title: 'Карточный продукт',
    options: programmes.map(({ id, caption }) => ({ value: id, caption })),
  });
  return [
    // With only one kind of card there is nothing to choose.
    ...(programmes.length === 1 ? [] : [programme]),
    paymentFormField({ controlName: 'nameOnCard', type: 'input', title: 'Имя на карте', fakeDsbl: true }),
    paymentFormField({
      controlName: 'branchSelect',
      type: 'select',
      title: 'Офис получения карты',
      options: branches.map(({ id, fullName }) => ({ value: id, caption: fullName })),
    }),
    paymentFormField({ controlName: 'secretWord', type: 'input', title: 'Кодовое слово', maxLength: 30 }),
  ];
}
