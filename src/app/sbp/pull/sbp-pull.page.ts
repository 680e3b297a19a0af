import { Component, computed, inject, signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { masks } from '@app/core/utils/masks';
import { amountNotNull } from '@app/core/utils/validators';
import { getBooleanDocSetting, getDocSetting } from '@app/core/utils/values';
import { sumLimit } from '@app/documents/document-settings.service';
import { paymentFormField, type PaymentFormField, type PaymentFormOption } from '@app/documents/payment-form.types';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { opensOutcome } from '@app/documents/shared/tells-outcome';
import { ProductsService } from '@app/accounts/products.service';
import type { ShortProductCard } from '@app/accounts/products.types';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { SbpService } from '../sbp.service';
import type { SbpCreatedDocument, SbpDetailsState, SbpMember, SbpPullRequest } from '../sbp.types';
import { SbpFormComponent } from '../shared/sbp-form.component';
import { longestPurpose } from '../shared/sbp-utils.service';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/sbp-pull': undefined;
  }
}

const docType = 'doc_sbp_request_pull';

interface Setup {
  readonly settings: DocSetting[];
  readonly members: SbpMember[];
  readonly products: ShortProductCard[];
  /** Why they could not be asked for. It is told with the form: the customer may have left before. */
  readonly failure?: unknown;
}

/** The customer asks another bank for his own money. */
@Component({
  selector: 'page-sbp-pull',
  imports: [PageComponent, PaymentFormComponent, ProductsSliderComponent, SbpFormComponent, SbpLogoComponent],
  template: `
    <app-page backBtn title="Пополнить из другого банка" [showLessBg]="loading.mayShow(products().length > 0)">
      <app-sbp-form
        buttonText="Продолжить"
        [loading]="loading"
        [formGroup]="form"
        [docSettings]="settings()"
        [buttonDisabled]="!valid()"
        (buttonClicked)="submit()"
      >
        @if (products().length) {
          <app-products-slider
            shortType
            fullProductNumberInfo
            label="Счет зачисления"
            [cards]="products()"
            [control]="form.controls.accId"
          />
        }
        <app-sbp-logo [noMarginTop]="!products().length" />
        <app-payment-form [sbp]="true" [formGroup]="form" [formFieldsList]="fields()" />
      </app-sbp-form>
    </app-page>
  `,
  styles: `
    app-products-slider {
      padding-top: 16px;
    }
  `,
})
export class SbpPullPage extends BasePage {
  readonly #alerts = inject(AlertsService);
  readonly #flow = new DocumentFlow();
  readonly #navigation = inject(NavigationService);
  readonly #openOutcome = opensOutcome();
  readonly #productsService = inject(ProductsService);
  readonly #sbp = inject(SbpService);

  protected readonly loading = new ScreenLoading(
    async () => {
      const [settings, members] = await Promise.all([
        this.#sbp.getPullSettings(docType),
        this.#sbp.getMembers({ scenarios: 'Me2MePull', roleSender: 'true' }),
      ]);
      const isChosen = getBooleanDocSetting(settings, 'ACC_ID_ENABLED');
      return { settings, members, ...(isChosen ? await this.#accounts() : { products: [] }) };
    },
    { show: (setup) => this.#build(setup) },
  );
  protected readonly settings = computed(() => this.loading.data()?.settings ?? []);
  protected readonly products = computed(() => this.loading.data()?.products ?? []);
  protected readonly fields = signal<readonly PaymentFormField[]>([]);
  /** The bank decides whether there are a comment and an account to choose. */
  protected readonly form = new FormGroup({
    sbpReceiverBankId: new FormControl<string | null>(null, Validators.required),
    amount: new FormControl<string | null>(null, Validators.required),
    sbpComment: new FormControl({ value: '', disabled: true }, Validators.maxLength(longestPurpose)),
    accId: new FormControl<string | null>({ value: null, disabled: true }, Validators.required),
    agreeRules: new FormControl(false),
  });
  protected readonly valid = controlSignals(this.form).valid;

  protected async submit(): Promise<void> {
    const request = this.getSubmitData();
    const document = await this.#flow.run({
      request,
      pays: { title: 'Пополнение из другого банка', sum: request.amount, currency: '810' },
      create: () => this.#sbp.setDocPull(request),
      // The result page shows the document's real status.
      refused: (refused) => this.#openDetails(refused),
    });
    if (document) await this.#openOutcome(this.#openDetails(document), document.id, 'payments');
  }

  protected getSubmitData(): SbpPullRequest {
    const { agreeRules, ...values } = this.form.value;
    return { ...(values as SbpPullRequest), ...(agreeRules && { agreeRules }) };
  }

  /** The accounts to choose from. Without any, the money goes to the account that the bank chooses. */
  async #accounts(): Promise<Pick<Setup, 'products' | 'failure'>> {
    try {
      const { products } = await this.#sbp.getPullProductsWithSettings(docType);
      return {
        products: this.#productsService.generateShortProductCards(this.#productsService.prepareProducts(products)),
      };
    } catch (failure) {
      return { products: [], failure };
    }
  }

  #build({ settings, members, products, failure }: Setup): void {
    if (failure) void this.#alerts.showFailure(failure);
    const { amount, sbpComment, accId } = this.form.controls;
    const [min, max] = ['AMOUNT/MIN_VALUE', 'AMOUNT/MAX_VALUE'].map((name) => sumLimit(settings, name));
    amount.setValidators([
      Validators.required,
      amountNotNull,
      ...(min ? [Validators.min(min)] : []),
      ...(max ? [Validators.max(max)] : []),
    ]);
    amount.updateValueAndValidity();
    const hasComment = !!getBooleanDocSetting(settings, 'SBP_COMMENT_ENABLED');
    if (hasComment) sbpComment.enable();
    if (products.length) accId.enable();
    this.fields.set([
      paymentFormField({
        title: 'Из банка',
        controlName: 'sbpReceiverBankId',
        type: 'invert-list-virtual-scroll',
        noValueStringForItem: true,
        options: members.map(({ memberId, memberNameRus }) => ({
          value: memberId,
          caption: memberNameRus,
        })),
      }),
      paymentFormField({
        title: 'Сумма перевода, ₽',
        controlName: 'amount',
        type: 'amount',
        textMask: masks.amount,
        tip: this.#sbp.getAmountTip({ min, max }),
      }),
      ...(hasComment
        ? [
            paymentFormField({
              title: 'Назначение платежа',
              controlName: 'sbpComment',
              type: 'input',
              maxLength: longestPurpose,
            }),
          ]
        : []),
    ]);
  }

  #openDetails({ id, docModule }: SbpCreatedDocument): Promise<boolean> {
    const maxReqWaitSec = Number(getDocSetting(this.settings(), 'MAX_WAIT_CHANGE_STATUS_TIME_SEC'));
    const { sbpReceiverBankId, amount: sum } = this.form.value;
    const [banks] = this.fields();
    const payee = (banks?.options() as readonly PaymentFormOption[] | undefined)?.find(
      ({ value }) => value === sbpReceiverBankId,
    )?.caption;
    const order = { payee, sum, currency: '810' };
    const state: SbpDetailsState = { id, docType, docModule, maxReqWaitSec, order };
    return this.#navigation.forward('sbp-details', state);
  }
}
