import { Component, type OnInit, computed, inject, input, resource, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import type { DocumentOrder } from '@app/documents/shared/document-flow.types';
import { SuccessfulPaymentComponent } from '@app/documents/shared/success/successful-payment.component';
import { printForm } from '@app/documents/shared/print-form';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { IconListItemComponent } from '@app/shared/components/icon-list-item/icon-list-item.component';
import { InfoListComponent } from '@app/shared/components/info-list/info-list.component';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { NounCasePipe } from '@app/shared/pipes/noun-case.pipe';
import { endTyping } from '../controls/end-typing';
import { FormSliderComponent } from '../controls/form-slider.component';
import { NewDepositService } from '../new-deposit.service';
import type { DepositOffer } from './deposit.types';
import { capitalisation, type DepositFormSettings, prepareNewDepositConditions, saveNewDeposit } from './form-settings';
import { calcDeposit } from './income';
import { NewDepositComponent } from './new-deposit.component';
import { amountMask, largestAmount, longestTerm, termMask } from './slider-texts';

/** Opens a deposit: first its amount, term and accounts, then its conditions and the signature. */
@Component({
  selector: 'app-new-deposit-form',
  imports: [
    AgreeRulesComponent,
    ButtonBlockComponent,
    FormSliderComponent,
    IconListItemComponent,
    InfoListComponent,
    LoadAgainComponent,
    LoaderComponent,
    NewDepositComponent,
    NounCasePipe,
    ProductsSliderComponent,
    ReactiveFormsModule,
    SuccessfulPaymentComponent,
  ],
  templateUrl: './new-deposit-form.component.html',
  styleUrl: './new-deposit-form.component.css',
})
export class NewDepositFormComponent implements OnInit {
  readonly #alerts = inject(AlertsService);
  readonly #deposits = inject(NewDepositService);
  readonly #flow = new DocumentFlow();
  readonly #here = untilLeft();
  readonly #print = printForm({ loader: false });

  readonly deposit = input.required<DepositOffer>();

  protected readonly answer = resource({
    params: this.deposit,
    loader: ({ params: deposit }) => this.#deposits.getNewDepositFormSettings(deposit),
  });
  protected readonly settings = computed(() => (this.answer.hasValue() ? this.answer.value() : undefined));
  /** What the customer signs, once the request has been made. */
  protected readonly conditions = signal<InfoListItem[] | undefined>(undefined);
  protected readonly documentID = signal('');
  protected readonly success = signal(false);

  readonly newDepositForm = new FormGroup({
    settings: new FormGroup({
      amount: new FormControl(0, { nonNullable: true }),
      progValidDay: new FormControl(0, { nonNullable: true }),
      acc: new FormControl<string | null>(null),
      percentAcc: new FormControl<string | null>(null),
      endAcc: new FormControl<string | null>(null),
    }),
    open: new FormGroup({ agreeRules: new FormControl(false) }),
  });
  protected readonly form = controlSignals(this.newDepositForm);

  /** With the income for what is chosen. */
  protected readonly offer = computed((): DepositOffer => {
    this.form.value();
    const { amount, progValidDay, percentAcc } = this.newDepositForm.controls.settings.getRawValue();
    const { days } = this.settings() ?? {};
    const day = (days?.length === 1 ? days[0] : undefined) ?? progValidDay;
    const deposit = this.deposit();
    const terms = { amount, day, demandOnly: deposit.isDemand };
    // There is no interest on interest that is paid out.
    const percentOnDeposit = deposit.percentOnDeposit && percentAcc === capitalisation.id;
    return { ...deposit, ...calcDeposit({ ...deposit, percentOnDeposit }, terms), amount, day };
  });

  protected readonly amountMask = amountMask;
  protected readonly termMask = termMask;
  protected readonly largestAmount = computed(() =>
    largestAmount(this.settings()?.amounts ?? [], this.deposit().currCode),
  );
  protected readonly longestTerm = computed(() => longestTerm(this.settings()?.days ?? []));

  #order?: DocumentOrder;

  ngOnInit(): void {
    const { amount, day } = this.deposit();
    this.newDepositForm.controls.settings.patchValue({ amount, progValidDay: day });
  }

  /** "Продолжить": makes the request. */
  protected async continue(settings: DepositFormSettings): Promise<void> {
    endTyping();
    const choice = this.newDepositForm.controls.settings.getRawValue();
    const request = saveNewDeposit(this.deposit(), settings, choice);
    const order: DocumentOrder = {
      request,
      pays: { title: 'Открытие вклада', sum: choice.amount, currency: this.deposit().currCode },
      create: async () => {
        const document = await this.#deposits.createNewDeposit(request);
        this.documentID.set(document.id);
        return document;
      },
      tell: ({ error }) => this.#alerts.showFailure(error, okCyrillicSmall),
    };
    const made = await this.#here(this.#flow.create(order));
    if (!made) return;
    this.#order = order;
    this.documentID.set(made.id);
    this.conditions.set(prepareNewDepositConditions(this.offer(), settings, choice));
  }

  /** "Открыть вклад": signs it. */
  protected async submit(): Promise<void> {
    if (this.#order && (await this.#here(this.#flow.run(this.#order)))) this.success.set(true);
  }

  protected getPDF(): void {
    void this.#print(this.documentID(), 'deposit.pdf');
  }
}
