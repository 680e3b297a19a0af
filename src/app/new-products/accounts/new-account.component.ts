import { Component, computed, inject, input, output, signal } from '@angular/core';
import { FormControl, FormGroup, FormsModule, Validators } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import { SuccessfulPaymentComponent } from '@app/documents/shared/success/successful-payment.component';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { NothingHereComponent } from '@app/shared/components/nothing-here/nothing-here.component';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { SliderComponent } from '@app/shared/components/slider/slider.component';
import { SafeHtmlDirective } from '@app/shared/pipes/safe-html.directive';
import { FormInlineSelectComponent } from '../controls/form-inline-select.component';
import { type AccountType, NewAccountService } from '../new-account.service';
import { currenciesOf, firstCurrency, offersIn } from '../shared/currency-of';

/** Opens an account: its currency, its type, the bank's rules. */
@Component({
  selector: 'app-new-account',
  imports: [
    AgreeRulesComponent,
    ButtonBlockComponent,
    FormInlineSelectComponent,
    FormsModule,
    LoadAgainComponent,
    NothingHereComponent,
    SafeHtmlDirective,
    SliderComponent,
    SuccessfulPaymentComponent,
  ],
  templateUrl: './new-account.component.html',
  styleUrl: './new-account.component.css',
})
export class NewAccountComponent {
  readonly #accounts = inject(NewAccountService);
  readonly #alerts = inject(AlertsService);
  readonly #flow = new DocumentFlow();
  readonly #here = untilLeft();
  readonly #navigation = inject(NavigationService);

  /** The numeric code of the currency that the customer lacks. */
  readonly defaultCurrency = input<string>();
  readonly hideBackBtn = output<void>();

  protected readonly loading = new ScreenLoading(() => this.#accounts.getNewAccountData(), {
    button: okCyrillicSmall,
    show: ({ accountTypes }) => this.currentCurr.set(firstCurrency(accountTypes, this.defaultCurrency())),
  });
  readonly #types = computed(() => this.loading.data()?.accountTypes ?? []);
  protected readonly currencies = computed(() => currenciesOf(this.#types()));
  protected readonly currentCurr = signal('');
  protected readonly suitable = computed(() => offersIn(this.currentCurr(), this.#types()));
  protected readonly current = signal<AccountType | undefined>(undefined);
  protected readonly paymentCompleted = signal('');

  readonly newAccountForm = new FormGroup({
    progContrId: new FormControl<number | null>(null, Validators.required),
    agreeRules: new FormControl<boolean | null>(null),
  });
  protected readonly form = controlSignals(this.newAccountForm);

  protected setSlide(type: AccountType): void {
    this.newAccountForm.controls.progContrId.setValue(type.id);
    this.current.set(type);
  }

  protected async onSubmit(): Promise<void> {
    if (this.newAccountForm.invalid) return;
    const request = this.newAccountForm.value;
    const order = this.#flow.run({
      request,
      pays: { title: 'Открытие счета' },
      create: () => this.#accounts.createNewAccount(request),
      tell: ({ error }) => this.#alerts.showFailure(error, okCyrillicSmall),
    });
    const document = await this.#here(order);
    if (!document) return;
    this.paymentCompleted.set(document.id);
    this.hideBackBtn.emit();
  }

  /** Back to where the customer lacked the account. */
  protected onSuccessCancel(): void {
    void this.#navigation.leave();
  }
}
