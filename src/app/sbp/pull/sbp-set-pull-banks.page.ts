import { Component, computed, inject, signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { getDocSetting } from '@app/core/utils/values';
import { paymentFormField } from '@app/documents/payment-form.types';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { ModalSuccessfulPaymentComponent } from '@app/documents/shared/success/modal-successful-payment.component';
import { ProductsService } from '@app/accounts/products.service';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { ModalsService } from '@app/core/alerts/modals.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { SbpService } from '../sbp.service';
import type { SbpPullBank } from '../sbp.types';
import { SbpFormComponent } from '../shared/sbp-form.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/sbp-set-pull-banks': SetPullBanksState | undefined;
  }
}

const docType = 'doc_sbp_set_pull_banks';

/** With either of them one bank is to be allowed, else the customer chooses among all. */
type SetPullBanksState =
  | { readonly transferBank: Omit<SbpPullBank, 'id'>; readonly transferBankMemberId?: never }
  | { readonly transferBankMemberId: string; readonly transferBank?: never };

type Choice = Pick<SbpPullBank, 'memberId' | 'enabled'>;

/** The banks that may take money by the customer's requests without his confirmation here. */
@Component({
  selector: 'page-sbp-set-pull-banks',
  imports: [PageComponent, PaymentFormComponent, ProductsSliderComponent, SbpFormComponent, SbpLogoComponent],
  template: `
    <app-page
      backBtn
      [title]="title"
      [showLessBg]="loading.mayShow(products().length > 0)"
      [customBackBtnFunction]="goBack"
    >
      <app-sbp-form
        buttonText="Подтвердить"
        button2Type="white"
        [placeholder]="['slider']"
        [loading]="loading"
        [formGroup]="form"
        [docSettings]="settings()"
        [tariffUrl]="tariffUrl()"
        [buttonDisabled]="isSubmitDisabled()"
        [button2Text]="transferBank() ? 'Пока нет' : ''"
        (buttonClicked)="submit()"
        (button2Clicked)="goBack()"
      >
        @if (products().length) {
          <app-products-slider
            shortType
            fullProductNumberInfo
            [cards]="products()"
            [initialId]="initialValues().accId"
            [control]="form.controls.accId"
          />
          <p class="caption">Выберите счет для списания средств</p>
        } @else {
          <p role="status">Нет доступных счетов</p>
        }
        <app-sbp-logo />
        @if (transferBank(); as bank) {
          <p>
            Денежные средства будут списываться по вашим запросам из <b>{{ bank.memberNameRus }}</b> без подтверждения.
          </p>
        } @else {
          @if (infoText(); as text) {
            <p>{{ text }}</p>
          }
          <app-payment-form [sbp]="true" [formGroup]="form" [formFieldsList]="fields" />
        }
      </app-sbp-form>
    </app-page>
  `,
  styleUrl: './pull-form.css',
})
export class SbpSetPullBanksPage extends BasePage {
  readonly #flow = new DocumentFlow();
  readonly #modals = inject(ModalsService);
  readonly #navigation = inject(NavigationService);
  readonly #productsService = inject(ProductsService);
  readonly #sbp = inject(SbpService);
  readonly #state = this.#navigation.state<'other/sbp-set-pull-banks'>();

  protected readonly title =
    this.#state?.transferBank || this.#state?.transferBankMemberId
      ? 'Переводить без подтверждения?'
      : 'Запросы на перевод из других банков';
  protected readonly loading = new ScreenLoading(
    async () => {
      const [settings, choice, { products }] = await Promise.all([
        this.#sbp.getPullSettings(docType),
        this.#sbp.getSetPullBanksInfo(),
        this.#sbp.getPullProductsWithSettings(docType),
      ]);
      const accounts = this.#productsService.prepareProducts(products);
      return { settings, choice, cards: this.#productsService.generateShortProductCards(accounts) };
    },
    {
      // The customer has just paid or refused a request for money: an alert would seem to speak of that.
      alert: !this.#state?.transferBank,
      show: ({ choice }) => this.#build(choice),
    },
  );
  protected readonly transferBank = signal(this.#state?.transferBank);
  protected readonly settings = computed(() => this.loading.data()?.settings ?? []);
  protected readonly products = computed(() => this.loading.data()?.cards ?? []);
  protected readonly initialValues = signal({ accId: '', enabledBankIds: [] as readonly string[] });
  protected readonly infoText = computed(() => getDocSetting(this.settings(), 'SELECT_BANKS/TEXT'));
  protected readonly tariffUrl = computed(() => getDocSetting(this.settings(), 'SELECT_BANKS/TARIFF_URL'));
  #banks: readonly SbpPullBank[] = [];

  protected readonly form = new FormGroup({
    accId: new FormControl('', { nonNullable: true, validators: Validators.required }),
    enabledBankIds: new FormControl<readonly string[]>([], { nonNullable: true }),
    agreeRules: new FormControl(false),
  });
  readonly #form = controlSignals(this.form);
  readonly #choice = paymentFormField({
    title: 'Выбрать банк(и)',
    controlName: 'enabledBankIds',
    type: 'multipick',
    icon: 'account',
    optionsSorting: { fields: ['caption'], orders: ['asc'] },
  });
  protected readonly fields = [this.#choice];

  protected readonly isSubmitDisabled = computed(() => {
    const { accId } = this.#form.value();
    const isChanged = accId !== this.initialValues().accId || this.#changes().length > 0;
    return !this.#form.valid() || !(this.transferBank() || isChanged);
  });
  /** The banks whose choice has changed: first those that were allowed before, then those that are allowed now. */
  readonly #changes = computed((): Choice[] => {
    const before = this.initialValues().enabledBankIds;
    const now = this.#form.value().enabledBankIds ?? [];
    return [...new Set([...before, ...now])]
      .filter((id) => before.includes(id) !== now.includes(id))
      .map((id) => ({ memberId: this.#banks.find((bank) => bank.id === id)!.memberId, enabled: now.includes(id) }));
  });

  /** The next sign-in must not lead here again. */
  readonly goBack = (): void => {
    if (this.transferBank()) return this.goHome();
    this.#sbp.transferPullBankMemberId$.next('');
    void this.#navigation.leave();
  };

  protected goHome(): void {
    this.#sbp.transferPullBankMemberId$.next('');
    void this.#navigation.root('home', undefined, { animated: true, animationDirection: 'back' });
  }

  protected async submit(): Promise<void> {
    const request = this.getSubmitData();
    const ordered = await this.#flow.run({
      request,
      create: () => this.#sbp.setPullBanks(request),
      confirm: { preHeaderMessage: this.#words() },
    });
    if (!ordered) return;
    await this.#modals.showModal(ModalSuccessfulPaymentComponent, { text: 'Список обновлен' });
    this.goHome();
  }

  /** The prompt for the transfer's code was there just before, and looks the same. */
  #words(): string | undefined {
    const bank = this.transferBank();
    return bank && `Переводы без подтверждения\n${bank.memberNameRus}`;
  }

  protected getSubmitData(): Parameters<SbpService['setPullBanks']>[0] {
    const { accId, agreeRules } = this.form.getRawValue();
    const bank = this.transferBank();
    const banks = bank ? [{ memberId: bank.memberId, enabled: bank.enabled }] : this.#changes();
    return { accId, banks, ...(agreeRules && { agreeRules }) };
  }

  #build({ accId, banks }: { accId: string; banks: readonly SbpPullBank[] }): void {
    const named = banks.find(({ memberId }) => memberId === this.#state?.transferBankMemberId);
    if (named) this.transferBank.set({ ...named, enabled: true });
    this.#banks = banks;
    const enabledBankIds = banks.filter(({ enabled }) => enabled).map(({ id }) => id);
    this.#choice.options.set(banks.map(({ id, memberNameRus }) => ({ value: id, caption: memberNameRus })));
    this.initialValues.set({ accId, enabledBankIds });
    this.form.patchValue({ accId, enabledBankIds });
  }
}
