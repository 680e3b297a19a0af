import { Component, computed, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { filter } from 'rxjs';
import { controlSignals } from '@app/core/forms/control-signals';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { readTotal } from '@app/core/utils/money';
import { getArray, getDocSetting } from '@app/core/utils/values';
import { paymentFormField } from '@app/documents/payment-form.types';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import { outcomeSeen, tellsSent } from '@app/documents/shared/tells-outcome';
import { UnansweredOrders } from '@app/documents/shared/unanswered-orders';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { ProductsService } from '@app/accounts/products.service';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { SbpService } from '../sbp.service';
import type { SbpDocument } from '../sbp.types';
import { SbpFormComponent } from '../shared/sbp-form.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/sbp-transfer-pull': { readonly doc: SbpDocument };
  }
}

const docType = 'doc_sbp_transfer_pull';

/** Another bank asks for the customer's money, in his name. */
@Component({
  selector: 'page-sbp-transfer-pull',
  imports: [
    AmountComponent,
    PageComponent,
    PaymentFormComponent,
    ProductsSliderComponent,
    SbpFormComponent,
    SbpLogoComponent,
  ],
  template: `
    <app-page
      backBtn
      noScroll
      data-mark="arrow-answers"
      title="Запрос средств на свой счет"
      [customBackBtnFunction]="doc ? back : undefined"
    >
      @if (doc) {
        <app-sbp-form
          buttonText="Перевести"
          button2Text="Отменить"
          button2Type="white"
          [loading]="loading"
          [formGroup]="form"
          [docSettings]="settings()"
          [tariffUrl]="tariffUrl()"
          [buttonDisabled]="!valid() || !!obstacle()"
          (buttonClicked)="submit()"
          (button2Clicked)="cancel()"
        >
          @if (products().length) {
            <app-products-slider
              shortType
              fullProductNumberInfo
              [cards]="products()"
              [initialId]="proposed"
              [control]="form.controls.accId"
              [disabled]="isNew || isUnanswered()"
            />
          }
          @if (obstacle(); as obstacle) {
            <p role="status">{{ obstacle }}</p>
          }
          <app-sbp-logo />
          <app-payment-form [sbp]="true" [formGroup]="form" [formFieldsList]="fields" />
          <div bottomContent class="total">
            <p>Итого с учетом комиссии</p>
            <app-amount currency="810" [value]="total" />
          </div>
        </app-sbp-form>
      }
    </app-page>
  `,
  styleUrl: './pull-form.css',
})
export class SbpTransferPullPage extends BasePage {
  readonly #alerts = inject(AlertsService);
  readonly #flow = new DocumentFlow();
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #refusal = new DocumentFlow();
  readonly #navigation = inject(NavigationService);
  readonly #productsService = inject(ProductsService);
  readonly #sbp = inject(SbpService);
  readonly #seen = outcomeSeen();
  readonly #settings = inject(ServerSettingsService);
  readonly #tellSent = tellsSent();
  readonly #unanswered = inject(UnansweredOrders);

  protected readonly doc = this.#navigation.state<'payment/sbp-transfer-pull'>()?.doc;
  readonly #id = this.doc?.id ?? '';
  /** A new request is paid from the account that it names, whatever other accounts the customer has. */
  protected readonly isNew = this.doc?.status?.toLowerCase() === 'new';
  protected readonly proposed = this.doc?.accId ?? '';
  protected readonly total = readTotal(this.doc?.['amountAll'], this.doc?.['amount'], this.doc?.['commissionAmount']);

  /** The bank may have the code: the account of the request is no longer changed. */
  protected readonly isUnanswered = this.#flow.mayBeDone;
  protected readonly loading = new ScreenLoading(
    async () => {
      const { products, settings } = await this.#sbp.getPullProductsWithSettings(docType);
      const offered = this.#productsService.generateShortProductCards(this.#productsService.prepareProducts(products));
      const isChosen = !this.isNew && offered.length;
      const named = isChosen ? undefined : await this.#productsService.getNamedCard(this.proposed, offered);
      await this.#flow.recall({ id: this.#id, docType });
      return { cards: isChosen ? offered : getArray(named), settings };
    },
    { atOnce: !!this.doc },
  );
  protected readonly settings = computed(() => this.loading.data()?.settings ?? []);
  protected readonly products = computed(() => this.loading.data()?.cards ?? []);
  /** Why the request can't be paid: nobody pays a sum, or from an account, that he doesn't see. */
  protected readonly obstacle = computed(() => {
    if (!this.products().length) return 'Счет списания не найден. Обратитесь в банк или отмените запрос.';
    return Number.isNaN(this.total) ? 'Банк не сообщил сумму списания. Обратитесь в банк или отмените запрос.' : '';
  });
  protected readonly tariffUrl = computed(() => getDocSetting(this.settings(), 'TARIFF_URL'));

  protected readonly form = new FormGroup({
    accId: new FormControl({ value: this.proposed, disabled: this.isNew }, Validators.required),
    sbpReceiverBankName: new FormControl(this.doc?.sbpReceiverBankName),
    amount: new FormControl(this.doc?.['amount']),
    commissionAmount: new FormControl(this.doc?.['commissionAmount']),
    agreeRules: new FormControl(false),
  });
  protected readonly valid = controlSignals(this.form).valid;
  protected readonly fields = [
    { title: 'Банк получателя', controlName: 'sbpReceiverBankName', type: 'input' as const },
    { title: 'Сумма перевода, ₽', controlName: 'amount', type: 'amount' as const },
    { title: 'Сумма комиссии, ₽', controlName: 'commissionAmount', type: 'amount' as const },
  ].map((field) => paymentFormField({ ...field, fakeDsbl: true, onlyMainForm: true }));

  constructor() {
    super();
    const inView = this.#navigation.watchView();
    // Another tap on the link asks for what stands here already.
    this.#sbp.transferPullDocId$
      .pipe(
        filter((id) => !!id && id === this.#id && inView()),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.#sbp.transferPullDocId$.next(''));
  }

  /**
   * A step back refuses the request, unless he has answered it, or may have. If that fails, as for one answered on another
   * phone, the customer goes home.
   */
  readonly back = async (): Promise<unknown> => {
    const isAnswered = this.#flow.isOrdered() || this.#refusal.isOrdered() || (await this.#here(this.#wasPaid()));
    return isAnswered ? this.#navigation.leave() : this.cancel(true);
  };

  protected async submit(): Promise<void> {
    const { accId, agreeRules } = this.form.value;
    const id = this.#id;
    const request = { id, accId: accId!, ...(agreeRules && { agreeRules }) };
    const confirmed = await this.#flow.run({
      request: this.isNew ? id : request,
      edits: true,
      pays: { title: 'Перевод на свой счет в другом банке', sum: this.total, currency: '810' },
      existing: { id, docType },
      create: async () => {
        if (!this.isNew) await this.#sbp.confirmTransferPull(request);
        return { id, docType };
      },
    });
    if (!confirmed) return;
    this.#productsService.resetProductsCacheTimer();
    if (await this.#askForNextTime()) {
      void this.#seen(id);
      return;
    }
    await this.#tellSent(id, 'home');
  }

  protected async cancel(leaves = false): Promise<void> {
    const id = this.#id;
    const refused = await this.#refusal.run({
      request: id,
      create: async () => {
        await this.#sbp.cancelTransferPullDoc(id);
        return { id, docType, confirmed: true };
      },
      tell: async ({ text }) => {
        await this.#alerts.showErrorAlert(text);
        if (leaves && (await this.#alerts.closed())) void this.#navigation.root('home');
      },
    });
    if (refused && !(await this.#askForNextTime())) await this.#navigation.root('home');
  }

  /** Whether he may have paid it on an earlier page. When the phone can't tell, nobody knows. */
  #wasPaid(): Promise<boolean> {
    const release = this.#navigation.stay();
    const asked = this.#unanswered.isSpent(this.#id).catch(() => true);
    return this.#loader.during(asked).finally(release);
  }

  /** Whether the other bank may take money without asking. Where this is switched off, he couldn't take it back. */
  async #askForNextTime(): Promise<boolean> {
    if (this.#settings.wasEnabledSetting('SERVICES/FL', 'SBP/SET_PULL_BANKS') === false) return false;
    const { sbpReceiverBankId: memberId = '', sbpReceiverBankName: memberNameRus = '' } = this.doc!;
    const transferBank = { memberId, memberNameRus, enabled: true };
    return this.#navigation.forward('other/sbp-set-pull-banks', { transferBank }).catch(() => false);
  }
}
